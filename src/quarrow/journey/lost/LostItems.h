// What giving up a level costs, as the player is shown it. LostItemList makes the list.
//
//     LostItemsRow& row = AddLostItemsRow(tray.Object());
//     row.Show(lostItems.Get());
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

ENGINE_ENUM(LostItemType, int32_t, Winstreaks = 0, Multiplier = 1, Coins = 2, Lives = 3, RewardTrackItem = 4,
            LavaQuest = 5, SuperSpeed = 6, CompetitionWinstreak = 7);

struct LostItemSettingData {
    int32_t priority = 0;  // lower comes first
    bool needCross = true;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("priority", &LostItemSettingData::priority),
                                 Engine::Field("needCross", &LostItemSettingData::needCross));
    }
};

// A kind without a row is never shown.
class LostItemSettings final : public Infrastructure::JsonConvertableConfig {
public:
    const LostItemSettingData* GetLostItemSettingData(LostItemType type) const;
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    std::map<LostItemType, LostItemSettingData> settings_;
};

struct LostItemData {
    LostItemType lostItemType{};
    std::string icon;
    std::string name;
    std::string slotText;  // how many; may be empty
    bool needCross = false;
    int32_t priority = 0;

    bool operator==(const LostItemData&) const = default;
};

// As many slots as there are items, up to four.
class LostItemsRow final : public Engine::Component {
public:
    void Show(const std::vector<LostItemData>& items);
};
LostItemsRow& AddLostItemsRow(Engine::SceneObject& parent);

}  // namespace Features::Level
