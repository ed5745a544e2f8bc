#include "quarrow/live_events/competition/CompetitionStatePopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/live_events/competition/CompetitionInfoPopup.h"
#include "quarrow/live_events/competition/CompetitionLeaderboard.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/competition/CompetitionMultiplierView.h"
#include "quarrow/live_events/competition/CompetitionRewardTrackProgress.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;

CompetitionMultiplierView& CompetitionStatePopup::Multipliers() const {
    return *pieces_.multipliers;
}
CompetitionRewardTrackProgress& CompetitionStatePopup::RewardTrackProgress() const {
    return *pieces_.rewardTrackProgress;
}
CompetitionLeaderboard& CompetitionStatePopup::Leaderboard() const {
    return *pieces_.leaderboard;
}

void CompetitionStatePopup::OnInitialize() {
    pieces_.timeLeftTxt->Object().Add<EverySecond>([this] {
        pieces_.timeLeftTxt->SetText(
            TimeUtils::GetTimeStringForWidget(std::max(manager_->GetTimeRest(), 0.0)));
    });
    pieces_.tray->Title().SetText(TextOf(LocKeys::Competition::StatePopupHeader));
    infoClick_ = pieces_.tray->Info().OnClick.Subscribe([this] {
        tasks_.Run([](PopupService& popups) -> Task<> {
            co_await popups.OpenAsync<CompetitionInfoPopup>();
        }(*popupService_));
    });
}

void CompetitionFinishPopup::OnInitialize() {
    CompetitionStatePopup::OnInitialize();
    finish_.rankHeaderTxt->SetText(TextOf(LocKeys::Competition::RankHeader));
    finish_.rewardHeaderTxt->SetText(TextOf(LocKeys::Competition::RewardHeader));
    finish_.continueButton->SetText(TextOf(LocKeys::Competition::Continue));
}

void CompetitionFinishPopup::SetRank(int place) {
    finish_.rankTxt->SetText(fmt::format("#{}", place));
}

void CompetitionFinishPopup::SetResultReward(const Economy::RewardContainerVisualData* reward) {
    finish_.rewardItemView->Object().SetActive(reward != nullptr);
    finish_.noRewardTxt->Object().SetActive(!reward);
    if (reward) finish_.rewardItemView->SetRewardData(*reward);
}

// ---- Layouts

namespace {

constexpr float SideMargin = 56;
constexpr Vec2 TimeLeftPlace{10, -122};

}  // namespace

CompetitionStatePopup::Pieces CompetitionStatePopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    Tray& tray = AddBoard(content, Tone::Orange);
    Pieces pieces{.tray = tray};
    pieces.timeLeftTxt = AddCounter(tray.Object(), {.picture = "time-up", .width = 240, .height = 64});
    Place(*pieces.timeLeftTxt).On(Spot::Top, TimeLeftPlace);
    pieces.multipliers = AddCompetitionMultiplierView(tray.Object());
    Place(*pieces.multipliers).On(Spot::Top, {0, -240});
    pieces.rewardTrackProgress = AddCompetitionRewardTrackProgress(tray.Object(), content);
    Place(*pieces.rewardTrackProgress).On(Spot::Top, {0, -374});
    pieces.leaderboard = AddCompetitionLeaderboard(tray, {SideMargin, SideMargin, 462, 44});
    return pieces;
}

CompetitionStatePopup& BuildCompetitionStatePopup(SceneObject& popup) {
    return popup.Add<CompetitionStatePopup>(CompetitionStatePopup::LayOut(popup));
}

CompetitionFinishPopup& BuildCompetitionFinishPopup(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    Tray& tray = AddBoard(content, Tone::Orange);
    CompetitionStatePopup::Pieces pieces{.tray = tray};
    pieces.timeLeftTxt = AddCounter(tray.Object(), {.picture = "time-up", .width = 240, .height = 64});
    Place(*pieces.timeLeftTxt).On(Spot::Top, TimeLeftPlace);

    CompetitionFinishPopup::FinishPieces finish;
    auto addResult = [&](float x, Ref<Text>& header) -> SceneObject& {
        SceneObject& card = AddCard(tray.Object(), {432, 216}, Style::CardKind::Ready).Object();
        Place(card).On(Spot::Top, {x, -284});
        header = AddText(card, {}, {.size = 38});
        Place(*header).FillTop(60, {10, 10, 14, 0});
        return card;
    };
    constexpr Edges UnderHeader{0, 0, 70, 10};
    const TextSpec large{.size = Style::TitleText, .letters = Letters::White};
    finish.rankTxt = AddText(addResult(-228, finish.rankHeaderTxt), {}, large);
    Place(*finish.rankTxt).Fill(UnderHeader);
    SceneObject& reward = addResult(228, finish.rewardHeaderTxt);
    finish.noRewardTxt = AddText(reward, "—", large);
    Place(*finish.noRewardTxt).Fill(UnderHeader);
    finish.rewardItemView = Economy::AddRewardItem(reward, 130);
    Place(*finish.rewardItemView).On(Spot::Middle, {0, -28});

    pieces.rewardTrackProgress = AddCompetitionRewardTrackProgress(tray.Object(), content);
    Place(*pieces.rewardTrackProgress).On(Spot::Top, {0, -462});
    pieces.leaderboard = AddCompetitionLeaderboard(tray, {SideMargin, SideMargin, 548, 270});
    finish.continueButton = AddButton(tray.Object(), {.size = Style::L, .width = 560});
    finish.continueButton->Object().Add<PopupCloseButton>();
    Place(*finish.continueButton).In(Spot::Bottom, {0, 72});
    return popup.Add<CompetitionFinishPopup>(std::move(pieces), std::move(finish));
}

}  // namespace Features::Competition
