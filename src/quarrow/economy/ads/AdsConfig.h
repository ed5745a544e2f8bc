// When the game offers advertisements at all. How often one may come is the publisher's business.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct AdsData {
    int32_t interMinLvlNumber = 0;        // from this level on, one may follow a won level
    int32_t rateUsMinLvlNumber = 0;       // for the question to rate the game, and for banners
    int32_t rewardedResurrectPerDay = 0;  // second chances
    int32_t rewardedLifePerDay = 0;
    bool isBannerEnabled = false;
    bool isDebugBanner = false;             // each request for a banner stands in the log
    int32_t showBannerRequestAttempts = 3;  // in each scene
    int32_t showBannerRetryDelayMs = 1500;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("interMinLvlNumber", &AdsData::interMinLvlNumber),
                                 Field("rateUsMinLvlNumber", &AdsData::rateUsMinLvlNumber),
                                 Field("rewardedResurrectPerDay", &AdsData::rewardedResurrectPerDay),
                                 Field("rewardedLifePerDay", &AdsData::rewardedLifePerDay),
                                 Field("isBannerEnabled", &AdsData::isBannerEnabled),
                                 Field("debug", &AdsData::isDebugBanner),
                                 Field("reqatt", &AdsData::showBannerRequestAttempts),
                                 Field("delay", &AdsData::showBannerRetryDelayMs));
    }
};

// The interface leaves as much room as the banner is high, so there is no distance to set.
struct BannerBySceneData {
    std::string sceneName;
    bool isEnabledOnScene = false;
    bool hideInShopPopup = false;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("sn", &BannerBySceneData::sceneName),
                                 Field("eos", &BannerBySceneData::isEnabledOnScene),
                                 Field("hsp", &BannerBySceneData::hideInShopPopup));
    }
};

struct AdsDataConfig {
    std::vector<AdsData> datas;  // only the first row is read
    std::vector<BannerBySceneData> bannerDatas;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("datas", &AdsDataConfig::datas),
                                 Field("bannerDatas", &AdsDataConfig::bannerDatas));
    }
};

class AdsConfig final : public JsonConvertableConfig {
public:
    const AdsData& Data() const { return data_.datas.front(); }
    // A scene without a row has none.
    bool IsBannerEnabledOn(std::string_view sceneName, bool isInShop) const;
    void ReplaceData(std::string_view json) override;

private:
    AdsDataConfig data_{.datas = {AdsData()}};
};

}  // namespace Infrastructure
