#include "quarrow/journey/before_level/PreBoostersPopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/gameplay/hud/DifficultyLook.h"
#include "quarrow/gameplay/super_speed/SuperSpeedWidget.h"
#include "quarrow/gameplay/super_speed/TextKeys.h"
#include "quarrow/journey/before_level/PreBoosterSlotView.h"
#include "quarrow/journey/outcome/LevelCompleteConfig.h"
#include "quarrow/live_events/win_streak/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Features::Boosters {

using namespace Engine;
using namespace Infrastructure;
using Level::LevelDifficulty;

PreBoostersPopup::Pieces PreBoostersPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    SceneObject& column = tray.Object();
    Pieces pieces{.tray = tray};
    pieces.levelTxt = AddText(column, {}, {.size = Style::HeadingText});

    SceneObject& reward = AddCard(column, {788, 130}, Style::CardKind::Ready).Object();
    pieces.difficultyIcon = AddIcon(reward, {}, 90);
    Place(*pieces.difficultyIcon).In(Spot::Left, {24, 0});
    const Color brown = Style::ColorsOf(Tone::Yellow).outline;
    pieces.difficultyTxt = AddText(reward, {}, {.color = brown, .align = AlignX::Left});
    Place(*pieces.difficultyTxt).Fill({132, 400, 0, 0});
    pieces.rewardTitleTxt =
        AddText(reward, {}, {.size = 36, .color = brown, .weight = Style::SemiBold, .align = AlignX::Right});
    Place(*pieces.rewardTitleTxt).Fill({330, 250, 0, 0});
    pieces.rewardTxt =
        AddText(reward, {}, {.size = 58, .letters = Letters::White, .color = brown, .align = AlignX::Right});
    Place(*pieces.rewardTxt).Fill({540, 36, 0, 0});

    // Side by side; one alone has all the room.
    SceneObject& runs = Place(column.AddChild("Runs")).Size(788, 0);
    runs.Add<HorizontalLayout>(Arrangement{.spacing = Style::CardGap});
    runs.Add<ContentSizeFitter>(false, true);
    constexpr float Half = (788 - Style::CardGap) / 2;
    pieces.winStreakPanel = WinStreak::AddWinStreakUIPanel(runs, Half, LocKeys::WinStreak::PanelHeader);
    pieces.superSpeedWidget = SuperSpeed::AddSuperSpeedWidget(runs, Half);
    pieces.selectBoosterTxt = AddText(column, {}, {.size = Style::HeadingText});
    pieces.boostersRoot = AddGroup(tray, 64);
    pieces.startLevelButton = AddButton(column, {.size = Style::XL, .width = 744});
    pieces.startLevelButton->Object().SetName("Start");
    // It may lie where the menu's "Play" was: a second tap there must not start the level.
    pieces.startLevelButton->Object().Add<CostlyButton>(0.5f);
    return pieces;
}

void PreBoostersPopup::Construct(const ConfigProvider& configProvider, BoostersManager& boostersManager,
                                 const Tutorials::TutorialTriggerEvent& tutorialTriggerEvent) {
    configProvider_ = &configProvider;
    boostersManager_ = &boostersManager;
    tutorialTriggerEvent_ = &tutorialTriggerEvent;
}

void PreBoostersPopup::OnFinishOpen() {
    tutorialTriggerEvent_->Execute(Tutorials::TutorialTrigger::PreBoosterPopupBeginOpen);
}

void PreBoostersPopup::OnInitialize() {
    pieces_.selectBoosterTxt->SetText(TextOf(LocKeys::Boosters::SelectBoosters));
    for (const BoosterModel* booster : boostersManager_->RefreshPreBoosters()) {
        if (boosterViews_.contains(booster->Type())) continue;
        PreBoosterSlotView& slot = AddPreBoosterSlot(*pieces_.boostersRoot, booster->Data());
        boosterViews_[booster->Type()] = &slot;
        clicks_ +=
            slot.Button().OnClick.Subscribe([this, type = booster->Type()] { OnSlotClick.Raise(type); });
    }
}

PreBoosterSlotView* PreBoostersPopup::FindSlot(BoosterType type) const {
    auto slot = boosterViews_.find(type);
    return slot == boosterViews_.end() ? nullptr : slot->second;
}

void PreBoostersPopup::SubscribeButtons() {
    clicks_ += pieces_.startLevelButton->OnClick.Subscribe([this] { OnStartClick.Raise(); });
    clicks_ += pieces_.tray->Close().OnClick.Subscribe([this] { OnCloseClick.Raise(); });
}

void PreBoostersPopup::ShowLevel(int level, LevelDifficulty difficulty, bool isLost) {
    const auto look = Level::DifficultyLook::Of(difficulty);
    std::string levelText = TextOf(LocKeys::Boosters::Level, std::to_string(level));
    pieces_.levelTxt->Object().SetActive(isLost);
    pieces_.levelTxt->SetText(levelText);
    pieces_.tray->Title().SetText(isLost ? TextOf(LocKeys::PreBoosterPopup::LevelFailed) : levelText);
    pieces_.tray->SetTone(isLost                                   ? Tone::Red
                          : difficulty == LevelDifficulty::Default ? Tone::Purple
                                                                   : look.tone);
    pieces_.startLevelButton->SetTone(look.tone);
    pieces_.startLevelButton->SetText(
        TextOf(isLost ? LocKeys::PreBoosterPopup::RetryButton : LocKeys::PreBoosterPopup::PlayButton));

    isLost ? pieces_.winStreakPanel->RefreshStateAnimated() : pieces_.winStreakPanel->RefreshState();
    pieces_.superSpeedWidget->Refresh();
    pieces_.difficultyIcon->Object().Parent()->SetActive(difficulty != LevelDifficulty::Default);
    pieces_.difficultyIcon->SetPicture(look.picture);
    pieces_.difficultyTxt->SetText(look.name);
    const auto& rewards = configProvider_->Get<Level::LevelCompleteConfig>();
    const std::string factor = fmt::format("x{}", rewards.GetMultiplierByDifficulty(difficulty));
    const bool isMultiplied = rewards.IsCoinRewardUsesMultiplier();
    pieces_.rewardTitleTxt->SetText(isMultiplied
                                        ? TextOf(LocKeys::Boosters::PopupReward)
                                        : TextOf(LocKeys::Boosters::PopupRibbonReward) + " " + factor);
    pieces_.rewardTxt->SetText(
        isMultiplied ? factor : fmt::format("+{} <sprite name=coin>", rewards.GetLevelCoins(difficulty)));
}

PreBoostersPopup& BuildPreBoostersPopup(SceneObject& popup) {
    return popup.Add<PreBoostersPopup>(PreBoostersPopup::LayOut(popup));
}

}  // namespace Features::Boosters
