#include "quarrow/words/CollectableType.h"

#include <gtest/gtest.h>

#include "engine/assets/Atlas.h"
#include "engine/assets/ModelLibrary.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/flying_texts/FlyingTextConfig.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"

namespace Features::Level {
namespace {

TEST(CollectableType, KeepsItsNumbers) {
    EXPECT_EQ(Engine::EnumValues<CollectableType>().size(), 339u);
    EXPECT_EQ(static_cast<int>(CollectableType::Bomb), 22);
    EXPECT_EQ(static_cast<int>(CollectableType::Coin), 84);
    EXPECT_EQ(static_cast<int>(CollectableType::SkateSmile), 332);
}

TEST(CollectableType, EveryKindHasItsModelAndIcon) {
    const Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    const auto models = Engine::ModelLibrary::In(content);
    const Engine::Atlas pictures(content, "pictures.atlas");
    for (CollectableType type : Engine::EnumValues<CollectableType>()) {
        if (type == CollectableType::None) continue;
        const std::string name = Engine::EnumName(type);
        EXPECT_NE(models.Find(name), nullptr) << name;
        EXPECT_NE(pictures.Find(name), nullptr) << name;
    }
}

// A worth that the table of texts forgets is as small as a cherry's.
TEST(ShippedTables, TheMoreABiteIsWorthTheLargerItsText) {
    Infrastructure::ConfigProvider configs(Engine::ContentFolder::BesideProgram());
    std::vector<CollectablesData> rows = configs.Get<CollectablesConfig>().Rows();
    std::ranges::sort(rows, {}, &CollectablesData::cost);
    float largest = 0;
    for (const CollectablesData& row : rows) {
        if (row.cost == 0) continue;
        float scale = configs.Get<FlyingTextConfig>().TextScale(row.cost);
        EXPECT_GE(scale, largest) << Engine::EnumName(row.type) << ", worth " << row.cost;
        largest = std::max(largest, scale);
    }
}

}  // namespace
}  // namespace Features::Level
