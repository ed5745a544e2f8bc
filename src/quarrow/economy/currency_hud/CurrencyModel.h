// The coins that fly from the middle of the screen to their counter: how, and one of them.
#pragma once

#include "engine/base/Curve.h"
#include "engine/json/JsonFields.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/CurrencyType.h"
#include "quarrow/words/HapticType.h"

namespace Features::Economy {

ENGINE_ENUM(FxType, int32_t, FlyToUi = 0);

struct CurrencyModelAnimationParams {
    float moveDuration = 1;
    Engine::Curve movementEaseCurve = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Curve curveY = Engine::Curve::Linear(0, 0, 1, 1);  // the way up, over the eased way
    float scaleDuration = 1;
    Engine::Curve scaleCurve = Engine::Curve::Linear(0, 1, 1, 1);
    float rotateDuration = 1;
    Engine::Curve rotateEaseCurve = Engine::Curve::Linear(0, 0, 1, 1);
    float rotateSpeedY = 0;  // degrees in all

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CurrencyModelAnimationParams;
        return Engine::FieldList(
            Field("moveDuration", &D::moveDuration), Field("movementEaseCurve", &D::movementEaseCurve),
            Field("curveY", &D::curveY), Field("scaleDuration", &D::scaleDuration),
            Field("scaleCurve", &D::scaleCurve), Field("rotateDuration", &D::rotateDuration),
            Field("rotateEaseCurve", &D::rotateEaseCurve), Field("rotateSpeedY", &D::rotateSpeedY));
    }
};

struct CurrencyModelFxData {
    FxType fxType{};
    int32_t itemsCount = 0;  // at most
    float delay = 0;         // between two of them
    float zOffset = 0;       // each flies so much deeper than the one before
    Infrastructure::HapticType hapticOnFinish = Infrastructure::HapticType::None;
    CurrencyModelAnimationParams animParams;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CurrencyModelFxData;
        return Engine::FieldList(
            Field("fxType", &D::fxType, Engine::AsName), Field("itemsCount", &D::itemsCount),
            Field("delay", &D::delay), Field("zOffset", &D::zOffset),
            Field("hapticOnFinish", &D::hapticOnFinish, Engine::AsName), Field("animParams", &D::animParams));
    }
};

class CurrencyModelAnimConfig final : public Infrastructure::JsonConvertableConfig {
public:
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }
    // Null, and an error in the log, for an effect without a row.
    const CurrencyModelFxData* TryGet(FxType fxType) const;

private:
    std::vector<CurrencyModelFxData> fxDatas_;
};

class PoolableCurrencyModel final : public Infrastructure::Pool::PoolableObject {
public:
    // Between two points of the overlay's world; back in its pool when it has landed.
    Engine::Task<> FlyAsync(const CurrencyModelFxData& fxData, Engine::Vec3 startPosition,
                            Engine::Vec3 endPosition, std::function<void()> callback,
                            Engine::CancellationToken token);

    void OnDestroyed() override { flight_.Kill(); }

private:
    void OnPoolRelease() override;

    Infrastructure::BroTweenSafe flight_;
};

class CurrencyModelPool final
    : public Infrastructure::Pool::ComponentPool<CurrencyType, PoolableCurrencyModel> {
public:
    CurrencyModelPool();
};

}  // namespace Features::Economy
