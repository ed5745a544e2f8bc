// Opens the refill of lives, keeps it up to date and sells what it offers.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure
namespace Features::ShopUi {
class ShopDoor;
}

namespace Features::Economy {

class BuyLifePopup;
class LifeController;
class LifeUiConfiguration;

class LifeUiController final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable {
public:
    LifeUiController(const Infrastructure::ConfigProvider& configProvider, LifeController& lifeController,
                     Infrastructure::PopupService& popupService, const ShopUi::ShopDoor& shopDoor);
    ~LifeUiController() override;

    // The refill needs the player's coins in sight; false when it is over.
    Engine::Event<bool> OnShowCurrencyRequest;

    // While lives are missing.
    void ShowBuyLifePopup() { tasks_.Run(ShowBuyLifePopupAsync()); }

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowBuyLifePopupAsync();
    bool IsLifeMissing() const;
    // Every second. It closes once no life is missing.
    void RefreshBuyLifePopup();
    void BuyLife();
    void TakeRewardedLife();

    const LifeUiConfiguration& config_;
    LifeController& lifeController_;
    Infrastructure::PopupService& popupService_;
    const ShopUi::ShopDoor& shopDoor_;

    Engine::Ref<BuyLifePopup> buyLifePopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Economy
