// Announces an advertisement that the player has not asked for: a hole empties while the seconds run down.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {

class Hole;

class TarnixInterstitialCirclePopup final : public PopupBase {
public:
    struct Pieces {
        Engine::Ref<Hole> progressBar;
        Engine::Ref<Engine::Text> timerText;
    };
    explicit TarnixInterstitialCirclePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // Time in the background does not count.
    Engine::Task<> CountDownAsync(float seconds);
    void OnPause(bool isPaused) override { hasReturned_ = !isPaused; }

private:
    Pieces pieces_;
    bool hasReturned_ = false;  // this frame brings the whole absence
};

TarnixInterstitialCirclePopup& BuildTarnixInterstitialCirclePopup(Engine::SceneObject& popup);

}  // namespace Infrastructure
