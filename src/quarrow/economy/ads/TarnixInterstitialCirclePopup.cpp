#include "quarrow/economy/ads/TarnixInterstitialCirclePopup.h"

#include <cmath>

#include "engine/base/FrameClock.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

Engine::Task<> TarnixInterstitialCirclePopup::CountDownAsync(float seconds) {
    Engine::CancellationToken token = DestroyToken();
    hasReturned_ = false;
    for (float left = seconds; left > 0;) {
        pieces_.progressBar->SetFill(left / seconds);
        pieces_.timerText->SetText(std::to_string(static_cast<int>(std::ceil(left))));
        co_await Engine::NextFrame(token);
        if (!std::exchange(hasReturned_, false)) left -= GetWorld().Clock().UnscaledDelta();
    }
}

TarnixInterstitialCirclePopup& BuildTarnixInterstitialCirclePopup(Engine::SceneObject& popup) {
    using namespace Engine;
    constexpr float Diameter = 420;
    SceneObject& content = AddPopupContent(popup);
    Hole& hole = AddHole(content, Diameter, {});
    Text& timer = AddText(hole.Object(), {}, {.size = 2 * Style::TitleText, .letters = Letters::White});
    Place(AddIcon(content, "ad", 150)).On(Spot::Middle, {0, Diameter * 0.75f});
    return popup.Add<TarnixInterstitialCirclePopup>(TarnixInterstitialCirclePopup::Pieces{hole, timer});
}

}  // namespace Infrastructure
