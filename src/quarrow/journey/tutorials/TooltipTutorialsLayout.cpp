#include <numbers>

#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/journey/tutorials/TooltipTutorials.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

namespace {

// Shows without words how to steer: a finger draws a lying eight round the hole, again and again.
class SteeringHand final : public Component {
public:
    static constexpr Vec2 PathSize{600, 240};

    explicit SteeringHand(SceneObject& finger) : finger_(finger) {}

    void OnEnabled() override {
        loop_ = BroTween::SequenceLoop(-1, LoopType::Restart)
                    .Append(BroTween::Float(
                        *this, [this](float lap) { Point(lap); }, 0, 1, 2.8f))
                    .SetUpdate(true)
                    .Play();
    }
    void OnDisabled() override { loop_.Kill(); }

    // From the middle; `lap` from 0 to 1.
    static Vec2 PathAt(float lap) {
        float turn = lap * 2 * std::numbers::pi_v<float>;
        return PathSize / 2.0f * Vec2(std::sin(turn), std::sin(2 * turn));
    }

private:
    void Point(float lap) { finger_->GetTransform().SetLocalPosition(Vec3(PathAt(lap), 0)); }

    Ref<SceneObject> finger_;
    BroTweenSafe loop_;
};

void AddSteeringHand(SceneObject& parent, float aboveMiddle) {
    constexpr int Dots = 32;
    constexpr float HoleSize = 200;
    SceneObject& path =
        Place(parent.AddChild("Path")).Size(SteeringHand::PathSize).On(Spot::Middle, {0, aboveMiddle});
    path.Add<Shape>([](Painter& paint, const Rect& rect) {
            for (int i = 0; i < Dots; ++i) {
                Vec2 dot = rect.Center() + SteeringHand::PathAt(static_cast<float>(i) / Dots);
                paint.Circle(dot, 13, {.fill = Color(), .line = 4, .lineColor = Style::Ink.WithAlpha(0.6f)});
            }
        })
        .SetRaycastTarget(false);
    SceneObject& finger = Place(path.AddChild("Finger")).Size(HoleSize);
    finger
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            paint.Fade(0.6f);
            Style::Hole(paint, rect.Center(), rect.size.x);
        })
        .SetRaycastTarget(false);
    Place(AddIcon(finger, "hand", 260)).On(Spot::Middle, {22, -104});
    path.Add<SteeringHand>(finger);
}

CustomTooltip& BuildMoveTooltip(SceneObject& object) {
    CustomTooltip& tooltip = BuildCustomTooltip(object, LocKeys::Tooltips::MoveTutorialTooltip);
    // The tooltip stands below the hole.
    AddSteeringHand(*object.FindChild("Body"), 460);
    return tooltip;
}

}  // namespace

void AddTutorialTooltips(AssetCatalogue& assets) {
    using namespace LocKeys::Tooltips;
    auto withWords = [](std::string_view key, Style::TailSide tail, bool hasIcon = false) {
        return ObjectTemplate("CustomTooltip", [=](SceneObject& object) -> CustomTooltip& {
            CustomTooltip& tooltip = BuildCustomTooltip(object, key, hasIcon);
            object.FindChild("Body")->Get<Bubble>().SetTail(tail, 0);
            return tooltip;
        });
    };
    using enum Style::TailSide;
    assets.Add("MoveTutorialTooltip", BuildMoveTooltip);
    assets.Add("EatTutorialTooltip", withWords(EatTutorialTooltip, Above, true));
    assets.Add("FinishLevelTutorialTooltip", withWords(FinishLevelTutorialTooltip, Above));
    assets.Add("SuperSpeedTutorialTooltip", withWords(SuperSpeedTutorialTooltip, Above));
}

}  // namespace Features::Tutorials
