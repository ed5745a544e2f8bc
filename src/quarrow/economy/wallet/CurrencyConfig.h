// The currencies of the game: their names and pictures, their bounds, what a new player starts with. There is no
// game without coins and lives: a currency that a new table leaves out keeps the row that it had.
#pragma once

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CurrencyType.h"

namespace Engine {
struct Sprite;
}
namespace Infrastructure {
class SpriteAtlasService;
}

namespace Features::Economy {

struct CurrencyData {
    CurrencyType currencyType{};
    std::string nameLocKey;
    std::string iconName;
    std::string packIconName;  // of a reward of many
    bool inHud = false;
    bool canGoNegative = false;
    int32_t maxAmount = std::numeric_limits<int32_t>::max();
    int32_t welcomeBonus = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CurrencyData;
        return Engine::FieldList(Field("currencyType", &D::currencyType, Engine::AsName),
                                 Field("nameLocKey", &D::nameLocKey), Field("iconName", &D::iconName),
                                 Field("packIconName", &D::packIconName), Field("inHud", &D::inHud),
                                 Field("canGoNegative", &D::canGoNegative),
                                 Field("maxAmount", &D::maxAmount, Engine::AtLeast(1)),
                                 Field("welcomeBonus", &D::welcomeBonus, Engine::AtLeast(0)));
    }
};

struct CurrencyDataConfig {
    std::vector<CurrencyData> datas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &CurrencyDataConfig::datas));
    }
};

class CurrencyConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<CurrencyData>& Items() const { return configData_.datas; }
    // Null, and an error in the log, for a currency without a row.
    const CurrencyData* TryGet(CurrencyType type) const;

    void ReplaceData(std::string_view json) override;
    void Initialize() override;

private:
    CurrencyDataConfig configData_;
    std::map<CurrencyType, CurrencyData> cache_;
};

// Null, and an error in the log, for a currency without a row or without a picture's name in it.
const Engine::Sprite* GetCurrencyIcon(const Infrastructure::SpriteAtlasService& sprites,
                                      const CurrencyConfig& currencies, CurrencyType type);

}  // namespace Features::Economy
