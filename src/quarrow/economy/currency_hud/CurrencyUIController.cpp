#include "quarrow/economy/currency_hud/CurrencyUIController.h"

#include "quarrow/economy/wallet/Wallet.h"

namespace Features::Economy {

void CurrencyUIController::Initialize() {
    Refresh(wallet_->GetCount(currencyType_), false);
}

void CurrencyUIController::OnActivate() {
    Refresh(wallet_->GetCount(currencyType_), false);
    changes_ = wallet_->OnChange.Subscribe([this](const Transaction& change) {
        if (change.currency == currencyType_) Refresh(change.total, true);
    });
}

CurrencyUIController& AddCurrencyCounter(Engine::SceneObject& parent, CurrencyType currencyType) {
    CurrencyUI& counter = AddCurrencyUI(parent, currencyType);
    return counter.Object().Add<CurrencyUIController>(currencyType, counter);
}

}  // namespace Features::Economy
