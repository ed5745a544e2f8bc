// What flies into a widget: the points as pictures, one kind for each feature, and their sum in words.
#pragma once

#include "quarrow/live_events/scoring/ScoringFeature.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Engine {
class CanvasGroup;
class Text;
}  // namespace Engine
namespace Infrastructure {
class BroSequence;
}
namespace Infrastructure::Pool {
class ParticlesPool;
}

namespace Features::Scoring {

struct ScoringIconAnimationParams;
struct ScoringVisualizeData;

class ScoringIconView final : public Infrastructure::Pool::PoolableObject {
public:
    explicit ScoringIconView(Engine::CanvasGroup& canvasGroup) : canvasGroup_(canvasGroup) {}

    // Between points of the screen; then it goes back to its pool.
    Infrastructure::BroSequence& Fly(Engine::Vec2 from, Engine::Vec2 to,
                                     const ScoringIconAnimationParams& settings);

private:
    Engine::CanvasGroup& canvasGroup_;
};

class ScoringIconPool final : public Infrastructure::Pool::ComponentPool<ScoringFeature, ScoringIconView> {
public:
    ScoringIconPool();

private:
    void OnBeforeInitialize() override;
};

// "+15"; with a winning streak its factor flies in, and it becomes "+30".
class ScoringTextView final : public Infrastructure::Pool::PoolableObject {
public:
    struct Pieces {
        Engine::CanvasGroup& canvasGroup;
        Engine::SceneObject& moving;
        Engine::Text& labelText;
        Engine::Text& winStreakLabel;
    };
    explicit ScoringTextView(const Pieces& pieces) : pieces_(pieces) {}

    // At a point of the screen. The factor comes from the side, in units of the canvas.
    void Show(Engine::Vec2 position, int32_t count, int32_t factor, float side,
              const ScoringVisualizeData& settings, Infrastructure::Pool::ParticlesPool& particles);

private:
    void OnPoolRelease() override;
    void ShowWhole(int32_t count, Infrastructure::Pool::ParticlesPool& particles);

    Pieces pieces_;
    Infrastructure::BroTweenSafe play_;
};

class ScoringTextPool final : public Infrastructure::Pool::ComponentPoolSingle<ScoringTextView> {
public:
    ScoringTextPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Features::Scoring
