// Switches of features that are ready but may stay closed.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

class FeatureUnlockConfiguration final : public JsonConvertableConfig {
public:
    struct Switches {
        bool firstBombResurrectPopupUnlocked = false;
        bool noAdsWidgetUnlocked = true;
        bool shopWidgetUnlocked = true;
        bool superDiscountWidgetUnlocked = true;
        static constexpr auto Fields() {
            using Engine::Field;
            return Engine::FieldList(
                Field("firstBombResurrectPopupUnlocked", &Switches::firstBombResurrectPopupUnlocked),
                Field("noAdsWidgetUnlocked", &Switches::noAdsWidgetUnlocked),
                Field("shopWidgetUnlocked", &Switches::shopWidgetUnlocked),
                Field("superDiscountWidgetUnlocked", &Switches::superDiscountWidgetUnlocked));
        }
    };
    // The first bomb of all is forgiven.
    bool FirstBombResurrectPopupUnlocked() const { return switches_.firstBombResurrectPopupUnlocked; }

    // Widgets in the menu.
    bool NoAdsWidgetUnlocked() const { return switches_.noAdsWidgetUnlocked; }
    bool ShopWidgetUnlocked() const { return switches_.shopWidgetUnlocked; }
    bool SuperDiscountWidgetUnlocked() const { return switches_.superDiscountWidgetUnlocked; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    Switches switches_;
};

}  // namespace Infrastructure
