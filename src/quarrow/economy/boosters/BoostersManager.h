// All boosters of the player: how many of each, which can be used at the current level, and where more come
// from. Lives for the whole run, so that what is chosen before a level is there when the level starts.
//
//     Locked  until the level that unlocks it
//     Free    on that level, until it is lost once
//     Infinite, Ready or NeedBuy afterwards
//
// What the level does with them is InGameBoosterController's matter.
#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/boosters/BoosterModel.h"

namespace Infrastructure {
class ConfigProvider;
class DateTimeService;
class PopupService;
}  // namespace Infrastructure
namespace Features::ShopUi {
class ShopDoor;
}
namespace Features::Economy {
class IPlayerLevel;
class Wallet;
}  // namespace Features::Economy

namespace Features::Boosters {

class BoosterBuyPopup;

class BoostersManager final : public Infrastructure::ISystemInitializable,
                              public Infrastructure::ISystemDeinitializable,
                              public Infrastructure::ISystemTickable,
                              public Infrastructure::ISavable,
                              public Infrastructure::IStateReporter {
public:
    BoostersManager(const Infrastructure::ConfigProvider& configProvider,
                    Infrastructure::PopupService& popupService,
                    Infrastructure::DateTimeService& dateTimeService,
                    const Economy::IPlayerLevel& playerLevel, const ShopUi::ShopDoor& shopDoor,
                    Economy::Wallet& wallet);
    ~BoostersManager() override;

    // A booster's count, free time or state is another one.
    Engine::Event<BoosterType> OnBoosterUpdated;

    // Null for a type without a row, such as the gifts of a win streak.
    BoosterModel* FindModel(BoosterType type);
    // What follows from the level, the time and the stock.
    void RefreshBoosterState(BoosterModel& model) const;
    bool IsInfiniteBooster(const BoosterModel& model) const;

    // False for a type that no table ever had. One that an update has just brought is booked, and there from
    // the next start on.
    bool AddBooster(BoosterType type, int amount);
    // The same for free time, which is added to what still lasts.
    bool AddInfiniteBooster(BoosterType type, int minutes);
    // Those to choose before a level, as they stand now, in the table's order.
    std::vector<BoosterModel*> RefreshPreBoosters();
    float GetInfiniteSecondsLeft(const BoosterModel& model) const;

    // Chosen for the next level, which takes them when it starts.
    void SetSelectedPreBoosters(std::vector<BoosterType> types) { selectedPreBoosters_ = std::move(types); }
    std::vector<BoosterType> TakeSelectedPreBoosters() { return std::exchange(selectedPreBoosters_, {}); }

    void OpenBoosterBuyPopup(const BoosterModel& model) { tasks_.Run(OpenBoosterBuyPopupAsync(model)); }

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}
    void ReportState(Engine::JsonWriter& json) const override;

private:
    Engine::DateTime Now() const;
    BoosterItemState& SavedState(const BoosterData& row);
    // Null for a type that the player never had and the table doesn't know.
    BoosterItemState* FindSavedState(BoosterType type);
    BoosterStateType StateOf(const BoosterModel& model) const;
    void Update(BoosterModel& model);
    Engine::Task<> OpenBoosterBuyPopupAsync(const BoosterModel& model);
    void Buy(BoosterModel& model);

    const BoosterConfig& config_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::DateTimeService& dateTimeService_;
    const Economy::IPlayerLevel& playerLevel_;
    const ShopUi::ShopDoor& shopDoor_;
    Economy::Wallet& wallet_;

    BoostersState* boosterState_ = nullptr;
    std::map<BoosterType, BoosterModel> registry_;
    std::vector<BoosterType> selectedPreBoosters_;
    Engine::Ref<BoosterBuyPopup> boosterBuyPopup_;
    Engine::Subscription timeChanges_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Boosters
