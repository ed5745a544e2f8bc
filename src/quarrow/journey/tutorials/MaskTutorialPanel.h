// Points the player at one part of the screen: the rest grows dark and takes no taps, a hand and a bubble
// stand beside it. The panel lies over the HUD and the popups and is there while anybody holds a
// TutorialHighlight; whatever a highlight shows goes with it.
//
//     TutorialHighlight highlight(mainUI.Part<MaskTutorialPanel>());
//     highlight.AddDynamicElements(slot.Object(), configuration.GetInGameBoosterUseData(type), "Tap it!");
//     co_await Until([&] { return isTapped; });
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CutoutOverlay;
class Graphic;
}  // namespace Engine
namespace Infrastructure {
class InputService;
class TooltipService;
}  // namespace Infrastructure

namespace Features::Tutorials {

struct TutorialPlaces;

class MaskTutorialPanel final : public Engine::Component {
public:
    explicit MaskTutorialPanel(Engine::CutoutOverlay& veil) : veil_(veil) {}
    // Once the services are there.
    void Construct(Infrastructure::InputService& input, Infrastructure::TooltipService& tooltips);

    void OnEnabled() override;
    void OnDisabled() override { fade_.Kill(); }

private:
    friend class TutorialHighlight;
    void Acquire();
    void Release();

    Engine::CutoutOverlay& veil_;
    Infrastructure::InputService* input_ = nullptr;
    Infrastructure::TooltipService* tooltips_ = nullptr;
    int owners_ = 0;
    Infrastructure::BroTweenSafe fade_;
};
MaskTutorialPanel& BuildMaskTutorialPanel(Engine::SceneObject& layer);

class TutorialHighlight {
public:
    explicit TutorialHighlight(MaskTutorialPanel& panel);
    ~TutorialHighlight();
    TutorialHighlight(const TutorialHighlight&) = delete;

    // Leaves out the target, which can be tapped, and puts a hand and, when there is a text, a bubble where
    // the row of the table wants them. Without a row the target is alone.
    void AddDynamicElements(const Engine::SceneObject& target, const TutorialPlaces* places,
                            std::string text = {});
    // The bubble alone.
    void AddNewTooltip(std::string text, const Engine::SceneObject& target, const TutorialPlaces& places);
    // Ends when the player taps, wherever that is: what is left out can't be reached either.
    Engine::Task<> TapAnywhereAsync();

private:
    void AddNewMask(const Engine::Graphic& graphic);
    void AddNewPointer(const Engine::RectTransform& target, const TutorialPlaces& places);
    Engine::Task<> ShowTooltipAsync(std::string text, Engine::Ref<const Engine::SceneObject> target,
                                    TutorialPlaces places);

    Engine::Ref<MaskTutorialPanel> panel_;
    Engine::Ref<Engine::SceneObject> elements_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Tutorials
