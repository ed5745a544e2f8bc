// The base of popups that explain something piece by piece. Each opening tells the same story from its
// beginning, in real time; the close buttons wake up when there was time to read.
//
//     void LavaQuestInfoPopup::Tell(InfoStory& story) {
//         story.PopIn(*pieces_.players);
//         story.Wait(0.5f);
//         story.Count(*pieces_.coins, 0, 250);
//     }
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class RectTransform;
}  // namespace Engine

namespace Infrastructure {

class BroSequence;

// One thing after another. Each puts its element into its first look at once, and begins at the moment that
// the story has reached; only Wait moves that on.
class InfoStory {
public:
    explicit InfoStory(BroSequence& sequence) : sequence_(sequence) {}

    void Wait(float seconds) { at_ += seconds; }
    // Grows out of nothing.
    void PopIn(const Engine::SceneObject& part);
    // Counts, then bounces.
    void Count(Engine::Text& text, int from, int to);
    // Each falls a little onto its place and bounces there, with a tap that is felt and heard.
    void DropIn(const std::vector<Engine::RectTransform*>& places, float gap = 0.2f);

private:
    BroSequence& sequence_;
    float at_ = 0;
};

class InfoPopupBase : public PopupBase {
protected:
    // From the moment it begins to open until its close buttons take taps.
    explicit InfoPopupBase(float activateTapDelaySec = 2) : activateTapDelaySec_(activateTapDelaySec) {}

    virtual void Tell(InfoStory& story) = 0;

    // A class that overrides one of these calls it.
    void OnBeginOpen() override;
    void OnBeginClose() override { story_.Complete(false); }

private:
    void SetCloseTappable(bool isTappable);

    float activateTapDelaySec_;
    BroTweenSafe story_;
};

}  // namespace Infrastructure
