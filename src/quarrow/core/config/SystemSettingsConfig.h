// Which options the game offers at all, and switches of device, input and play. What the player chose is kept
// elsewhere.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct SettingsData {
    bool haveMusic = false;
    bool haveSound = false;
    bool haveHaptic = false;
    bool haveGraphicSettings = false;
    float lowResolutionScale = 0.5f;
    float highResolutionScale = 0.66f;
    // The first launch begins with high quality where there is more than so many MB of both.
    int32_t lowGraphicsMemorySize = 512;
    int32_t lowSystemMemorySize = 4096;
    bool haveFpsSettings = false;
    int32_t lowFps = 30;
    int32_t highFps = 60;
    bool lockFpsInEditor = false;
    bool isUsingTarnix = false;  // texts come from the publisher
    float gravity = 9.81f;
    float holeSpeedMultiplier = 1;
    bool haveFirstLoadProlongation = false;
    bool useLevelFiles = false;  // levels may come from files of their own
    bool haveJoystickFollow = false;
    bool tapEventRedirectToJoystick = false;  // a finger held on a booster steers after a moment
    float tapEventRedirectDelayMs = 120;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = SettingsData;
        return Engine::FieldList(
            Field("haveMusic", &S::haveMusic), Field("haveSound", &S::haveSound),
            Field("haveHaptic", &S::haveHaptic), Field("haveGraphicSettings", &S::haveGraphicSettings),
            Field("lowResolutionScale", &S::lowResolutionScale, Engine::Limits{0.1, 2}),
            Field("highResolutionScale", &S::highResolutionScale, Engine::Limits{0.1, 2}),
            Field("lowGraphicsMemorySize", &S::lowGraphicsMemorySize),
            Field("lowSystemMemorySize", &S::lowSystemMemorySize),
            Field("haveFpsSettings", &S::haveFpsSettings),
            Field("lowFps", &S::lowFps, Engine::Limits{10, 240}),
            Field("highFps", &S::highFps, Engine::Limits{10, 240}),
            Field("lockFpsInEditor", &S::lockFpsInEditor), Field("isUsingTarnix", &S::isUsingTarnix),
            Field("gravity", &S::gravity, Engine::Limits{0.01, 200}),
            Field("holeSpeedMultiplier", &S::holeSpeedMultiplier, Engine::Limits{0.1, 10}),
            Field("haveFirstLoadProlongation", &S::haveFirstLoadProlongation),
            Field("useLevelFiles", &S::useLevelFiles), Field("haveJoystickFollow", &S::haveJoystickFollow),
            Field("tapEventRedirectToJoystick", &S::tapEventRedirectToJoystick),
            Field("tapEventRedirectDelayMs", &S::tapEventRedirectDelayMs));
    }
};

struct SettingsDataConfig {
    std::vector<Infrastructure::SettingsData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &SettingsDataConfig::datas));
    }
};

class SystemSettingsConfig final : public JsonConvertableConfig {
public:
    // The one row. Read it anew each time: the remote configuration may replace it between scenes.
    const Infrastructure::SettingsData& SettingsData() const { return configData_.datas[0]; }
    const std::vector<Infrastructure::SettingsData>& Items() const { return configData_.datas; }

    void ReplaceData(std::string_view json) override;

private:
    SettingsDataConfig configData_{{{}}};
};

}  // namespace Infrastructure
