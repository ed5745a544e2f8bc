// Marks things on the table for the player, as the object finder does. Each marked thing shows its marker
// while the camera sees it, else a pointer at the edge of the screen.
#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Math.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class RectTransform;
}
namespace Infrastructure {
class CameraService;
class MainUIProvider;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolService;
}

namespace Features::Level {

class CharacterManager;
class CollectableItem;
class PoolableTargetIconPointer;
class PoolableTargetMarker;
class TargetIconPointerPool;
class TargetMarkerPool;
class TargetMarkersRoot;

class TargetMarkerService final : public Infrastructure::ISystemInitializable,
                                  public Infrastructure::ISystemDeinitializable,
                                  public Infrastructure::ISystemTickable {
public:
    TargetMarkerService(const Infrastructure::MainUIProvider& mainUIProvider,
                        const Infrastructure::CameraService& cameraService,
                        const CharacterManager& characterManager,
                        const Infrastructure::Pool::PoolService& poolService);

    void Initialize() override;
    void Deinitialize() override { ClearTargets(); }
    void Tick() override;

    // `icon` is the picture of its pointer. Nothing is marked when too many are.
    void AddTarget(CollectableItem& target, std::string icon);
    // Goes with the next frame.
    void MarkForRemove(const CollectableItem& target);
    void ClearTargets();

private:
    enum class State : uint8_t { None, Pointer, Marker };
    struct TargetMarkerEntry {
        PoolableTargetMarker* markerView;
        PoolableTargetIconPointer* pointerView;
        Engine::Ref<CollectableItem> target;
        State state = State::None;
        bool needRemove = false;

        void ReleaseViews();
        void SwitchTo(State next);
    };

    void UpdatePosition(TargetMarkerEntry& entry) const;
    bool IsTargetVisible(Engine::Vec3 position) const;
    void UpdatePointer(PoolableTargetIconPointer& pointer, Engine::Vec3 position) const;
    Engine::Vec2 GetClampedScreenPosition(Engine::Vec3 position) const;

    const TargetMarkersRoot& targetMarkersRoot_;
    const Infrastructure::CameraService& cameraService_;
    const CharacterManager& characterManager_;
    const Infrastructure::Pool::PoolService& poolService_;
    TargetMarkerPool* markerPool_ = nullptr;
    TargetIconPointerPool* pointerPool_ = nullptr;
    std::vector<TargetMarkerEntry> targets_;
};

}  // namespace Features::Level
