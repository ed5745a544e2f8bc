#include "quarrow/journey/menu/BottomPanelBase.h"

#include "engine/ui/Layout.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::MainMenu {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float PanelHeight = 182, ChosenRise = 34;
constexpr float IconSize = 112, IconRise = 50;
constexpr float ToggleTime = 0.3f;

BottomPanelButton& BuildButton(SceneObject& parent, const BottomPanelButtonData& data) {
    SceneObject& own = parent.AddChild(data.id);
    own.Add<TapArea>();
    auto& size = own.Add<LayoutElement>();
    SceneObject& plate = Place(own.AddChild("Plate")).Fill({0, 0, -ChosenRise, 0});
    plate.Add<Shape>(Style::ChosenTab).SetRaycastTarget(false);
    Icon& icon = AddIcon(own, data.iconName, IconSize);
    Sign& notifier = AddBadge(icon.Object(), BadgeKind::News, "!");
    Place(notifier).On(Spot::TopRight, {-4, -8});
    Text& label =
        AddText(own, TextOf(data.textKey),
                {.size = 50, .letters = Letters::White, .color = Style::ColorsOf(Tone::Yellow).outline});
    Place(label).FillBottom(60, {20, 20, 0, 20});
    return own.Add<BottomPanelButton>(
        BottomPanelButton::Pieces{size, icon.Object(), plate, label.Object(), notifier}, data);
}

}  // namespace

BottomPanelButton::BottomPanelButton(const Pieces& pieces, BottomPanelButtonData buttonData)
    : pieces_(pieces), buttonData_(std::move(buttonData)) {
    SetNotifierActive(false);
    pieces_.plate.SetActive(false);
    pieces_.label.SetActive(false);
    Show(0);
}

void BottomPanelButton::SetToggled(bool isToggled) {
    if (isToggled_ == isToggled) return;
    isToggled_ = isToggled;
    pieces_.plate.SetActive(isToggled);
    pieces_.label.SetActive(isToggled);
    toggleSeq_.Kill();
    toggleSeq_ =
        BroTween::Float(
            *this, [this](float chosen) { Show(chosen); }, shown_, isToggled ? 1.0f : 0.0f, ToggleTime)
            .SetEase(Ease::OutBack)
            .SetUpdate(true)
            .Play();
}

void BottomPanelButton::SetNotifierActive(bool isActive) {
    pieces_.notifier.Object().SetActive(isActive);
}

void BottomPanelButton::Show(float chosen) {
    shown_ = chosen;
    float width = glm::mix(buttonData_.layoutMinWidth, buttonData_.layoutPreferredWidth, chosen);
    pieces_.layoutElement.SetSizes({.min = {buttonData_.layoutMinWidth, LayoutElement::Unset},
                                    .preferred = {width, LayoutElement::Unset},
                                    .flexible = {1, LayoutElement::Unset}});
    pieces_.icon.GetTransform().SetLocalScale(
        glm::mix(buttonData_.untoggleIconScale, buttonData_.toggleIconScale, chosen));
    Place(pieces_.icon).On(Spot::Middle, {0, IconRise * chosen});
}

void BottomPanelBase::CreateButton(const BottomPanelButtonData& data, std::function<void()> callback) {
    if (Find(data.id)) return;
    BottomPanelButton& button = BuildButton(buttonParent_, data);
    auto& tap = button.Object().Add<CustomButton>();
    tap.SetScaleMod(ScaleMod::None);
    clicks_ += tap.OnClick.Subscribe(std::move(callback));
    buttons_.push_back(&button);
}

void BottomPanelBase::Clear() {
    clicks_.Clear();
    for (BottomPanelButton* button : buttons_) button->Object().Destroy();
    buttons_.clear();
}

BottomPanelButton* BottomPanelBase::Find(std::string_view id) const {
    auto found = std::ranges::find(
        buttons_, id, [](const BottomPanelButton* button) { return std::string_view(button->Id()); });
    return found == buttons_.end() ? nullptr : *found;
}

void BottomPanelBase::ToggleButton(std::string_view id) {
    for (BottomPanelButton* button : buttons_) button->SetToggled(button->Id() == id);
}

bool BottomPanelBase::IsToggled(std::string_view id) const {
    const BottomPanelButton* button = Find(id);
    return button && button->IsToggled();
}

void BottomPanelBase::SetButtonNotifierActive(std::string_view id, bool isActive) {
    if (BottomPanelButton* button = Find(id)) button->SetNotifierActive(isActive);
}

BottomPanelBase& BuildBottomPanel(SceneObject& panel) {
    constexpr float Beyond = 400;
    panel.SetActive(false);
    Place(panel).FillBottom(PanelHeight);
    Place(panel.AddChild("Back")).Fill({-Beyond, -Beyond, 0, -Beyond}).Add<Shape>(Style::BottomTabs);
    SceneObject& buttons = Place(panel.AddChild("Buttons")).Fill();
    buttons.Add<HorizontalLayout>(Arrangement{.stretch = true});
    return panel.Add<BottomPanelBase>(buttons);
}

}  // namespace Features::MainMenu
