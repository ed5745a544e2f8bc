/*
 * Checks gathering and lookup on one small scene: three containers with different settings are
 * filled first, then the provider registers them, and at last a repeated tag makes it throw.
 */
#include "quarrow/toolkit/pools/GameplayContainer.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace Infrastructure::Pool {
namespace {

using namespace Engine;

class Coin final : public Component, public IContainerItem {
public:
    explicit Coin(std::string id) : id_(std::move(id)) {}
    const std::string& ObjectId() const override { return id_; }

private:
    std::string id_;
};
using Coins = GameplayContainerBase<Coin>;

TEST(GameplayContainerTest, GathersWhatLiesBelowAndIsFoundByItsTag) {
    LogRecorder log;
    FrameClock clock;
    World world(clock);
    SceneObject& level = world.AddRoot("Level");
    auto& provider = level.Add<GameplayContainerProvider>();
    auto add = [&](GameplayContainerSettings settings) -> Coins& {
        auto& coins = level.AddChild("Coins").Add<Coins>(std::move(settings));
        // The second "a" and the empty id are there to be refused by the dictionary, though the
        // list takes them: four in the list, two by id.
        for (const char* id : {"a", "b", "a", ""}) coins.Object().AddChild("Coin").Add<Coin>(id);
        coins.Object().AddInactiveChild("Hidden").Add<Coin>("hidden");
        coins.Initialize();
        return coins;
    };

    Coins& left = add({.containerTag = " left "});
    EXPECT_EQ(left.ObjectList().size(), 4u);
    EXPECT_EQ(left.ObjectsDictionary().size(), 2u);
    EXPECT_TRUE(left.HasDuplicates());
    // The first of two equal ids is kept.
    EXPECT_EQ(left.TryGetObject("a"), left.ObjectList()[0].Get());
    EXPECT_EQ(left.TryGetObject("hidden"), nullptr);
    EXPECT_TRUE(log.Contains("Duplicate by Id of containerItem. Id = a"));
    // The hidden one makes five. Without unique ids the dictionary stays empty, so even "b" is not
    // found.
    Coins& all = add({.containerTag = "all", .uniqueOnlyItems = false, .includeInactiveItems = true});
    EXPECT_EQ(all.ObjectList().size(), 5u);
    EXPECT_EQ(all.TryGetObject("b"), nullptr);
    // Shares its tag with the first container, yet causes no duplicate below, because the provider
    // skips inactive ones.
    Coins& off = add({.containerTag = "left", .isActive = false});
    EXPECT_TRUE(off.ObjectList().empty());
    EXPECT_FALSE(off.Object().IsActive());

    provider.Initialize();
    // Found although the tag was given with spaces around it.
    EXPECT_EQ(&provider.Get<Coins>("left"), &left);
    EXPECT_THROW(provider.Get<Coins>("right"), std::runtime_error);
    // Needed before the next Initialize, which would otherwise return at once and never meet the
    // second "all".
    provider.Deinitialize();
    add({.containerTag = "all"});
    EXPECT_THROW(provider.Initialize(), std::runtime_error);
}

}  // namespace
}  // namespace Infrastructure::Pool
