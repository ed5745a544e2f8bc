#include "quarrow/gameplay/items/CollectableType.h"

#include <gtest/gtest.h>

#include "engine/assets/Atlas.h"
#include "engine/assets/ModelLibrary.h"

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
    const Engine::ModelLibrary models(content.ReadBytes("things.models"), "things.models");
    const Engine::Atlas pictures(content, "pictures.atlas");
    for (CollectableType type : Engine::EnumValues<CollectableType>()) {
        if (type == CollectableType::None) continue;
        const std::string name = Engine::EnumName(type);
        EXPECT_NE(models.Find(name), nullptr) << name;
        EXPECT_NE(pictures.Find(name), nullptr) << name;
    }
}

}  // namespace
}  // namespace Features::Level
