#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"

#include "engine/base/Random.h"
#include "engine/tasks/OrElse.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::LavaQuest {

using Engine::Ref;
using Engine::Task;
using namespace Infrastructure;

namespace {

template <class Popup>
Task<> OpenUntilClosedAsync(Ref<Popup> popup) {
    popup->Open();
    co_await UntilClosed(popup);
}

}  // namespace

LavaQuestEventPopupController::LavaQuestEventPopupController(
    const ConfigProvider& configProvider, LavaQuestStateController& stateController,
    PopupService& popupService, const PlayerProfile::PlayerProfileController& playerProfileController,
    Engine::Random& random)
    : configProvider_(configProvider),
      stateController_(stateController),
      popupService_(popupService),
      playerProfileController_(playerProfileController),
      random_(random) {}

void LavaQuestEventPopupController::Deinitialize() {
    infoRequest_.Dispose();
    tasks_.Clear();
}

// ---- What is shown

LavaQuestEventPopupController::Prize LavaQuestEventPopupController::CurrentPrize() const {
    return {stateController_.BillboardRewardIcon(), stateController_.CurrentRewardVisualInfo()};
}

std::vector<CharacterIcon::Look> LavaQuestEventPopupController::TakeFaces(int count) {
    CharacterIcon::Look player;
    std::vector<CharacterIcon::Look> rivals;
    for (const LavaQuestIconData& row : configProvider_.Get<LavaQuestConfig>().Icons())
        row.enemy ? rivals.emplace_back(row.name, row.back) : player = {row.name, row.back};
    const bool hasProfile =
        configProvider_.Get<PlayerProfile::PlayerProfileConfiguration>().Feature().isEnabled;
    if (hasProfile) player.face = playerProfileController_.ShownAvatar();
    if (faces_.empty()) faces_.emplace_back();
    faces_.front() = player;

    random_.Shuffle(rivals);
    std::ranges::partition(  // newcomers first
        rivals, [this](const auto& rival) { return std::ranges::find(faces_, rival) == faces_.end(); });
    const auto needed = static_cast<size_t>(std::max(count, 1));
    for (size_t i = 0; !rivals.empty() && faces_.size() < needed; ++i)
        faces_.push_back(rivals[i % rivals.size()]);
    return {faces_.begin(), faces_.begin() + static_cast<ptrdiff_t>(std::min(needed, faces_.size()))};
}

Task<Ref<LavaQuestEventPopup>> LavaQuestEventPopupController::PrepareAsync() {
    auto popup = co_await popupService_.GetAsync<LavaQuestEventPopup>();
    infoRequest_ = popup->OnInfoRequested.Subscribe([this] { tasks_.Run(OpenInfoPopupAsync()); });
    popup->Initialize();
    co_return popup;
}

Task<> LavaQuestEventPopupController::OpenPopupAsync() {
    using namespace LocKeys::LavaQuest;
    auto popup = co_await PrepareAsync();
    const bool isExpired = stateController_.CurrentState() == LQStateType::FinishedInRuntime;
    const int step = stateController_.CurrentStepIdx(), wins = stateController_.MaxStepIdx();
    const Prize prize = CurrentPrize();
    popup->Refresh(
        {.description = isExpired ? TextOf(EventFinished) : TextOf(EventPopupDescr, std::to_string(wins)),
         .rewardIcon = prize.icon,
         .rewardText = prize.visual.amountText,
         .step = step,
         .maxStep = wins,
         .playersCount = stateController_.GetPlayersFakeCount(step),
         .timeLeft = stateController_.IsStartedState() ? stateController_.TimeRest() : 0,
         .isLost = isExpired,
         .faces = TakeFaces(stateController_.CurrentStep().iconCountTotal)});
    if (isExpired) stateController_.SetReadyToStart();  // the numbers of the next quest
    co_await OpenUntilClosedAsync(popup);
}

// ---- After a level

Task<> LavaQuestEventPopupController::PlayScheduledActionAsync() {
    if (!stateController_.IsFeatureEnabled()) co_return;
    const bool isOver = stateController_.CurrentState() == LQStateType::FinishedInRuntime;
    if (!isOver && !(stateController_.IsStartedState() && stateController_.AnyActionScheduled())) co_return;
    co_await Engine::OrElse(isOver ? OpenPopupAsync() : PlayMoveAsync(),
                            "[LavaQuest] the lake can't be shown, so the game goes on without it");
}

Task<> LavaQuestEventPopupController::PlayMoveAsync() {
    using namespace LocKeys::LavaQuest;
    auto popup = co_await PrepareAsync();
    const bool isLost = stateController_.IsScheduledLose();
    const int step = stateController_.CurrentStepIdx(), wins = stateController_.MaxStepIdx();
    const bool isComplete = !isLost && step + 1 >= wins;
    const LavaQuestStepData stone = stateController_.CurrentStep();
    const int rivals = stateController_.GetPlayersFakeCount(step),
              rivalsLeft = stateController_.GetPlayersFakeCount(step + 1);
    const Prize prize = CurrentPrize();
    // The last stone may bring the next quest at once: from here on everything is as it was.
    stateController_.ApplyScheduledAction();

    popup->Refresh({.description = isLost       ? TextOf(EventLost)
                                   : isComplete ? TextOf(EventComplete)
                                                : TextOf(EventPopupDescr, std::to_string(wins)),
                    .rewardIcon = prize.icon,
                    .rewardText = prize.visual.amountText,
                    .step = step,
                    .maxStep = wins,
                    .playersCount = rivals,
                    .timeLeft = stateController_.IsTimerState() ? stateController_.TimeRest() : 0,
                    .isLost = isLost,
                    .faces = TakeFaces(stone.iconCountTotal)});
    faces_.resize(static_cast<size_t>(
        std::clamp(stone.iconCountTotal - stone.iconCountFall, 1, static_cast<int>(faces_.size()))));
    popup->Open();
    popup->PlayMove({.fallCount = stone.iconCountFall,
                     .isPlayerFalling = isLost,
                     .playersCount = isComplete ? rivalsLeft + 1 : rivalsLeft});
    co_await UntilClosed(popup);
    if (isComplete) co_await OpenCongratulationPopupAsync(prize, rivalsLeft);
}

Task<> LavaQuestEventPopupController::OpenCongratulationPopupAsync(Prize prize, int rivals) {
    Economy::RewardItemVisualData share = prize.visual;
    if (share.rewardType == Economy::PurchaseRewardType::Currency) {
        share.amount = LavaQuestStateController::GetDividedByPlayersAmount(share.amount, rivals);
        share.amountText = Economy::RewardVisualHelpers::GetText(share.rewardType, share.amount);
    }
    return OpenPlayersPopupAsync(
        {.faces = TakeFaces(std::min(rivals + 1, LavaQuestPlayersPopup::FaceCount)),
         .rewardIcon = std::move(prize.icon),
         .rewardTotalCount = std::move(prize.visual.amountText),
         .description = TextOf(LocKeys::LavaQuest::CongratPopupSharing, std::to_string(rivals + 1)),
         .share = std::move(share)});
}

// ---- Around it

Task<> LavaQuestEventPopupController::OpenConnectPlayersPopupAsync() {
    faces_.clear();
    Prize prize = CurrentPrize();
    return OpenPlayersPopupAsync(
        {.faces = TakeFaces(LavaQuestPlayersPopup::FaceCount),
         .rewardIcon = std::move(prize.icon),
         .rewardTotalCount = std::move(prize.visual.amountText),
         .description = TextOf(LocKeys::LavaQuest::InfoPopupPlayers,
                               std::to_string(stateController_.GetPlayersFakeCount(0)))});
}

Task<> LavaQuestEventPopupController::OpenPlayersPopupAsync(LavaQuestPlayersPopup::View view) {
    auto popup = co_await popupService_.GetAsync<LavaQuestPlayersPopup>();
    popup->SetUp(std::move(view));
    co_await OpenUntilClosedAsync(popup);
}

Task<> LavaQuestEventPopupController::OpenInfoPopupAsync() {
    using namespace LocKeys::LavaQuest;
    auto popup = co_await popupService_.GetAsync<LavaQuestInfoPopup>();
    const Prize prize = CurrentPrize();
    popup->SetUp({TextOf(InfoPopupPlayers, std::to_string(stateController_.GetPlayersFakeCount(0))),
                  TextOf(InfoPopupLevels, std::to_string(stateController_.MaxStepIdx())),
                  TextOf(InfoPopupShare, prize.visual.amountText)},
                 prize.icon);
    popup->Open();
}

}  // namespace Features::LavaQuest
