// A counter of one currency that a popup places in its own layout. It shows the wallet's balance from its
// activation on, and makes something of every change.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/CurrencyType.h"

namespace Infrastructure {
class Counter;
}

namespace Features::Economy {

class Wallet;

class CurrencyUIController final : public Engine::Component {
public:
    CurrencyUIController(CurrencyType currencyType, Infrastructure::Counter& counter)
        : currencyType_(currencyType), counter_(counter) {}
    void Construct(Wallet& wallet) { wallet_ = &wallet; }

    void Initialize();
    void Deinitialize() { OnDeactivate(); }
    void OnActivate();
    void OnDeactivate() { changes_.Dispose(); }

    void Refresh(int value, bool isAnimated);

private:
    CurrencyType currencyType_;
    Infrastructure::Counter& counter_;
    Wallet* wallet_ = nullptr;
    Infrastructure::BroTweenSafe bounce_;
    Engine::Subscription changes_;
};

CurrencyUIController& AddCurrencyCounter(Engine::SceneObject& parent, CurrencyType currencyType);

}  // namespace Features::Economy
