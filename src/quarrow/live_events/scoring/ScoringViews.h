// What flies into a widget: the points as pictures, one kind for each feature, and their sum in words.
#pragma once

#include "quarrow/live_events/scoring/ScoringFeature.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"

namespace Engine {
class Text;
}
namespace Infrastructure::Pool {
class ParticlesPool;
}

namespace Features::Scoring {

struct ScoringVisualizeData;

class ScoringIconPool final
    : public Infrastructure::Pool::ComponentPool<ScoringFeature, Infrastructure::Pool::PoolableFloatingIcon> {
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
