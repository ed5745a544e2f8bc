// A counter of one currency. What it shows is its own: it may run behind the wallet while coins still fly.
//
//     CurrencyUI& coins = AddCurrencyUI(head, CurrencyType::Coins);
//     coins.RefreshValue(50, true, ActionType::Add);
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/CurrencyType.h"
#include "quarrow/words/LevelEvents.h"

namespace Infrastructure {
class Counter;
}
namespace Infrastructure::Pool {
class PoolService;
}

namespace Features::Economy {

using Events::ActionType;

class CurrencyUI final : public Engine::Component {
public:
    CurrencyUI(CurrencyType currencyType, Infrastructure::Counter& counter)
        : currencyType_(currencyType), counter_(counter) {}
    void Construct(const Infrastructure::Pool::PoolService& poolService) { poolService_ = &poolService; }

    int Value() const { return value_; }
    // Animated, it bounces and sparkles.
    void RefreshValue(int value, bool isAnimated, ActionType actionType = ActionType::Set);
    // Beside the lives: when the next one comes.
    void SetAdditionalText(std::string text);
    // Endless lives have no number.
    void SetInfinite(bool isInfinite);

    // Where currency flies to.
    const Engine::RectTransform& IconTransform() const;

    // A tap anywhere on it; only of a counter made with a plus.
    void SetCallback(std::function<void()> callback);
    void SetClickable(bool isClickable);

private:
    void ShowValue();

    CurrencyType currencyType_;
    Infrastructure::Counter& counter_;
    const Infrastructure::Pool::PoolService* poolService_ = nullptr;
    int value_ = 0;
    bool isInfinite_ = false;
    Infrastructure::BroTweenSafe bounce_;
    Engine::Subscription click_;
};

struct CurrencyUISpec {
    float width = 290;
    bool hasPlus = false;
};
CurrencyUI& AddCurrencyUI(Engine::SceneObject& parent, CurrencyType currencyType,
                          const CurrencyUISpec& spec = {});

}  // namespace Features::Economy
