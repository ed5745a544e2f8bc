// A ladder of gifts for each week, some free and some for sale, to be taken one after another. Knows which
// ladder the player has, where on it they are and how long it is offered; the screens are
// FreePaidOfferUiController's.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferConfig.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferState.h"

namespace Features::Level {
class LevelService;
}
namespace Features::Social {
class AnalyticsContextCreator;
}
namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class DateTimeService;
class ITimeCycleReadable;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class PurchaseOfferContainer;
}

namespace Features::FreePaidOffer {

class FreePaidOfferService final : public Infrastructure::ISystemInitializable,
                                   public Infrastructure::ISystemDeinitializable,
                                   public Infrastructure::ISavable {
public:
    FreePaidOfferService(const Infrastructure::ConfigProvider& configProvider,
                         Infrastructure::DateTimeService& dateTimeService,
                         Infrastructure::TimeCyclesService& timeCyclesService,
                         const Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                         const Level::LevelService& levelService,
                         Infrastructure::AnalyticSender& analyticSender,
                         const Social::AnalyticsContextCreator& analyticsContextCreator);

    // Once a second, with the seconds left as TimeRest tells them.
    Engine::Event<double> OnCycleSecondTick;
    // A new ladder has begun.
    Engine::Event<> OnCycleReset;

    bool IsUnlocked() const;
    // There is a step to take and time to take it.
    bool IsOfferActive() const;
    // Not above 0 for the rest of a week whose ladder has gone.
    double TimeRest() const;

    const std::vector<FreePaidOfferRewardData>& Steps() const;
    int CurrentOfferIdx() const { return state_->offerIdx; }
    // Null when all are taken.
    const FreePaidOfferRewardData* CurrentStep() const;
    bool IsCurrentFreeReward() const;
    FreePaidOfferSkinType CurrentSkin() const { return state_->freePaidOfferSkinType; }

    // The player has received the current step. The next one opens.
    void OnOfferApplied();
    // The menu offers the ladder: for analytics.
    void OnOfferRefreshed();

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    int GetPresetId() const;
    void BeginWeek();
    bool MayBeginWeek() const;
    void LimitPaidUntil();
    void Send(std::string_view event, std::string extra) const;

    const FreePaidOfferConfig& config_;
    Infrastructure::DateTimeService& dateTimeService_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    const Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    const Level::LevelService& levelService_;
    Infrastructure::AnalyticSender& analyticSender_;
    const Social::AnalyticsContextCreator& analyticsContextCreator_;

    FreePaidOfferState* state_ = nullptr;
    Infrastructure::ITimeCycleReadable* timeCycle_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::FreePaidOffer
