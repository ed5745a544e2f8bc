// Which things throw shadows at each size level of the hole: the more the camera sees, the fewer of the small
// ones.
#pragma once

#include <map>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

struct ShadowsData {
    std::map<int, float> shadowDistance;  // by size level
    float shadowOffMaxY = 0.15f;          // what lies higher always throws one
    std::map<int, int> shadowOff;         // by size level: the largest size class that throws none

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("shadowDistance", &ShadowsData::shadowDistance),
                                 Field("shadowOffMaxY", &ShadowsData::shadowOffMaxY),
                                 Field("shadowOff", &ShadowsData::shadowOff));
    }
};

class ShadowsConfig final : public Infrastructure::JsonConvertableConfig {
public:
    float ShadowOffMaxY() const { return data_.shadowOffMaxY; }
    // A level without an entry takes the one of the largest.
    float GetShadowsMaxDistanceByLevel(int level) const { return AtLevel(data_.shadowDistance, level); }
    int GetShadowsOffByLevel(int level) const { return AtLevel(data_.shadowOff, level); }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    template <class T>
    static T AtLevel(const std::map<int, T>& values, int level) {
        auto found = values.find(level);
        return found != values.end() ? found->second : values.rbegin()->second;
    }

    ShadowsData data_;
};

}  // namespace Features::Level
