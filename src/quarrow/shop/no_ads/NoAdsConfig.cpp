#include "quarrow/shop/no_ads/NoAdsConfig.h"

#include "engine/json/Json.h"

namespace Features::NoAdsUi {

void NoAdsConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<NoAdsConfigData>(json);
    if (data.commonData.empty())
        throw std::invalid_argument("the sale of the game without ads needs its switch");
    data_ = std::move(data);
}

}  // namespace Features::NoAdsUi
