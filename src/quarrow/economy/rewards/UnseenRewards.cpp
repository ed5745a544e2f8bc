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
#include "quarrow/toolkit/scenes/LoadScreenUI.h"

namespace Features::Economy {

using namespace Infrastructure;
using Engine::CancellationToken;
using Engine::Task;

UnseenRewards::UnseenRewards(const RewardVisualDataService& rewardVisuals, PopupService& popupService,
                             FreeScreen& freeScreen, ProgressSaver& saver, const LoadScreenUI& loadScreen)
    : rewardVisuals_(rewardVisuals),
      popupService_(popupService),
      freeScreen_(freeScreen),
      saver_(saver),
      loadScreen_(loadScreen) {}

void UnseenRewards::Load(Progress& progress) {
    state_ = &progress.features["unseenRewards"].Open<UnseenRewardsState>();
    for (UnseenReward& reward : state_->queue) reward.number = ++count_;
}

void UnseenRewards::Add(UnseenReward reward) {
    if (reward.popup.empty()) {
        if (rewardVisuals_.GetAllItems(reward.rewards).empty()) return;
        reward.popup = Engine::ShortTypeName<RewardApplyPopup>();
    }
    reward.number = ++count_;
    state_->queue.push_back(std::move(reward));
    saver_.SaveSoon();
}

// ---- Showing

Task<> UnseenRewards::ShowNowAsync(std::vector<UnseenReward> rewards) {
    // What is still unshown when this ends is shown in the menu.
    struct Held {
        ~Held() {
            for (int number : numbers) all.erase(number);
        }
        std::set<int>& all;
        std::vector<int> numbers = {};
    } held{shownNow_};
    for (UnseenReward& reward : rewards) {
        const int before = count_;
        Add(std::move(reward));
        if (count_ == before) continue;
        held.numbers.push_back(count_);
        shownNow_.insert(count_);
    }
    for (int number : std::vector(held.numbers)) {
        while (Find(number) != state_->queue.end()) {
            co_await Engine::Until([this] { return !loadScreen_.IsOpened(); });
            co_await ShowAsync(number, {});
        }
    }
}

const UnseenReward* UnseenRewards::FirstForMenu() const {
    auto first = std::ranges::find_if(
        state_->queue, [this](const UnseenReward& reward) { return !shownNow_.contains(reward.number); });
    return first == state_->queue.end() ? nullptr : &*first;
}

Task<> UnseenRewards::ShowAsTheyComeAsync(CancellationToken token) {
    struct Showing {
        explicit Showing(bool& flag) : flag(flag) { flag = true; }
        ~Showing() { flag = false; }
        bool& flag;
    };
    while (true) {
        co_await Engine::Until([this] { return FirstForMenu() != nullptr; }, token);
        Showing showing(isShowing_);
        auto turn = co_await freeScreen_.WaitForTurnAsync(token);
        if (const UnseenReward* first = FirstForMenu()) co_await ShowAsync(first->number, token);
    }
}

Task<> UnseenRewards::ExecuteScheduledAsync(CancellationToken token) {
    co_await Engine::Until([this] { return IsEmpty() && !isShowing_; }, token);
}

std::vector<UnseenReward>::iterator UnseenRewards::Find(int number) {
    return std::ranges::find(state_->queue, number, &UnseenReward::number);
}

Task<> UnseenRewards::ShowAsync(int number, CancellationToken token) {
    if (Find(number) == state_->queue.end()) co_return;
    // One with which the game has ended so often may be the reason.
    constexpr int MostTries = 5;
    const UnseenReward reward = *Find(number);
    ++Find(number)->tries;
    saver_.SaveSoon();
    co_await Engine::NextFrame(token);
    if (reward.tries < MostTries) co_await PresentAsync(reward, token);
    // The next scene has closed it before the player could see it.
    if (loadScreen_.IsOpened()) co_return;
    // Seen, or never to be shown. Another game may have taken the place of this one meanwhile.
    const auto shown = Find(number);
    if (shown == state_->queue.end()) co_return;
    state_->queue.erase(shown);
    saver_.SaveSoon();
}

Task<> UnseenRewards::PresentAsync(const UnseenReward& reward, CancellationToken token) {
    Engine::Ref<PopupBase> popup;
    try {
        popup = co_await popupService_.GetClosedAsync<PopupBase>(reward.popup, token);
        auto* presenter = dynamic_cast<IRewardPopup*>(popup.Get());
        if (!presenter) co_return;
        presenter->SetReward(reward);
        popup->Initialize();
        popup->Open();
    } catch (const std::exception& error) {
        token.ThrowIfCancelled();
        Engine::Log::Error("[UnseenRewards] The popup {} can't be shown: {}. What was paid stays paid.",
                           reward.popup, error.what());
        co_return;
    }
    co_await UntilClosed(popup, token);
    // All of its page takes taps, and a second one isn't meant for a level's boosters.
    popupService_.HoldTaps();
}

}  // namespace Features::Economy
