// When the game offers advertisements at all. How often one may come is the publisher's business.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct AdsData {
    int32_t interMinLvlNumber = 0;        // from this level on, one may follow a won level
    int32_t interstitialPopupDelay = 0;   // seconds for which it is announced; 0 is not at all
    int32_t rateUsMinLvlNumber = 0;       // for the question to rate the game, and for banners
    int32_t rewardedResurrectPerDay = 0;  // second chances
    int32_t rewardedLifePerDay = 0;
    bool isBannerEnabled = false;
    int32_t showBannerRequestAttempts = 3;  // in each scene
    int32_t showBannerRetryDelayMs = 1500;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("interMinLvlNumber", &AdsData::interMinLvlNumber),
                                 Field("tn_interstitial_popup_delay", &AdsData::interstitialPopupDelay),
                                 Field("rateUsMinLvlNumber", &AdsData::rateUsMinLvlNumber),
                                 Field("rewardedResurrectPerDay", &AdsData::rewardedResurrectPerDay),
                                 Field("rewardedLifePerDay", &AdsData::rewardedLifePerDay),
                                 Field("isBannerEnabled", &AdsData::isBannerEnabled),
                                 Field("reqatt", &AdsData::showBannerRequestAttempts),
                                 Field("delay", &AdsData::showBannerRetryDelayMs));
    }
};

struct BannerBySceneData {
    std::string sceneName;
    bool isEnabledOnScene = false;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("sn", &BannerBySceneData::sceneName),
                                 Field("eos", &BannerBySceneData::isEnabledOnScene));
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
    bool IsBannerEnabledOn(std::string_view sceneName) const;
    void ReplaceData(std::string_view json) override;

private:
    AdsDataConfig data_{.datas = {AdsData()}};
};

}  // namespace Infrastructure
