// What a button asks for something, after its words: "Refill <coin> 900". The price is red while the player
// has less, and it follows the wallet for as long as the button is there.
//
//     pieces.buyPrice = AddPriceTag(*pieces.buyBtn);
//     pieces.buyPrice->Show("Refill", CurrencyType::Coins, 900);
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/words/CurrencyType.h"

namespace Infrastructure {
class ConfigProvider;
class GameButton;
}  // namespace Infrastructure

namespace Features::Economy {

class Wallet;

class PriceTag final : public Engine::Component {
public:
    explicit PriceTag(Infrastructure::GameButton& button) : button_(button) {}
    void Construct(Wallet& wallet, const Infrastructure::ConfigProvider& configProvider) {
        wallet_ = &wallet;
        configProvider_ = &configProvider;
    }

    void Show(std::string words, CurrencyType currency, int price);

    void OnEnabled() override;
    void OnDisabled() override { changes_.Dispose(); }

private:
    void Refresh();

    Infrastructure::GameButton& button_;
    Wallet* wallet_ = nullptr;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
    std::string words_;
    CurrencyType currency_{};
    int price_ = 0;
    Engine::Subscription changes_;
};

PriceTag& AddPriceTag(Infrastructure::GameButton& button);

}  // namespace Features::Economy
