#include "quarrow/toolkit/widgets/Widget.h"

#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::MainMenu {

using namespace Infrastructure;

Widget::Pieces Widget::LayOut(Engine::SceneObject& widget, std::string picture) {
    constexpr float Size = 150;
    Engine::Place(widget).Size(Size);
    widget.Add<Engine::TapArea>();
    return {AddHole(widget, Size, std::move(picture)), widget.Add<CustomButton>()};
}

void Widget::OnCreated() {
    click_ = pieces_.button.OnClick.Subscribe([this] {
        if (callback_) callback_();
    });
}

void Widget::SetText(std::string text) {
    if (rewriting_) rewriting_->SetEnabled(false);
    pieces_.hole.SetNote(std::move(text));
}

void Widget::SetText(std::function<std::string()> text) {
    SetText(text());
    text_ = std::move(text);
    if (!rewriting_) rewriting_ = Object().Add<EverySecond>([this] { pieces_.hole.SetNote(text_()); });
    rewriting_->SetEnabled(true);
}

void Widget::Detach() {
    callback_ = {};
    isUnlocked_ = false;
    if (rewriting_) rewriting_->SetEnabled(false);
}

void Widget::SetNotifierActive(bool isActive) {
    isActive ? pieces_.hole.SetBadge(BadgeKind::News, "!") : pieces_.hole.HideBadge();
}

void Widget::ShowTooltip(std::string text) {
    if (Tooltip* tooltip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue))
        tooltip->Show(std::move(text), GetRectTransform(), {0, -30});
}

Engine::Vec3 Widget::IconPosition() const {
    return pieces_.hole.Picture().GetTransform().Position();
}

}  // namespace Features::MainMenu
