#include "quarrow/economy/currency_hud/CurrencyUI.h"

#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Economy {

using namespace Infrastructure;

void CurrencyUI::RefreshValue(int value, bool isAnimated, ActionType actionType) {
    switch (actionType) {
        case ActionType::Add:
            value_ += value;
            break;
        case ActionType::Remove:
            value_ -= value;
            break;
        case ActionType::Set:
            value_ = value;
            break;
    }
    ShowValue();
    if (!isAnimated || !Object().IsActive()) return;
    bounce_.Kill();
    bounce_ = BroTween::Bounce(GetTransform()).SetUpdate(true).Play();
    poolService_->Get<Pool::ParticlesPool>().Play(Pool::PoolableParticleType::CurrencyCountSparks,
                                                  IconTransform().Position());
}

void CurrencyUI::ShowValue() {
    std::string text = isInfinite_ ? "" : std::to_string(value_);
    currencyType_ == CurrencyType::Life ? counter_.SetInside(std::move(text))
                                        : counter_.SetText(std::move(text));
}

void CurrencyUI::SetAdditionalText(std::string text) {
    counter_.SetText(std::move(text));
}

void CurrencyUI::SetInfinite(bool isInfinite) {
    if (isInfinite_ == isInfinite) return;
    isInfinite_ = isInfinite;
    counter_.SetPicture(isInfinite ? "life-endless" : "life");
    ShowValue();
}

const Engine::RectTransform& CurrencyUI::IconTransform() const {
    return counter_.Picture().Object().Rectangle();
}

void CurrencyUI::SetCallback(std::function<void()> callback) {
    click_ = counter_.Button().OnClick.Subscribe(std::move(callback));
}

void CurrencyUI::SetClickable(bool isClickable) {
    if (counter_.Button().IsInteractable() != isClickable) counter_.SetClickable(isClickable);
}

CurrencyUI& AddCurrencyUI(Engine::SceneObject& parent, CurrencyType currencyType,
                          const CurrencyUISpec& spec) {
    Counter& counter = AddCounter(parent, {.picture = currencyType == CurrencyType::Life ? "life" : "coin",
                                           .width = spec.width,
                                           .hasPlus = spec.hasPlus});
    counter.Object().SetName(std::string(Engine::EnumName(currencyType)));
    return counter.Object().Add<CurrencyUI>(currencyType, counter);
}

}  // namespace Features::Economy
