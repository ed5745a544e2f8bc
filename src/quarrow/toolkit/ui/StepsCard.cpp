#include "quarrow/toolkit/ui/StepsCard.h"

#include "quarrow/toolkit/ui/Panels.h"

namespace Infrastructure {

using namespace Engine;

void StepsCard::SetLocked(bool isLocked, std::string words) {
    constexpr float Faint = 0.35f;
    picture_->SetAlpha(isLocked ? Faint : 1);
    lock_->Object().SetActive(isLocked);
    lockedTxt_->Object().SetActive(isLocked);
    lockedTxt_->SetText(std::move(words));
    steps_->Object().SetActive(!isLocked);
    count_->Object().SetActive(!isLocked);
}

StepsCard& AddStepsCard(SceneObject& parent, const StepsCardSpec& spec) {
    constexpr float Height = 142, Left = 140, Right = 24;
    SceneObject& object = AddCard(parent, {spec.width, Height}).Object();
    object.Add<LayoutElement>(
        LayoutElement::Sizes{.preferred = {spec.width, Height}, .flexible = {1, 0}});  // fills a line
    auto& card = object.Add<StepsCard>();
    card.button_ = object.Add<CustomButton>();
    card.picture_ = AddIcon(object, spec.picture, 96);
    Place(*card.picture_).On(Spot::Left, {72, 0});
    card.lock_ = AddIcon(card.picture_->Object(), "lock", 70);

    TextSpec name{.size = 36, .weight = Style::SemiBold, .align = AlignX::Left};
    Place(AddText(object, spec.name, name)).FillTop(50, {Left, Right, 14, 0});
    name.align = AlignX::Right;
    card.count_ = AddText(object, {}, name);
    Place(*card.count_).FillTop(50, {Left, Right, 14, 0});
    card.lockedTxt_ = AddText(
        object, {},
        {.size = Style::NoteText, .color = Style::SoftInk, .weight = Style::SemiBold, .align = AlignX::Left});
    Place(*card.lockedTxt_).FillBottom(44, {Left, Right, 0, 22});
    card.steps_ = AddSteps(object, spec.width - Left - Right, 1);
    Place(*card.steps_).FillBottom(34, {Left, Right, 0, 26});
    return card;
}

}  // namespace Infrastructure
