// The phone's store in small: sells to every player and takes no money. Like a real one it keeps a paid
// purchase until the game confirms it, knows what a player owns for good, and forgets neither when the game
// ends or is installed anew: both lie in a file of its own.
//
// Tests and the driving mode choose what the next purchase meets. With whims, for tests, it also forgets some
// confirmations, tells of a purchase again that was confirmed, lists nothing, and leaves the token
// empty.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Random.h"
#include "engine/tasks/Task.h"
#include "quarrow/publisher_sdk/StoreRecords.h"

namespace Engine {
class DeviceClock;
}

namespace StandIns {

ENGINE_ENUM(StoreMood, uint8_t, success, cancel, pending, error, network,
            late,         // answers after 20 seconds
            twice,        // tells of the purchase again when it was confirmed
            unconfirmed,  // forgets its first confirmation
            silent);      // is paid and never answers

class StandInStore {
public:
    // Without a file it remembers as long as it lives.
    StandInStore(std::string file = {}, const Engine::DeviceClock* clock = nullptr);

    // What the next purchase meets. Until it comes, price lists meet the same where a store has no answer, and
    // confirmations where it is silent.
    void Meet(StoreMood mood) { mood_ = mood; }
    void HaveWhims(uint64_t seed) { whims_.emplace(seed); }
    // Approves what is pending, and tells of all that waits.
    void Deliver();
    Engine::Event<> OnPurchaseReceived;

    using Purchases = std::vector<Infrastructure::TNPurchasedProduct>;
    Engine::Task<> OpenAsync();
    Engine::Task<Infrastructure::TNPurchasedProduct> SellAsync(Infrastructure::TNProductInfo product);
    Engine::Task<> ConfirmAsync(Infrastructure::TNPurchasedProduct purchase);
    Purchases NonConfirmed();
    const std::vector<std::string>& OwnedForGood() const { return memory_.owned; }
    // Its page on which the player rates the game.
    void AskForRating();
    bool WasAskedForRating() const { return memory_.wasAskedForRating; }
    // How often it took money since there is this file, and for what.
    int PaidCount() const { return memory_.paidCount; }
    const std::map<std::string, int>& Paid() const { return memory_.paid; }
    // Paid for and not confirmed.
    bool IsWaiting(std::string_view product) const {
        return std::ranges::count(memory_.waiting, product, &Sale::product) > 0;
    }
    bool IsAnythingWaiting() const { return !memory_.waiting.empty(); }

private:
    struct Sale {
        std::string product, transaction;
        bool isForGood = false;
        bool isPending = false;
        bool losesConfirmation = false;
        bool isToldAgain = false;

        static constexpr auto Fields();
    };
    struct Memory {
        int32_t paidCount = 0;
        std::map<std::string, int> paid;  // by product
        std::vector<Sale> waiting;
        std::vector<std::string> owned;
        bool wasAskedForRating = false;

        static constexpr auto Fields();
    };
    void Approve(Sale& sale);
    Infrastructure::TNPurchasedProduct Describe(const Sale& sale);
    bool HasWhim(float probability) { return whims_ && whims_->Value() < probability; }
    void Remember() const;

    std::string file_;
    const Engine::DeviceClock* clock_;
    Memory memory_;
    StoreMood mood_ = StoreMood::success;
    std::optional<Engine::Random> whims_;
};

}  // namespace StandIns
