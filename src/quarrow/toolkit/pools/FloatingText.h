// Texts that pop up, stay for a moment and drift away: points, "not enough coins", what a reward brought.
//
//     if (PoolableFloatingText* text = texts.TryGetItem(FloatingTextType::PointsCounter))
//         text->Show("+5", place);
//
// They go back to their pool by themselves.
#pragma once

#include "quarrow/toolkit/pools/ComponentPool.h"

namespace Engine {
class CanvasGroup;
class Text;
}  // namespace Engine
namespace Infrastructure {
class FloatingTextAnimatorBase;
class Sign;
}  // namespace Infrastructure

namespace Infrastructure::Pool {

ENGINE_ENUM(FloatingTextType, int32_t, None = 0, PointsCounter = 1, LevelUpSize = 2, RewAdsText = 3,
            NotEnoughCurrency = 4, BonusClockBooster = 5, FlyToUiFx = 6, InfinitePreBooster = 7,
            FreePaidOfferSlot = 8, RedAlert = 9, WhiteAlert = 10, MissionsCompletedText = 11);

class PoolableFloatingText final : public PoolableObject {
public:
    struct Pieces {
        Engine::CanvasGroup& canvasGroup;  // hides the whole text while it waits
        FloatingTextAnimatorBase& textAnimator;
        Engine::Text* countTxt = nullptr;
        Sign* plate = nullptr;  // instead of a bare text
    };
    explicit PoolableFloatingText(const Pieces& pieces);

    // At a point of the screen, or with `isAnchorPos` at an anchored position in its root.
    void Show(std::string text, Engine::Vec2 position, float scale = 1, bool isAnchorPos = false);
    // Ends the animation at once.
    void ForceStop();

private:
    void OnCreate() override;
    void OnPoolGet() override {}
    void OnPoolRelease() override;

    Engine::Ref<Engine::CanvasGroup> canvasGroup_;
    Engine::Ref<FloatingTextAnimatorBase> textAnimator_;
    Engine::Ref<Engine::Text> countTxt_;
    Engine::Ref<Sign> plate_;
};

class FloatingTextPool final : public ComponentPool<FloatingTextType, PoolableFloatingText> {
public:
    FloatingTextPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Infrastructure::Pool
