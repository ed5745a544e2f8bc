// Points the player at one part of the screen: the rest grows dark and takes no taps, a hand and a bubble
// stand beside it. It shows only while its target can be reached: it gives way to a popup that opens over the
// target and points again afterwards, and when the target is gone it gives up. All that it shows goes too.
//
//     TutorialHighlight highlight(mainUI.Part<MaskTutorialPanel>());
//     highlight.AddDynamicElements(slot.Object(), configuration.GetInGameBoosterUseData(type), "Tap it!");
//     co_await highlight.UntilAsync([&] { return isTapped; });
#pragma once

#include <functional>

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
class PopupService;
class TooltipService;
}  // namespace Infrastructure

namespace Features::Tutorials {

struct TutorialPlaces;

// Lies over the HUD and the popups, and is on while a highlight shows.
class MaskTutorialPanel final : public Engine::Component {
public:
    explicit MaskTutorialPanel(Engine::CutoutOverlay& veil) : veil_(veil) {}
    // Once the services are there.
    void Construct(Infrastructure::InputService& input, const Infrastructure::PopupService& popups,
                   Infrastructure::TooltipService& tooltips);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class TutorialHighlight;

    Engine::CutoutOverlay& veil_;
    Infrastructure::InputService* input_ = nullptr;
    const Infrastructure::PopupService* popups_ = nullptr;
    Infrastructure::TooltipService* tooltips_ = nullptr;
    int shownCount_ = 0;      // highlights
    int64_t lastFrame_ = -1;  // when it was on before
    Infrastructure::BroTweenSafe fade_;
};
MaskTutorialPanel& BuildMaskTutorialPanel(Engine::SceneObject& layer);

class TutorialHighlight {
public:
    explicit TutorialHighlight(MaskTutorialPanel& panel);
    ~TutorialHighlight();
    TutorialHighlight(const TutorialHighlight&) = delete;

    // Leaves out the target, which can be tapped, and puts a hand and, when there is a text, a bubble where
    // the row of the table wants them. Without a row the target is alone. The first one decides whether
    // there is still something to point at.
    void AddDynamicElements(const Engine::SceneObject& target, const TutorialPlaces* places,
                            std::string text = {});
    // The bubble alone.
    void AddNewTooltip(std::string text, const Engine::SceneObject& target, const TutorialPlaces& places);

    // Shows until that is so. OperationCancelled when the target is gone: destroyed, switched off, or in a
    // popup that was closed; and when the player has tapped it and nothing comes of that.
    Engine::Task<> UntilAsync(std::function<bool()> isDone);
    // The player taps anywhere, once there was the time to read; what is left out can't be tapped either.
    Engine::Task<> TapAnywhereAsync();

private:
    void Show(bool isShown);
    void AddNewMask(const Engine::Graphic& graphic);
    void AddNewPointer(const Engine::SceneObject& target, const TutorialPlaces& places);
    Engine::Task<> ShowTooltipAsync(std::string text, Engine::Ref<const Engine::SceneObject> target,
                                    TutorialPlaces places);

    Engine::Ref<MaskTutorialPanel> panel_;
    Engine::Ref<Engine::SceneObject> elements_;
    Engine::Ref<const Engine::SceneObject> target_;
    double patience_ = std::numeric_limits<double>::infinity();
    Engine::Subscriptions taps_;
    Engine::TaskScope tasks_;
};

// Says something about several things, beside the first of them, until the player taps.
Engine::Task<> ExplainAsync(MaskTutorialPanel& panel, std::vector<const Engine::SceneObject*> targets,
                            std::string text, TutorialPlaces places);

}  // namespace Features::Tutorials
