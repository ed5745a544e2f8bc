#include "quarrow/economy/currency_hud/CurrencyUIController.h"

#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Economy {

using namespace Infrastructure;

void CurrencyUIController::Initialize() {
    Refresh(wallet_->GetCount(currencyType_), false);
}

void CurrencyUIController::OnActivate() {
    Refresh(wallet_->GetCount(currencyType_), false);
    changes_ = wallet_->OnChange.Subscribe([this](const Transaction& change) {
        if (change.currency == currencyType_) Refresh(change.total, true);
    });
}

void CurrencyUIController::Refresh(int value, bool isAnimated) {
    counter_.SetText(std::to_string(value));
    if (!isAnimated) return;
    bounce_.Kill();
    bounce_ = BroTween::Bounce(GetTransform()).SetUpdate(true).Play();
}

CurrencyUIController& AddCurrencyCounter(Engine::SceneObject& parent, CurrencyType currencyType) {
    Counter& counter = AddCounter(parent, {.picture = currencyType == CurrencyType::Life ? "life" : "coin"});
    return counter.Object().Add<CurrencyUIController>(currencyType, counter);
}

}  // namespace Features::Economy
