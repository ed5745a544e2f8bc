// The second chances of a dead hole, one after another, each at its price. The first bomb of all is forgiven.
// Whether there is one, and what follows when it is declined, is the LevelOutcome's to say.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
class DateTimeService;
class PopupService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class PurchaseOfferContainer;
}
namespace Features::ShopUi {
class ShopDoor;
}
namespace Features::Economy {
class LifeController;
class Wallet;
struct ComplexReward;
}  // namespace Features::Economy
namespace Features::Events {
class CollectItemEvent;
class DeathEvent;
}  // namespace Features::Events

namespace Features::Level {

class CharacterManager;
class CollectableItem;
class FirstBombResurrectPopup;
class LevelOutcome;
class LevelService;
class LostItemList;
class ResurrectOffers;
class ResurrectPopup;
struct CurrencyResurrectData;
struct RewardResurrectData;

class LevelLoseManager final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable,
                               public ILevelSessionSavable {
public:
    LevelLoseManager(const Infrastructure::ConfigProvider& configProvider, const LevelService& levelService,
                     const LostItemList* lostItems, LevelOutcome& outcome, ResurrectOffers* resurrectOffers,
                     Economy::Wallet& wallet, Economy::LifeController& lifeController,
                     const CharacterManager& characterManager, const ShopUi::ShopDoor& shopDoor,
                     Infrastructure::PurchaseSystem::PurchaseOfferContainer* offers,
                     const Infrastructure::DateTimeService& dateTime,
                     Infrastructure::PopupService& popupService, Engine::Random& random,
                     Events::DeathEvent& deathEvent, Events::CollectItemEvent& collectItemEvent);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

    // Also for a level that was interrupted at this point.
    void HandleDeath();
    LoseReason CurrentLoseReason() const { return attempt_.reason; }

private:
    struct Attempt {
        LoseReason reason{};
        int loseCounter = 1;              // bought or watched revivals, and one
        int currencyResurrectNumber = 1;  // bought ones, and one
    };
    void Die(LoseReason reason);
    Engine::Task<> OpenFirstBombResurrectPopupAsync();
    Engine::Task<> OpenResurrectPopupAsync(const CurrencyResurrectData& offer);
    // For an advertisement; null when none is offered this time.
    const RewardResurrectData* FindRewardOffer() const;
    void OnBuyResurrect(const CurrencyResurrectData& offer);
    void OnRewardedAdsResurrect(int addedSeconds);
    void OnFirstBombResurrect();
    // False when it brings no second chance of that kind.
    bool OnBuyReward(const Economy::ComplexReward& reward);
    void OnDeclineResurrect();
    void Resurrect(int addedSeconds);
    void ClosePopups();

    const Infrastructure::ConfigProvider& configProvider_;
    const LevelService& levelService_;
    const LostItemList* lostItems_;
    LevelOutcome& outcome_;
    ResurrectOffers* resurrectOffers_;
    Economy::Wallet& wallet_;
    Economy::LifeController& lifeController_;
    const CharacterManager& characterManager_;
    const ShopUi::ShopDoor& shopDoor_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer* offers_;
    const Infrastructure::DateTimeService& dateTime_;
    Infrastructure::PopupService& popupService_;
    Engine::Random& random_;
    Events::DeathEvent& deathEvent_;
    Events::CollectItemEvent& collectItemEvent_;

    Attempt attempt_;
    Engine::Ref<ResurrectPopup> resurrectPopup_;
    Engine::Ref<FirstBombResurrectPopup> firstBombResurrectPopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
