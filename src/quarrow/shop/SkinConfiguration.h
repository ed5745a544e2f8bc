// The two looks of the weekly super discount, in the menu, in its popup and in the shop.
#pragma once

#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/shop/SkinOf.h"
#include "quarrow/shop/SuperDiscountState.h"
#include "quarrow/toolkit/style/Style.h"

namespace Features::SuperDiscountUi {

struct SuperDiscountSkinData {
    Style::Tone tone = Style::Tone::Red;
    std::string widgetPicture = "discount";

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("tone", &SuperDiscountSkinData::tone, Engine::AsName),
                                 Engine::Field("widgetPicture", &SuperDiscountSkinData::widgetPicture));
    }
};

class SkinConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    SuperDiscountSkinData GetSuperDiscountSkin(SuperDiscountSkinType type) const {
        return SkinOf(data_.superDiscountSkinData, type);
    }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    struct Data {
        std::map<SuperDiscountSkinType, SuperDiscountSkinData> superDiscountSkinData;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("superDiscountSkinData", &Data::superDiscountSkinData));
        }
    };
    Data data_;
};

}  // namespace Features::SuperDiscountUi
