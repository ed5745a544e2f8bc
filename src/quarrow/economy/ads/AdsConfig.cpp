#include "quarrow/economy/ads/AdsConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void AdsConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<AdsDataConfig>(json);
    if (data.datas.empty()) throw std::invalid_argument("the rules of advertisements are missing");
    data_ = std::move(data);
}

bool AdsConfig::IsBannerEnabledOn(std::string_view sceneName, bool isInShop) const {
    auto row = std::ranges::find(data_.bannerDatas, sceneName, &BannerBySceneData::sceneName);
    return Data().isBannerEnabled && row != data_.bannerDatas.end() && row->isEnabledOnScene &&
           !(isInShop && row->hideInShopPopup);
}

}  // namespace Infrastructure
