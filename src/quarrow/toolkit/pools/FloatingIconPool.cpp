// What flies, how large and how: one line for each kind.
#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure::Pool {

using namespace Engine;

namespace {

// In an arc, slowly away and fast towards the end.
FloatingIconAnimationParams Arc(float duration) {
    return {.moveDuration = duration,
            .movementEaseCurve = Curve({{0, 0, 0, 0}, {1, 1, 2, 0}}),
            .horizontalOffsetCurve = Curve::Through({{0, 0}, {0.5f, 1}, {1, 0}}),
            .scaleDuration = duration,
            .scaleCurve = Curve::Through({{0, 0.7f}, {0.25f, 1.15f}, {0.8f, 1}, {1, 0.75f}})};
}
// The same, and round itself.
FloatingIconAnimationParams Tumble(float duration) {
    FloatingIconAnimationParams anim = Arc(duration);
    anim.rotateSpeedZ = 360;
    anim.rotateDuration = duration;
    return anim;
}
// Springs open and drops out of the screen.
FloatingIconAnimationParams Drop() {
    return {.moveDuration = 0.8f,
            .movementEaseCurve = Curve({{0, 0, 0, 0}, {1, 1, 2, 0}}),
            .verticalOffsetCurve = Curve::Through({{0, 0}, {0.3f, 1}, {1, 0}}),
            .offsetVerticalMulti = 120,
            .scaleDuration = 0.8f,
            .scaleCurve = Curve::Through({{0, 1}, {0.15f, 1.25f}, {1, 1}}),
            .rotateSpeedZ = -70,
            .rotateDuration = 0.8f};
}

constexpr float Time = Style::Motion::FlyTime;

// Of that size; without a picture, it is given one with each flight.
AssetSourceData FloatingIconTemplate(float size, const char* picture,
                                     const FloatingIconAnimationParams& anim) {
    return ObjectTemplate("FloatingIcon", [=](SceneObject& object) -> PoolableFloatingIcon& {
        Place(object).Size(size);
        return object.Add<PoolableFloatingIcon>(object.Add<CanvasGroup>(), AddIcon(object, picture), anim);
    });
}

}  // namespace

FloatingIconPool::FloatingIconPool()
    : ComponentPool({
          // A thing that was eaten never waits for another one's arrival.
          {FloatingIconType::Task, FloatingIconTemplate(112, "", Arc(Time)),
           PoolSettings{.preWarmCount = 4, .createNewOnMaxReach = true}},
          {FloatingIconType::Currency, FloatingIconTemplate(96, "coin", Tumble(Time))},
          {FloatingIconType::BonusClockBooster, FloatingIconTemplate(128, "more-time", Arc(Time))},
          {FloatingIconType::CollectableCurrency, FloatingIconTemplate(96, "", Arc(Time))},
          {FloatingIconType::FreePaidOfferSlotLock, FloatingIconTemplate(110, "lock-open", Drop()),
           PoolSettings{.resetParentOnRelease = true}},
          {FloatingIconType::MissionCurrency, FloatingIconTemplate(96, "mission-point", Tumble(Time)),
           PoolSettings{.resetParentOnRelease = true}},
      }) {}

void FloatingIconPool::OnBeforeInitialize() {
    SetItemsRoot(FloatingIconType::Task, MainUI().CountersRoot());
    SetItemsRoot(FloatingIconType::Currency, MainUI().FlyingCurrencyRoot());
    SetItemsRoot(FloatingIconType::BonusClockBooster, MainUI().FlyingCurrencyRoot());
    SetItemsRoot(FloatingIconType::CollectableCurrency, MainUI().CountersRoot());
    SetItemsRoot(FloatingIconType::FreePaidOfferSlotLock, MainUI().OverPopupRoot());
    SetItemsRoot(FloatingIconType::MissionCurrency, MainUI().OverPopupRoot());
}

}  // namespace Infrastructure::Pool
