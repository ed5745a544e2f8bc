// Switches of features that are ready but may stay closed.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

class FeatureUnlockConfiguration final : public JsonConvertableConfig {
public:
    struct Switches {
        bool firstBombResurrectPopupUnlocked = false;
        static constexpr auto Fields() {
            return Engine::FieldList(
                Engine::Field("firstBombResurrectPopupUnlocked", &Switches::firstBombResurrectPopupUnlocked));
        }
    };
    // The first bomb of all is forgiven.
    bool FirstBombResurrectPopupUnlocked() const { return switches_.firstBombResurrectPopupUnlocked; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    Switches switches_;
};

}  // namespace Infrastructure
