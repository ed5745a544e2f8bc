// Rewards that were paid and not yet shown. A feature without a screen of its own books a reward at once and
// adds it here; the menu presents them one after another as soon as nothing else is open:
//
//     rewardApplyController.ApplyComplexReward(reward, reason);
//     unseenRewards.Add({.rewards = {reward}, .header = LocKeys::Race::Prize});
//
// The queue is saved together with the reward, so the player hears of it even when the game ends in between.
// What the player waits for just now, as a purchase, is shown at once by ShowNowAsync, and by the menu only if
// the game ended before. Texts are stored by their keys.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/tasks/Cancellation.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/ComplexReward.h"

namespace Infrastructure {
class FreeScreen;
class LoadScreenUI;
class PopupService;
class ProgressSaver;
}  // namespace Infrastructure

namespace Features::Economy {

class RewardVisualDataService;

struct UnseenReward {
    std::vector<ComplexReward> rewards;
    std::string header, headerValue, body;  // the value is a key too and fills the header's "{1}"
    std::string note;                       // below the body, a key as well
    // Another popup than the usual one, by its class: an IRewardPopup.
    std::string popup;
    int tries = 0;   // how often it was about to be shown
    int number = 0;  // counts those of this run

    static constexpr size_t NotSaved = 1;  // the number
    static constexpr auto Fields() {
        using Engine::Field, Engine::LeaveOutEmpty;
        using R = UnseenReward;
        return Engine::FieldList(
            Field("rewards", &R::rewards, LeaveOutEmpty), Field("header", &R::header, LeaveOutEmpty),
            Field("headerValue", &R::headerValue, LeaveOutEmpty), Field("body", &R::body, LeaveOutEmpty),
            Field("note", &R::note, LeaveOutEmpty), Field("popup", &R::popup, LeaveOutEmpty),
            Field("tries", &R::tries, LeaveOutEmpty));
    }
};

// A popup of a feature that presents rewards in its own way, or something that comes before them.
class IRewardPopup {
public:
    virtual ~IRewardPopup() = default;
    virtual void SetReward(const UnseenReward& reward) = 0;
};

struct UnseenRewardsState {
    std::vector<UnseenReward> queue;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("queue", &UnseenRewardsState::queue));
    }
};

class UnseenRewards final : public Infrastructure::ISavable {
public:
    UnseenRewards(const RewardVisualDataService& rewardVisuals, Infrastructure::PopupService& popupService,
                  Infrastructure::FreeScreen& freeScreen, Infrastructure::ProgressSaver& saver,
                  const Infrastructure::LoadScreenUI& loadScreen);

    // Nothing that holds nothing is presented.
    void Add(UnseenReward reward);
    // One after another, over open popups. What a change of scene hides comes in the next scene. Ends when the player
    // has seen them.
    Engine::Task<> ShowNowAsync(std::vector<UnseenReward> rewards);
    bool IsEmpty() const { return state_->queue.empty(); }

    // For as long as the menu is there.
    Engine::Task<> ShowAsTheyComeAsync(Engine::CancellationToken token);
    // Ends when the player has seen them all.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    // Those that ShowNowAsync has still to show don't wait for the menu.
    const UnseenReward* FirstForMenu() const;
    std::vector<UnseenReward>::iterator Find(int number);
    Engine::Task<> ShowAsync(int number, Engine::CancellationToken token);
    Engine::Task<> PresentAsync(const UnseenReward& reward, Engine::CancellationToken token);

    const RewardVisualDataService& rewardVisuals_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::FreeScreen& freeScreen_;
    Infrastructure::ProgressSaver& saver_;
    const Infrastructure::LoadScreenUI& loadScreen_;
    UnseenRewardsState* state_ = nullptr;
    bool isShowing_ = false;
    int count_ = 0;
    std::set<int> shownNow_;
};

}  // namespace Features::Economy
