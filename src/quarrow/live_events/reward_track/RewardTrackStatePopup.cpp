#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/live_events/reward_track/RewardTrackInfoPopup.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::RewardTrack {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 RowSize{840, 156};

enum class StepState : uint8_t { Done, Current, Later };

CustomButton& AddStep(SceneObject& list, const RewardTrackRewardData& step, StepState state,
                      const std::string& targetIcon, const Economy::RewardItemVisualData& reward) {
    constexpr Style::CardKind Kinds[] = {Style::CardKind::Done, Style::CardKind::Ready,
                                         Style::CardKind::Plain};
    SceneObject& card = AddCard(list, RowSize, Kinds[static_cast<size_t>(state)]).Object();
    Hole& number = AddHole(card, 108, {});
    Place(number).On(Spot::Left, {92, 0});
    AddText(number.Object(), std::to_string(step.stepNumber),
            {.size = Style::HeadingText, .letters = Letters::Plain});
    Text& count = AddText(card, fmt::format("{} <sprite name={}>", step.collectCount, targetIcon),
                          {.size = Style::HeadingText, .align = AlignX::Left});
    Place(count).Fill({190, 300, 0, 0});
    auto& item = Economy::AddRewardItem(card, 124);
    Place(item).On(Spot::Right, {-104, 0});
    item.Show(reward);
    if (state == StepState::Done) Place(AddBadge(card, BadgeKind::Done)).On(Spot::TopRight, {-30, -30});
    return card.Add<CustomButton>();
}

}  // namespace

void RewardTrackStatePopup::Construct(RewardTrackStateController& track,
                                      const Economy::RewardVisualDataService& rewardVisuals,
                                      const ConfigProvider& configProvider, TooltipService& tooltipService,
                                      PopupService& popupService) {
    track_ = &track;
    rewardVisuals_ = &rewardVisuals;
    configProvider_ = &configProvider;
    tooltipService_ = &tooltipService;
    popupService_ = &popupService;
}

void RewardTrackStatePopup::OnInitialize() {
    pieces_.timeLeft->Object().Add<EverySecond>([this] {
        pieces_.timeLeft->SetText(
            TimeUtils::GetTimeString(std::max(track_->GetTimeUntilReset(), 0.0), 100, false, true));
    });
    pieces_.tray->Title().SetText(TextOf(LocKeys::RewardTrack::StateHeader));
    subscriptions_ += track_->OnTrackStateChanged.Subscribe([this] { Close(); });
    subscriptions_ += pieces_.tray->Info().OnClick.Subscribe([this] {
        Run([](PopupService& popups) -> Task<> {
            co_await popups.OpenAsync<RewardTrackInfoPopup>();
        }(*popupService_));
    });
}

void RewardTrackStatePopup::OnBeginOpen() {
    const RewardTargetData& row = track_->GetCurrentTargetConfig();
    const std::string target = configProvider_->Get<Level::CollectablesConfig>().IconName(row.item);
    pieces_.themeImage->SetPicture(row.themeImageName);
    for (const auto& treat : pieces_.treats) treat->SetPicture(target);
    pieces_.targetIcon->SetPicture(target);
    const auto step = track_->TryGetCurrentProgress();
    if (step) {
        pieces_.progressBar->SetShare(static_cast<float>(step->collectedCountOnStart) /
                                      static_cast<float>(step->targetCountByConfig));
        pieces_.progressBar->SetText(
            fmt::format("{}/{}", step->collectedCountOnStart, step->targetCountByConfig));
    }
    ListSteps(target, step ? step->configIdx : static_cast<int>(track_->GetRewardsConfig().size()));
}

void RewardTrackStatePopup::ListSteps(const std::string& targetIcon, int currentIdx) {
    const auto& rows = track_->GetRewardsConfig();
    for (int i = 0; i < static_cast<int>(rows.size()); ++i) {
        const RewardTrackRewardData& row = rows[static_cast<size_t>(i)];
        const auto reward = rewardVisuals_->GetFirstRewardVisualData(row.rewardJson)
                                .value_or(Economy::RewardItemVisualData());
        if (i == currentIdx) pieces_.rewardItemView->Show(reward);
        const StepState state = i < currentIdx    ? StepState::Done
                                : i == currentIdx ? StepState::Current
                                                  : StepState::Later;
        CustomButton& button = AddStep(pieces_.steps->Content().Object(), row, state, targetIcon, reward);
        if (i + 1 == static_cast<int>(rows.size()))
            Place(AddFlag(button.Object(), TextOf(LocKeys::RewardTrack::LastReward))).On(Spot::Top);
        button.SetTappable(state != StepState::Done);
        subscriptions_ += button.OnClick.Subscribe([this, &target = button.GetRectTransform()] {
            ShowTooltip(target, LocKeys::RewardTrack::Tooltip);
        });
    }
    LayoutNow(pieces_.steps->Object());
    const float last = std::max(static_cast<float>(rows.size()) - 1, 1.0f);
    pieces_.steps->SetNormalizedPosition({0, 1 - std::min(static_cast<float>(currentIdx) / last, 1.0f)});
}

void RewardTrackStatePopup::ShowTooltip(const RectTransform& target, std::string_view key) const {
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue)) tip->Show(TextOf(key), target);
}

RewardTrackStatePopup::Pieces RewardTrackStatePopup::LayOut(SceneObject& popup) {
    constexpr float HeadHeight = 580, BarAt = -490;
    Tray& tray =
        AddTray(AddPopupContent(popup), {.size = {1000, 1500}, .tone = Tone::Orange, .hasInfo = true});
    Pieces pieces{.tray = tray};
    pieces.timeLeft = AddCounter(tray.Object(), {.picture = "time-up", .width = 270, .height = 64});
    Place(*pieces.timeLeft).On(Spot::Top, {20, -124});
    SceneObject& stage = Place(tray.Object().AddChild("Stage")).Size(888, 300).On(Spot::Top, {0, -246});
    stage.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Slot(paint, rect); })
        .SetRaycastTarget(false);
    pieces.themeImage = AddIcon(stage, {}, 256);
    Place(*pieces.themeImage).On(Spot::Middle, {0, -22});
    for (Vec2 place : {Vec2(-350, -66), {-230, -92}, {-286, 10}, {236, -88}, {352, -70}, {296, 18}}) {
        pieces.treats.emplace_back(AddIcon(stage, {}, 108));
        Place(*pieces.treats.back()).On(Spot::Middle, place);
    }
    pieces.timeLeft->Object().SetAsLastSibling();
    pieces.progressBar = AddBar(tray.Object(), {.width = 560, .height = 80, .tone = Tone::Orange});
    Place(*pieces.progressBar).On(Spot::Top, {0, BarAt});
    pieces.targetIcon = AddIcon(tray.Object(), {}, 150);
    Place(*pieces.targetIcon).On(Spot::Top, {-300, BarAt});
    pieces.rewardItemView = Economy::AddRewardItem(tray.Object(), 140);
    Place(*pieces.rewardItemView).On(Spot::Top, {310, BarAt});
    pieces.steps = AddBoardList(tray, {56, 56, HeadHeight, 44});
    return pieces;
}

RewardTrackStatePopup& BuildRewardTrackStatePopup(SceneObject& popup) {
    return popup.Add<RewardTrackStatePopup>(RewardTrackStatePopup::LayOut(popup));
}

}  // namespace Features::RewardTrack
