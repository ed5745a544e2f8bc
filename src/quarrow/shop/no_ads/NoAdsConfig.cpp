#include "quarrow/shop/no_ads/NoAdsConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::NoAdsUi {

void NoAdsConfig::ReplaceData(std::string_view json) {
    data_ = Infrastructure::ReadFeatureTable(json, data_, &NoAdsConfigData::commonData);
}

}  // namespace Features::NoAdsUi
