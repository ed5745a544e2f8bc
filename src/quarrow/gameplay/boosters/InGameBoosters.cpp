// The boosters of a level, each with what it does while it runs. Their numbers stand in the booster table.
#include "engine/base/Random.h"
#include "engine/render/RenderWorld.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/boosters/InGameBoosterBehaviour.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/hole/MagnetField.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/target_markers/TargetMarkerService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Boosters {
namespace {

using Infrastructure::AudioService;
using Infrastructure::SfxType;
using Level::CollectableItem;

// The clock stands still under frost.
class TimeFreezeBoosterBehaviour final : public InGameBoosterBehaviour {
public:
    TimeFreezeBoosterBehaviour(BoosterModel& model, InGameBoosterSlotView& view,
                               Level::LevelTimeManager& levelTimeManager,
                               Infrastructure::CameraService& cameraService,
                               const Infrastructure::ConfigProvider& configProvider)
        : InGameBoosterBehaviour(model, view),
          levelTimeManager_(levelTimeManager),
          cameraService_(cameraService),
          fx_(configProvider.Get<Level::EffectsConfig>().Data()) {}

    void Deinitialize() override {
        cameraService_.HideFreezeVignette(fx_.freezeTimeVignetteFx, false);
        levelTimeManager_.RemoveHudFreezeFxInstant();
    }

private:
    void ActionsOnApply(bool isRestored) override {
        levelTimeManager_.StopTimer(Level::TimerHold::Booster);
        // The snapshot of a level knows of it already.
        if (!isRestored) levelTimeManager_.AddTotalTime(static_cast<int>(Model().Data().durationSec));
        cameraService_.ShowFreezeVignette(fx_.freezeTimeVignetteFx);
        levelTimeManager_.PlayHudFreezeOn(fx_.hudFreezeCurve, fx_.hudFreezeDuration, fx_.sliderFreezeCurve,
                                          fx_.sliderFreezeDuration, fx_.sliderFreezeColor,
                                          fx_.hudShakeDuration, fx_.hudShakeStrength, fx_.hudShakeVibrato);
        Infrastructure::PlaySound(SfxType::FreezeTimeBooster);
    }

    void ActionsOnUnapply() override {
        levelTimeManager_.SetTimerActive(Level::TimerHold::Booster);
        cameraService_.HideFreezeVignette(fx_.freezeTimeVignetteFx, true);
        levelTimeManager_.PlayHudFreezeOff(fx_.hudFreezeCurve, fx_.hudFreezeDuration, fx_.sliderFreezeCurve,
                                           fx_.sliderFreezeDuration);
    }

    Level::LevelTimeManager& levelTimeManager_;
    Infrastructure::CameraService& cameraService_;
    const Level::EffectsData& fx_;
};

// The hole is some sizes larger. A level that ends meanwhile keeps it so.
class SizeBoosterBehaviour final : public InGameBoosterBehaviour {
public:
    SizeBoosterBehaviour(BoosterModel& model, InGameBoosterSlotView& view,
                         Events::LevelProgressChangeEvent& levelEvent)
        : InGameBoosterBehaviour(model, view), levelEvent_(levelEvent) {}

private:
    void ActionsOnApply(bool) override { Request(Events::ActionType::Add); }
    void ActionsOnUnapply() override { Request(Events::ActionType::Remove); }
    void Request(Events::ActionType action) {
        levelEvent_.Request(
            {Events::Source::SizeBooster, action, 0, static_cast<int>(Model().Data().boostedValue)});
    }

    Events::LevelProgressChangeEvent& levelEvent_;
};

// Marks the nearest things that are on the list; for each that is eaten, the next one.
class ObjectFinderBehaviour final : public InGameBoosterBehaviour {
public:
    ObjectFinderBehaviour(BoosterModel& model, InGameBoosterSlotView& view,
                          const Level::LevelTaskManager& levelTaskManager,
                          const Level::ItemCollectManager& itemCollectManager,
                          const Level::CharacterManager& characterManager,
                          Level::TargetMarkerService& targetMarkerService,
                          const Infrastructure::ConfigProvider& configProvider,
                          Events::CollectItemEvent& collectItemEvent)
        : InGameBoosterBehaviour(model, view),
          levelTaskManager_(levelTaskManager),
          itemCollectManager_(itemCollectManager),
          characterManager_(characterManager),
          targetMarkerService_(targetMarkerService),
          collectablesConfig_(configProvider.Get<Level::CollectablesConfig>()),
          collectItemEvent_(collectItemEvent) {}

    void Deinitialize() override { ActionsOnUnapply(); }

private:
    auto FindTarget(const CollectableItem& item) {
        return std::ranges::find_if(activeTargets_, [&](const auto& target) { return target == &item; });
    }

    void ActionsOnApply(bool) override {
        eating_ = collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
        second_ = Second;
        MarkNearest(static_cast<size_t>(Model().Data().boostedValue));
    }

    void ActionsOnTick(float dt) override {
        second_ -= dt;
        if (second_ > 0) return;
        second_ = Second;
        Infrastructure::PlaySound(SfxType::ObjectFinderBooster);
    }

    void ActionsOnUnapply() override {
        eating_.Dispose();
        for (const auto& item : activeTargets_) {
            if (item) targetMarkerService_.MarkForRemove(*item);
        }
        activeTargets_.clear();
    }

    void OnItemCollected(const CollectableItem& item) {
        auto target = FindTarget(item);
        if (target == activeTargets_.end()) return;
        activeTargets_.erase(target);
        targetMarkerService_.MarkForRemove(item);
        MarkNearest(1);
    }

    // So many more, if there are.
    void MarkNearest(size_t count) {
        using Candidate = std::pair<float, CollectableItem*>;
        std::vector<Candidate> tasksByDistance;
        const Engine::Vec3 hole = characterManager_.GetPosition();
        const auto& itemsByKind = itemCollectManager_.GetItems();
        for (Level::CollectableType kind : levelTaskManager_.GetCurrentTasks()) {
            auto items = itemsByKind.find(kind);
            if (items == itemsByKind.end()) continue;
            for (const auto& [number, item] : items->second) {
                if (FindTarget(*item) != activeTargets_.end()) continue;
                Engine::Vec3 way = item->Center() - hole;
                tasksByDistance.emplace_back(glm::dot(way, way), item);
            }
        }
        count = std::min(count, tasksByDistance.size());
        auto end = tasksByDistance.begin() + static_cast<ptrdiff_t>(count);
        std::ranges::partial_sort(tasksByDistance, end, {}, &Candidate::first);
        for (auto nearest = tasksByDistance.begin(); nearest != end; ++nearest) {
            CollectableItem& item = *nearest->second;
            targetMarkerService_.AddTarget(item, collectablesConfig_.IconName(item.Type()));
            activeTargets_.emplace_back(item);
        }
    }

    static constexpr float Second = 1;

    const Level::LevelTaskManager& levelTaskManager_;
    const Level::ItemCollectManager& itemCollectManager_;
    const Level::CharacterManager& characterManager_;
    Level::TargetMarkerService& targetMarkerService_;
    const Level::CollectablesConfig& collectablesConfig_;
    Events::CollectItemEvent& collectItemEvent_;
    std::vector<Engine::Ref<const CollectableItem>> activeTargets_;
    float second_ = 0;  // until it is heard again
    Engine::Subscription eating_;
};

// Things come flying.
class SuperMagnetBehaviour final : public InGameBoosterBehaviour {
public:
    SuperMagnetBehaviour(BoosterModel& model, InGameBoosterSlotView& view,
                         const Level::CharacterManager& characterManager, Engine::RenderWorld& renderWorld,
                         Engine::Random& random)
        : InGameBoosterBehaviour(model, view),
          characterManager_(characterManager),
          renderWorld_(renderWorld),
          random_(random) {}

    void Deinitialize() override { ActionsOnUnapply(); }

private:
    void ActionsOnApply(bool) override {
        if (!field_)
            field_ = Level::MagnetField::AddTo(characterManager_.GetViewRoot(), renderWorld_, random_);
        field_->Activate();
    }
    void ActionsOnUnapply() override {
        if (field_) field_->Deactivate();
    }

    const Level::CharacterManager& characterManager_;
    Engine::RenderWorld& renderWorld_;
    Engine::Random& random_;
    Engine::Ref<Level::MagnetField> field_;  // made for the first use
};

}  // namespace

std::unique_ptr<InGameBoosterBehaviour> CreateInGameBooster(Infrastructure::Instantiator& instantiator,
                                                            BoosterModel& model,
                                                            InGameBoosterSlotView& view) {
    switch (model.Type()) {
        case BoosterType::TimeFreeze:
            return instantiator.InstantiateClass<TimeFreezeBoosterBehaviour>(model, view);
        case BoosterType::SizeBooster:
            return instantiator.InstantiateClass<SizeBoosterBehaviour>(model, view);
        case BoosterType::ObjectFinder:
            return instantiator.InstantiateClass<ObjectFinderBehaviour>(model, view);
        case BoosterType::SuperMagnet:
            return instantiator.InstantiateClass<SuperMagnetBehaviour>(model, view);
        default:
            throw std::invalid_argument(
                fmt::format("{} can't be used in a level", Engine::EnumName(model.Type())));
    }
}

}  // namespace Features::Boosters
