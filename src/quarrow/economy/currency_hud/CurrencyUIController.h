// A counter that a popup places in its own layout. It shows the wallet's balance from its activation on, and
// makes something of every change.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/economy/currency_hud/CurrencyUI.h"

namespace Features::Economy {

class Wallet;

class CurrencyUIController final : public Engine::Component {
public:
    CurrencyUIController(CurrencyType currencyType, CurrencyUI& currencyUI)
        : currencyType_(currencyType), currencyUI_(currencyUI) {}
    void Construct(Wallet& wallet) { wallet_ = &wallet; }

    void Initialize();
    void Deinitialize() { OnDeactivate(); }
    void OnActivate();
    void OnDeactivate() { changes_.Dispose(); }

    void Refresh(int value, bool isAnimated) { currencyUI_.RefreshValue(value, isAnimated); }

private:
    CurrencyType currencyType_;
    CurrencyUI& currencyUI_;
    Wallet* wallet_ = nullptr;
    Engine::Subscription changes_;
};

CurrencyUIController& AddCurrencyCounter(Engine::SceneObject& parent, CurrencyType currencyType);

}  // namespace Features::Economy
