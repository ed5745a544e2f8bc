// The moment of joy after the last bite: the things from the level's list hop out of the hole among confetti.
// Closes by itself.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Features::Level {

class JellyHolePopup final : public Infrastructure::PopupBase {
public:
    static constexpr float ShowTime = 1.7f;  // seconds

    // Before opening.
    void SetPictures(std::vector<std::string> pictures) { pictures_ = std::move(pictures); }
    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnBeginOpen() override;
    Engine::Task<> CloseLaterAsync(Engine::CancellationToken token);

    std::vector<std::string> pictures_;
};

JellyHolePopup& BuildJellyHolePopup(Engine::SceneObject& popup);

}  // namespace Features::Level
