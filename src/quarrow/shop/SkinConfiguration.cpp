#include "quarrow/shop/SkinConfiguration.h"

#include "engine/json/Json.h"

namespace Features::SuperDiscountUi {

void SkinConfiguration::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

}  // namespace Features::SuperDiscountUi
