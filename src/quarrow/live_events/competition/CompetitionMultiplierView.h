// The factors of the race in a row, with a cursor on the one that counts now. A tap explains them.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Text;
}
namespace Infrastructure {
class ConfigProvider;
class CustomButton;
class TooltipService;
}  // namespace Infrastructure

namespace Features::Competition {

class CompetitionConfig;

class CompetitionMultiplierView final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::CustomButton& btn;
        Engine::SceneObject& segmentsRoot;
        Engine::SceneObject& cursor;
        Engine::Text& cursorTxt;
    };
    explicit CompetitionMultiplierView(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider,
                   Infrastructure::TooltipService& tooltipService);

    void SetCursorInstant(int idx);
    // The further, the longer it takes.
    void SetCursorAnimated(int idx);

    void OnDisabled() override { move_.Complete(); }

private:
    // The table may have changed since the last time.
    void RefreshSegments();
    void ShowTooltip() const;
    float SegmentWidth() const;
    float PositionOf(int idx) const;
    void Arrive(int idx);

    Pieces pieces_;
    const CompetitionConfig* config_ = nullptr;
    std::vector<Engine::Text*> labels_;  // one for each factor
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    int currentIdx_ = 0;
    Infrastructure::BroTweenSafe move_;
    Engine::Subscription click_;
};

CompetitionMultiplierView& AddCompetitionMultiplierView(Engine::SceneObject& parent);

}  // namespace Features::Competition
