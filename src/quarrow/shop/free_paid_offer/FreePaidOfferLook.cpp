#include "quarrow/shop/free_paid_offer/FreePaidOfferLook.h"

#include "engine/json/Json.h"

namespace Features::FreePaidOffer {

void FreePaidOfferSkinConfiguration::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

void FreePaidOfferAnimationConfig::ReplaceData(std::string_view json) {
    animations_ = Engine::FromJson<FreePaidOfferAnimations>(json);
}

}  // namespace Features::FreePaidOffer
