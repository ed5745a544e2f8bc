// Pictures that fly over the screen, growing and spinning on their way, and call back on arrival: coins to
// their counter, eaten things to the list of tasks.
//
//     if (PoolableFloatingIcon* icon = icons.TryGetItem(FloatingIconType::Currency)) {
//         icon->ShowAndFly("coin", from, to);                    // points of the screen
//         icon->SetOnCompleteCallback(*this, [this] { AddCoin(); });
//     }
//
// An icon that is sent back on its way, as every change of scene does, calls nothing back.
#pragma once

#include "engine/base/Curve.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Engine {
class CanvasGroup;
}
namespace Infrastructure {
class BroSequence;
class Icon;
}  // namespace Infrastructure

namespace Infrastructure::Pool {

ENGINE_ENUM(FloatingIconType, int32_t, None = 0, Task = 1, Currency = 2, BonusClockBooster = 3,
            CollectableCurrency = 4, FreePaidOfferSlotLock = 5, MissionCurrency = 6);

struct FloatingIconAnimationParams {
    float moveDuration = 1;
    Engine::Curve movementEaseCurve = Engine::Curve::Linear(0, 0, 1, 1);
    // Shares of the way, and a detour beside it in units of the canvas.
    Engine::Curve movementCurveX = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Curve horizontalOffsetCurve;
    float offsetHorizontalMulti = -150;
    Engine::Curve movementCurveY = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Curve verticalOffsetCurve;
    float offsetVerticalMulti = 0;
    float scaleDuration = 1;
    Engine::Curve scaleCurve = Engine::Curve::Linear(0, 1, 1, 1);
    float rotateSpeedZ = 0;  // degrees in all
    float rotateDuration = 1;
    Engine::Curve rotateEaseCurve = Engine::Curve::Linear(0, 0, 1, 1);
};

class PoolableFloatingIcon final : public PoolableObject {
public:
    PoolableFloatingIcon(Engine::CanvasGroup& canvasGroup, Icon& icon, FloatingIconAnimationParams anim);

    // Stands at the start, ready to fly. An empty name keeps the picture.
    void Show(std::string picture, Engine::Vec2 startPosition, Engine::Vec2 endPosition);
    void ShowAndFly(std::string picture, Engine::Vec2 startPosition, Engine::Vec2 endPosition);
    // To a place that lies `finishPosShiftedFromStart` beside the start, in units of the canvas.
    void ShowAndFly(std::string picture, const Engine::Transform& start,
                    Engine::Vec2 finishPosShiftedFromStart);
    // The flight alone, for a feature that shows an icon and puts its flight into a sequence of its own.
    BroSequence& GetSequence();
    void SetCanvasGroupActive();
    void SetCanvasGroupNotActive();
    // When it arrives, unless the owner has gone by then; before it goes back to its pool.
    void SetOnCompleteCallback(const Engine::Referable& owner, std::function<void()> callback);
    float MoveDuration() const { return anim_.moveDuration; }
    Icon& Picture() const;

    void OnDestroyed() override { seq_.Kill(); }

private:
    void OnCreate() override { Object().SetActive(true); }
    void OnPoolGet() override { SetCanvasGroupActive(); }
    void OnPoolRelease() override;
    // Of the canvas, on the screen.
    float Unit() const;
    void Move(float progress);
    void Arrive();

    Engine::Ref<Engine::CanvasGroup> canvasGroup_;
    Engine::Ref<Icon> icon_;
    FloatingIconAnimationParams anim_;
    Engine::Vec2 startPosition_{0};
    Engine::Vec2 endPosition_{0};
    BroTweenSafe seq_;  // built for the first flight, replayed for the others
    TweenCallback<> onComplete_;
};

class FloatingIconPool final : public ComponentPool<FloatingIconType, PoolableFloatingIcon> {
public:
    FloatingIconPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Infrastructure::Pool
