#include "quarrow/economy/rewards/UnseenRewards.h"

#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::Economy {

using namespace Infrastructure;
using Engine::CancellationToken;
using Engine::Task;

UnseenRewards::UnseenRewards(const RewardVisualDataService& rewardVisuals, PopupService& popupService,
                             FreeScreen& freeScreen, ProgressSaver& saver)
    : rewardVisuals_(rewardVisuals), popupService_(popupService), freeScreen_(freeScreen), saver_(saver) {}

void UnseenRewards::Load(Progress& progress) {
    state_ = &progress.features["unseenRewards"].Open<UnseenRewardsState>();
}

void UnseenRewards::Add(UnseenReward reward) {
    if (reward.popup.empty()) {
        if (rewardVisuals_.GetAllItems(reward.rewards).empty()) return;
        reward.popup = Engine::ShortTypeName<RewardApplyPopup>();
    }
    state_->queue.push_back(std::move(reward));
    saver_.SaveSoon();
}

// ---- Showing

Task<> UnseenRewards::ShowAsTheyComeAsync(CancellationToken token) {
    struct Showing {
        explicit Showing(bool& flag) : flag(flag) { flag = true; }
        ~Showing() { flag = false; }
        bool& flag;
    };
    while (true) {
        co_await Engine::Until([this] { return !IsEmpty(); }, token);
        Showing showing(isShowing_);
        auto turn = co_await freeScreen_.WaitForTurnAsync(token);
        co_await ShowFirstAsync(token);
    }
}

Task<> UnseenRewards::ExecuteScheduledAsync(CancellationToken token) {
    co_await Engine::Until([this] { return IsEmpty() && !isShowing_; }, token);
}

Task<> UnseenRewards::ShowFirstAsync(CancellationToken token) {
    const UnseenReward reward = state_->queue.front();
    Engine::Ref<PopupBase> popup;
    try {
        popup = co_await popupService_.GetClosedAsync<PopupBase>(reward.popup, token);
    } catch (const std::exception& error) {
        token.ThrowIfCancelled();
        Engine::Log::Error("[UnseenRewards] The popup {} can't be made: {}. What was paid stays paid.",
                           reward.popup, error.what());
    }
    // It counts as seen from its opening on, and what can't be shown keeps back nothing.
    state_->queue.erase(state_->queue.begin());
    auto* presenter = dynamic_cast<IRewardPopup*>(popup.Get());
    if (!presenter) co_return;
    presenter->SetReward(reward);
    popup->Initialize();
    popup->Open();
    co_await Infrastructure::UntilClosed(popup, token);
}

}  // namespace Features::Economy
