#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/toolkit/popups/InfoLine.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::LavaQuest {

using namespace Engine;
using namespace Infrastructure;

namespace {

// From the middle outwards, each further back.
Vec2 PlaceOfFace(size_t i, size_t count) {
    const float away = static_cast<float>((i + 1) / 2), side = i % 2 ? -1.0f : 1.0f;
    const float steps = side * away + (count % 2 ? 0 : 0.5f);
    return {steps * 106, std::abs(steps) * 26};
}

}  // namespace

// ---- The invitation

LavaQuestStartPopup::LavaQuestStartPopup(Pieces pieces)
    : TimerPopup(pieces.timer->Label()), pieces_(std::move(pieces)) {}

LavaQuestStartPopup::Pieces LavaQuestStartPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    AddIcon(tray.Object(), "lava-quest", 380);
    pieces.descriptionTxt = AddDescription(tray);
    pieces.timer = AddCounter(tray.Object(), {.picture = "time-up", .width = 340});
    pieces.startBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    return pieces;
}

void LavaQuestStartPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::LavaQuest::Name));
    pieces_.startBtn->SetText(TextOf(LocKeys::LavaQuest::Start));
    click_ = pieces_.startBtn->OnClick.Subscribe([this] {
        Close();
        OnStartRequested.Raise();
    });
}

void LavaQuestStartPopup::Refresh(std::string description, float timeRest) {
    pieces_.descriptionTxt->SetText(std::move(description));
    pieces_.timer->Object().SetActive(timeRest > 0);
    pieces_.startBtn->Object().SetActive(timeRest <= 0);
    SetTimeRest(timeRest);
}

LavaQuestStartPopup& BuildLavaQuestStartPopup(SceneObject& popup) {
    return popup.Add<LavaQuestStartPopup>(LavaQuestStartPopup::LayOut(popup));
}

// ---- The players

LavaQuestPlayersPopup::Pieces LavaQuestPlayersPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red, .hasClose = false});
    Pieces pieces{.tray = tray};
    SceneObject& group = Place(tray.Object().AddChild("Players")).Size(788, 190);
    for (int i = 0; i < FaceCount; ++i) {
        CharacterIcon& icon = AddCharacterIcon(group);
        icon.Object().SetAsFirstSibling();
        pieces.icons.emplace_back(icon);
    }
    pieces.rewardImage = AddIcon(tray.Object(), {}, 300);
    pieces.rewardCountOnBoardTxt = AddTag(pieces.rewardImage->Object(), {});
    Place(*pieces.rewardCountOnBoardTxt).On(Spot::Bottom, {0, 20});
    pieces.rewardCountTxt = AddText(tray.Object(), {}, {.size = Style::TitleText, .letters = Letters::Coins});
    Place(*pieces.rewardCountTxt).Size(740, 100);
    pieces.descriptionTxt = AddDescription(tray);
    pieces.continueBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.continueBtn->Object().Add<PopupCloseButton>();
    return pieces;
}

void LavaQuestPlayersPopup::Tell(InfoStory& story) {
    pieces_.tray->Title().SetText(TextOf(LocKeys::LavaQuest::Name));
    pieces_.continueBtn->SetText(TextOf(LocKeys::Common::Continue));
    pieces_.descriptionTxt->SetText(view_.description);
    pieces_.rewardImage->SetPicture(view_.rewardIcon);
    std::vector<RectTransform*> places;
    for (size_t i = 0; i < pieces_.icons.size(); ++i) {
        const bool isThere = i < view_.faces.size();
        pieces_.icons[i]->Object().SetActive(isThere);
        if (!isThere) continue;
        pieces_.icons[i]->SetIcon(view_.faces[i]);
        pieces_.icons[i]->SetPosition(PlaceOfFace(i, std::min(view_.faces.size(), pieces_.icons.size())));
        places.push_back(&pieces_.icons[i]->GetRectTransform());
    }
    story.Wait(0.3f);
    story.DropIn(places, 0.1f);
    story.PopIn(pieces_.rewardImage->Object());
    const auto& share = view_.share;
    pieces_.rewardCountOnBoardTxt->SetText(view_.rewardTotalCount);
    pieces_.rewardCountOnBoardTxt->Object().SetActive(share.has_value());
    pieces_.rewardCountTxt->SetText(share ? share->amountText : view_.rewardTotalCount);
    if (share && share->rewardType == Economy::PurchaseRewardType::Currency)
        story.Count(*pieces_.rewardCountTxt, 0, share->amount);
}

void LavaQuestPlayersPopup::OnFinishOpen() {
    if (view_.share && AudioService::Exists()) PlaySound(SfxType::ResultScreen);
}

LavaQuestPlayersPopup& BuildLavaQuestPlayersPopup(SceneObject& popup) {
    return popup.Add<LavaQuestPlayersPopup>(LavaQuestPlayersPopup::LayOut(popup));
}

// ---- How it works

LavaQuestInfoPopup::Pieces LavaQuestInfoPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red});
    Pieces pieces{.tray = tray};
    for (const char* picture : {"face-panda", "star", "coins-bag"})
        pieces.lines.emplace_back(AddInfoLine(tray, picture));
    return pieces;
}

void LavaQuestInfoPopup::Tell(InfoStory& story) {
    pieces_.tray->Title().SetText(TextOf(LocKeys::LavaQuest::Name));
    pieces_.lines.back()->Picture().SetPicture(rewardIcon_);
    for (size_t i = 0; i < texts_.size(); ++i) TellLine(story, *pieces_.lines[i], texts_[i]);
}

LavaQuestInfoPopup& BuildLavaQuestInfoPopup(SceneObject& popup) {
    return popup.Add<LavaQuestInfoPopup>(LavaQuestInfoPopup::LayOut(popup));
}

}  // namespace Features::LavaQuest
