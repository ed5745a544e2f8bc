// How buttons answer a finger: when they act, and how they feel, sound and bounce. Most buttons follow a
// preset that all share; one that needs more brings its own.
#pragma once

#include <map>
#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/words/HapticType.h"
#include "quarrow/words/SfxType.h"

namespace Infrastructure {

class ConfigProvider;

ENGINE_ENUM(ButtonPreset, uint8_t, GlobalDefault = 0, GlobalDefaultHarder = 1, ClaimRewardHarder = 3,
            Specific = 254,          // the button's own
            DefaultFallback = 255);  // built in, for buttons outside the game's scopes

ENGINE_ENUM(InvokeType, int32_t, None = 0, OnPointerUp = 1, OnPointerDown = 2);

struct ButtonConfigData {
    ButtonPreset presetType = ButtonPreset::DefaultFallback;
    InvokeType mainInvokeType = InvokeType::OnPointerUp;  // when the button acts
    bool useGlobalClickGate = true;                       // one finger for all such buttons
    InvokeType fxInvokeType = InvokeType::OnPointerUp;    // when it shakes, sounds and bounces
    HapticType hapticFx = HapticType::CExtraLight;
    SfxType soundFx = SfxType::ClickUI;
    // What is left out is as BroTweenConfig has it for all buttons.
    std::optional<Engine::Curve> bounceCurve;  // a factor of the button's scale
    std::optional<float> bounceDuration;
    std::optional<float> bounceCallbackDelay;  // from the bounce's start until the button acts

    static const ButtonConfigData& DefaultShared();

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("presetType", &ButtonConfigData::presetType, Engine::AsName),
                                 Field("mainInvokeType", &ButtonConfigData::mainInvokeType, Engine::AsName),
                                 Field("useGlobalClickGate", &ButtonConfigData::useGlobalClickGate),
                                 Field("fxInvokeType", &ButtonConfigData::fxInvokeType, Engine::AsName),
                                 Field("hapticFx", &ButtonConfigData::hapticFx, Engine::AsName),
                                 Field("soundFx", &ButtonConfigData::soundFx, Engine::AsName),
                                 Field("bounceCurve", &ButtonConfigData::bounceCurve),
                                 Field("bounceDuration", &ButtonConfigData::bounceDuration),
                                 Field("bounceCallbackDelay", &ButtonConfigData::bounceCallbackDelay));
    }
};

class ButtonPresetsConfig final : public JsonConvertableConfig {
public:
    const std::vector<ButtonConfigData>& Configs() const { return configs_; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    std::vector<ButtonConfigData> configs_;
};

// Where buttons look their preset up.
class ButtonPresetsProvider final : public Singleton<ButtonPresetsProvider>,
                                    public ISystemInitializable,
                                    public ISystemDeinitializable {
public:
    void Construct(ConfigProvider& configs);
    void Initialize() override;
    void Deinitialize() override;
    // Null when there is no such preset.
    const ButtonConfigData* TryGet(ButtonPreset preset);

private:
    const ButtonPresetsConfig* presetsConfig_ = nullptr;
    std::map<ButtonPreset, ButtonConfigData> cached_;
    bool isInit_ = false;
};

}  // namespace Infrastructure
