/*
 * Lays out a fixed level in code and packs it into the same LevelData form that stored levels
 * have, so it is read back through the usual parsing. The constructor fills a Layout, whose calls
 * append to one list of items, and then packs the result into data_. The level is its own
 * fallback, so applying the fallback changes nothing.
 */
#include "quarrow/gameplay/level_creation/TrialLevel.h"

#include "engine/base/Random.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Features::LevelConfiguration {

using namespace Engine;
using enum CollectableType;

namespace {

class Layout {
public:
    // Rows of equal things with room between them.
    void Block(CollectableType type, Vec2 middle, int columns, int rows, float gap) {
        // The remainder gives the column and the quotient the row, both shifted so that the block
        // is centred on middle. Four columns give offsets of -1.5, -0.5, 0.5 and 1.5; around x =
        // -4 with a gap of 0.95 they run from -5.425 to -2.575.
        for (int i = 0; i < columns * rows; ++i) {
            Vec2 cell(static_cast<float>(i % columns) - (columns - 1) * 0.5f, static_cast<float>(i / columns) - (rows - 1) * 0.5f);
            Put(type, middle + cell * gap, 0);
        }
    }
    void Ring(CollectableType type, Vec2 middle, int count, float radius) {
        for (int i = 0; i < count; ++i) {
            // Six things stand 60 degrees apart, the first on the +x side of middle. The turn is
            // the negated angle in degrees, so the second gets -60.
            float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(count);
            Put(type, middle + radius * Vec2(std::cos(angle), std::sin(angle)), -angle * 180 / Pi);
        }
    }
    void Put(CollectableType type, Vec2 place, float turn) {
        // The plane's second coordinate becomes z, and the height is 0, the same as the table's.
        level.collectables.push_back({type, {place.x, 0, place.y}, {0, turn, 0}, {1, 1, 1}});
    }

    Level level;
};

}  // namespace

TrialLevel::TrialLevel() {
    Layout layout;
    // The scale has to be given, as it is applied to the table object.
    layout.level.table = {"TrialTable", {}, {}, {1, 1, 1}};
    layout.level.spawnPointPosition = {0, 0, -2};

    layout.Block(StrawberrySmile, {-4, 2.5f}, 4, 4, 0.95f);
    layout.Block(LemonSmile, {4.5f, 7}, 4, 3, 1.4f);
    layout.Block(CherrySmile, {4, 1.5f}, 3, 3, 1.0f);
    layout.Block(KiwiSliceSmile, {-7.5f, -6}, 3, 3, 1.5f);
    layout.Block(CandyPurpleSmile, {8, -3}, 3, 5, 1.1f);
    layout.Ring(CookieDarkSmile, {3.5f, -6.5f}, 7, 1.9f);
    layout.Ring(BlueberrySmile, {0, 5}, 9, 1.2f);
    layout.Ring(EggSmile, {-2, -6.5f}, 6, 1.4f);
    layout.Block(StarSmile, {-8, 9}, 4, 4, 1.1f);
    layout.Block(CheeseSmile, {8, 12}, 2, 2, 2.2f);
    layout.Block(BurgerSmile, {-3, 10.5f}, 3, 1, 2.2f);
    layout.Put(CarRedSmile, {-8, 0.5f}, 30);
    layout.Put(CakeCandlesSmile, {1.5f, 13}, 0);
    layout.Block(CupBlueSmile, {-8, -12}, 3, 2, 1.6f);
    layout.Block(OrangeSmile, {2, -12}, 6, 2, 1.4f);
    layout.Put(Bomb, {9.5f, -13}, 0);

    data_.id = "trial";
    data_.levelJson = LevelUtil::PackLevel(layout.level);
    // Both kinds are laid out above, 16 of the first and 12 of the second. Unlike the level, the
    // tasks are packed without compression.
    data_.taskJson = LevelUtil::PackTasks({StrawberrySmile, LemonSmile});
    data_.time = 180;
    data_.defaultSkin = LevelTableSkin::Blue;
}

TableDataAsset TrialLevel::LoadTable(const std::string& name) const {
    TableDataAsset asset;
    // The name is passed on, but the shape is the same for every name.
    asset.SetData(MakeTable(name, {"XXXX", "XXXX", "XXXX", "XXXX", "XXXX"}, 7));
    return asset;
}

}  // namespace Features::LevelConfiguration
