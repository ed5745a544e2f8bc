/*
 * Supplies the settings that buttons follow: one built-in set, and a provider that keeps the
 * configured presets by type. Construct has to come before Initialize, which copies the config's
 * rows into a map; lookups answer from that copy until it is built again.
 */
#include "quarrow/toolkit/buttons/ButtonPresets.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"

namespace Infrastructure {

// Fields not named here keep the struct's initial values, so this set acts and gives its effects
// on release.
const ButtonConfigData& ButtonConfigData::DefaultShared() {
    static const ButtonConfigData Shared{
        .bounceCurve = Engine::Curve({{0, 0.9990187f, -0.6739043f, -0.6739043f},
                                      {0.4141638f, 0.9001365f, 0.1011345f, 0.1011345f},
                                      {0.7718489f, 1.050977f, 0.03134299f, 0.03134299f},
                                      {0.9993046f, 0.9990187f, 0.3778887f, 0.3778887f}}),
        .bounceDuration = 0.1f,
        .bounceCallbackDelay = 0.0f};
    return Shared;
}

void ButtonPresetsConfig::ReplaceData(std::string_view json) {
    configs_ = Engine::FromJson<std::vector<ButtonConfigData>>(json);
}

void ButtonPresetsProvider::Construct(ConfigProvider& configs) {
    presetsConfig_ = &configs.Get<ButtonPresetsConfig>();
}

void ButtonPresetsProvider::Initialize() {
    isInit_ = false;
    if (!presetsConfig_) {
        Engine::Log::Error(
            "[CustomButton] ButtonPresetsConfig is null, all buttons will work by Default config data");
        // isInit_ stays false, so the next TryGet tries again.
        return;
    }
    cached_.clear();
    for (const ButtonConfigData& preset : presetsConfig_->Configs()) {
        // Of two rows with the same type the first stays; the later one is logged and dropped.
        if (!cached_.emplace(preset.presetType, preset).second) {
            Engine::Log::Error("Preset {} has already been added", Engine::EnumName(preset.presetType));
        }
    }
    isInit_ = true;
}

void ButtonPresetsProvider::Deinitialize() {
    cached_.clear();
    presetsConfig_ = nullptr;
    isInit_ = false;
}

// The pointer leads into cached_, so it lasts only until Initialize or Deinitialize clears the
// map.
const ButtonConfigData* ButtonPresetsProvider::TryGet(ButtonPreset preset) {
    if (!isInit_) Initialize();
    auto found = cached_.find(preset);
    return found == cached_.end() ? nullptr : &found->second;
}

}  // namespace Infrastructure
