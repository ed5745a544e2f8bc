#include "quarrow/economy/currency_hud/CurrencyModel.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/json/Json.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"

namespace Features::Economy {

using namespace Infrastructure;
using Engine::Vec3;

namespace {

struct CurrencyModelFxDatas {
    std::vector<CurrencyModelFxData> fxDatas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("fxDatas", &CurrencyModelFxDatas::fxDatas));
    }
};

PoolableCurrencyModel& BuildCoinModel(Engine::SceneObject& object, const Overlay3dCameraService& overlay,
                                      const Engine::ModelLibrary& models) {
    Engine::SceneObject& coin = object.AddChild("Coin");
    coin.GetTransform().SetEuler({90, 0, 0});  // its face to the player
    coin.Add<Engine::ModelRenderer>(overlay.World(), *models.Find("Coin"));
    return object.Add<PoolableCurrencyModel>();
}

}  // namespace

void CurrencyModelAnimConfig::ReplaceData(std::string_view json) {
    fxDatas_.clear();
    for (CurrencyModelFxData& row : Engine::FromJson<CurrencyModelFxDatas>(json).fxDatas) {
        if (std::ranges::count(fxDatas_, row.fxType, &CurrencyModelFxData::fxType)) {
            Engine::Log::Error("[GAME DESIGN] Fx duplicate {0}. Check config CurrencyModelAnimConfig",
                               Engine::EnumName(row.fxType));
        } else {
            fxDatas_.push_back(std::move(row));
        }
    }
}

const CurrencyModelFxData* CurrencyModelAnimConfig::TryGet(FxType fxType) const {
    auto row = std::ranges::find(fxDatas_, fxType, &CurrencyModelFxData::fxType);
    if (row != fxDatas_.end()) return &*row;
    Engine::Log::Error("[GAME DESIGN] Data not found for fx {0}. Check config CurrencyModelAnimConfig",
                       Engine::EnumName(fxType));
    return nullptr;
}

Engine::Task<> PoolableCurrencyModel::FlyAsync(const CurrencyModelFxData& fxData, Vec3 startPosition,
                                               Vec3 endPosition, std::function<void()> callback,
                                               Engine::CancellationToken token) {
    const CurrencyModelAnimationParams& anim = fxData.animParams;
    Engine::Transform& self = GetTransform();
    self.SetPosition(startPosition);
    self.SetLocalScale(anim.scaleCurve.Evaluate(0));
    flight_.Kill();
    auto move = [this, &curveY = anim.curveY, startPosition, endPosition](float progress) {
        Vec3 place = glm::mix(startPosition, endPosition, Vec3(progress, curveY.Evaluate(progress), 0));
        GetTransform().SetPosition(place);
    };
    flight_ = BroTween::Sequence()
                  .SetUpdate(true)
                  .Insert(0, BroTween::Float(*this, move, anim.moveDuration).SetEase(anim.movementEaseCurve))
                  .Insert(0, BroTween::ScaleByCurve(self, Vec3(1), anim.scaleDuration, anim.scaleCurve))
                  .Insert(0, BroTween::RotationLocal(self, Vec3(0, anim.rotateSpeedY, 0), anim.rotateDuration,
                                                     RotateMode::Full)
                                 .SetEase(anim.rotateEaseCurve))
                  .AppendCallback(*this, std::move(callback))
                  .OnComplete(*this, [this] { ReleaseToPool(); })
                  .Play();
    co_await flight_.ToAwaitable(BroTweenCancelBehaviour::KillWithCallback, std::move(token));
}

void PoolableCurrencyModel::OnPoolRelease() {
    flight_.Kill();
    PoolableObject::OnPoolRelease();
}

CurrencyModelPool::CurrencyModelPool() : ComponentPool({{CurrencyType::Coins, BuildCoinModel}}) {}

}  // namespace Features::Economy
