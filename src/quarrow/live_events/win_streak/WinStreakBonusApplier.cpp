#include "quarrow/live_events/win_streak/WinStreakBonusApplier.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/base/Curve.h"
#include "engine/base/Random.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/gameplay/boosters/StartBoosters.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::WinStreak {

using namespace Engine;
using namespace Infrastructure;
using Level::CollectableItem;

namespace {

constexpr const char* Rocket = "RocketSmile";
constexpr float RocketInTime = 0.6f, RocketStayTime = 0.3f, RocketOutTime = 0.5f;
constexpr float FlightTime = 0.65f, FlightHeight = 2.5f;

Task<> MoveAsync(Transform& target, Vec3 from, Vec3 to, float seconds, Ease ease, CancellationToken token) {
    co_await BroTween::Position(target, from, to, seconds)
        .SetEase(ease)
        .Play()
        .ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
}

}  // namespace

WinStreakBonusApplier::WinStreakBonusApplier(const ConfigProvider& configProvider,
                                             const WinStreakStateController& streak,
                                             Boosters::StartBoosters& startBoosters,
                                             const LevelConfiguration::LevelCreateManager& levelCreateManager,
                                             Level::ItemTemplates& templates, const CameraService& camera,
                                             const ModelLibrary& models, RenderWorld& renderWorld,
                                             Random& random, Boosters::UsedBoosters& usedBoosters,
                                             Events::CollectItemEvent& collectItemEvent)
    : config_(configProvider.Get<WinStreakConfig>()),
      spawnConfig_(configProvider.Get<WinStreakSpawnConfig>()),
      boosterConfig_(configProvider.Get<Boosters::BoosterConfig>()),
      streak_(streak),
      startBoosters_(startBoosters),
      levelCreateManager_(levelCreateManager),
      templates_(templates),
      camera_(camera),
      models_(models),
      renderWorld_(renderWorld),
      random_(random),
      usedBoosters_(usedBoosters),
      collectItemEvent_(collectItemEvent) {}

void WinStreakBonusApplier::Initialize() {
    if (!streak_.IsFeatureEnabled()) return;
    collecting_ =
        collectItemEvent_.Subscribe([this](const CollectableItem* item) { OnItemCollected(*item); });
    if (!prevSessionWinStreakObjects_) return;
    for (const CollectableData& data : *prevSessionWinStreakObjects_) AddBooster(data);
}

void WinStreakBonusApplier::Deinitialize() {
    collecting_.Dispose();
    tasks_.Clear();
    sceneBoosters_.clear();
}

void WinStreakBonusApplier::RestoreSessionState(const Level::LevelSessionData& sessionData) {
    prevSessionWinStreakObjects_ = sessionData.winStreakObjects;
}

void WinStreakBonusApplier::SaveSessionState(Level::LevelSessionData& sessionData) {
    sessionData.winStreakObjects.clear();
    for (const CollectableItem* booster : sceneBoosters_)
        sessionData.winStreakObjects.push_back(booster->GetDataExtended());
}

// ---- Throwing

Task<> WinStreakBonusApplier::ExecuteScheduledAsync(CancellationToken token) {
    const bool hasGifts = std::ranges::find(config_.BoosterByLevel(), streak_.CurrentLevel(),
                                            &BoosterByLevelData::lvl) != config_.BoosterByLevel().end();
    const Model* model = models_.Find(Rocket);
    if (prevSessionWinStreakObjects_ || !streak_.IsFeatureEnabled() || !hasGifts || !model) co_return;

    co_await NextFrame(token);  // the camera has just found the hole of this level
    const WinStreakSpawnParams& path = spawnConfig_.SpawnParams();
    auto onScreen = [&](float x) {
        return camera_.ViewportToWorldPoint({x, path.yPosNorm, path.depthFromCamera});
    };
    const Vec3 left = onScreen(path.startXPosNorm), center = onScreen(0.5f),
               right = onScreen(path.endXPosNorm);
    SceneObject& rocket = levelCreateManager_.GetLevelRoot().AddChild("WinStreakRocket");
    rocket.GetTransform().SetPose(left, FromEuler({0, 45, 0}));
    rocket.Add<ModelRenderer>(renderWorld_, *model);

    PlaySound(SfxType::WinStreakObjectShow);
    co_await MoveAsync(rocket.GetTransform(), left, center, RocketInTime, Ease::OutCubic, token);
    PlaySound(SfxType::WinStreakThrow);
    ThrowBoosters(center);
    co_await Seconds(RocketStayTime, token);
    co_await MoveAsync(rocket.GetTransform(), center, right, RocketOutTime, Ease::InCubic, token);
    rocket.Destroy();
}

void WinStreakBonusApplier::ThrowBoosters(Vec3 from) {
    for (const BoosterByLevelData& row : config_.BoosterByLevel()) {
        const auto& gifts = boosterConfig_.WinStreakBoosters();
        auto gift = std::ranges::find(gifts, row.boosterType, &Boosters::WinStreakBoosterData::type);
        if (row.lvl != streak_.CurrentLevel() || gift == gifts.end()) continue;
        for (int i = 0; i < row.itemCount; ++i) {
            if (CollectableItem* booster = AddBooster({gift->collectableType, from, {}, Vec3(1)}))
                tasks_.Run(FlyToTableAsync(*booster, from, PickLandingPlace()));
        }
    }
}

Vec3 WinStreakBonusApplier::PickLandingPlace() {
    const WinStreakSpawnParams& area = spawnConfig_.SpawnParams();
    Vec3 place = levelCreateManager_.GetCharacterSpawnPoint();
    place.x += random_.Range(area.minX, area.maxX);
    place.y += random_.Range(area.minY, area.maxY);
    place.z += random_.Range(area.minZ, area.maxZ);
    Vec3 onTable = levelCreateManager_.GetTable().GetClosestPointInPlanes(place);
    return {onTable.x, place.y, onTable.z};
}

Task<> WinStreakBonusApplier::FlyToTableAsync(CollectableItem& booster, Vec3 from, Vec3 to) {
    static const Curve Growing = Curve::Through({{0, 0.3f}, {0.5f, 1.3f}, {1, 1}});
    const Vec3 spin(random_.Range(-90.0f, 90.0f), random_.Range(-90.0f, 90.0f), random_.Range(-90.0f, 90.0f));
    booster.SetCollidersActive(false);
    booster.PhysicsSetSleep();
    booster.PlayScaleAnimation(Growing, FlightTime, false);
    auto fly = [&booster, from, to, spin](float t) {
        Vec3 place = glm::mix(from, to, t) + Vec3(0, 4 * t * (1 - t) * FlightHeight, 0);
        booster.SetPositionAndRotation(place, FromEuler(t * spin));
    };
    co_await BroTween::Float(booster, fly, 0, 1, FlightTime)
        .SetEase(Ease::InSine)
        .Play()
        .ToAwaitable(BroTweenCancelBehaviour::Kill, {});
    booster.SetCollidersActive(true);
    booster.PhysicsWakeUp();
}

CollectableItem* WinStreakBonusApplier::AddBooster(const CollectableData& data) {
    CollectableItem* booster = templates_.AddExtra(data, levelCreateManager_.GetLevelRoot());
    if (booster) sceneBoosters_.push_back(booster);
    return booster;
}

// ---- Helping

void WinStreakBonusApplier::OnItemCollected(const CollectableItem& item) {
    if (item.Group() != Level::ItemGroup::Booster) return;
    std::erase(sceneBoosters_, &item);
    const auto& gifts = boosterConfig_.WinStreakBoosters();
    auto gift = std::ranges::find(gifts, item.Type(), &Boosters::WinStreakBoosterData::collectableType);
    if (gift == gifts.end()) return;
    usedBoosters_.AddWinStreakBooster(gift->type);
    tasks_.Run(startBoosters_.ApplyAsync(gift->type, gift->boostedValue, {}));
}

}  // namespace Features::WinStreak
