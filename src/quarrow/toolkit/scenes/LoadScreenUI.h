// The view that covers everything while the application starts and scenes change: a picture, a progress bar
// with a text, and a button to the publisher's support page.
#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/core/utilities/Timer.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CanvasGroup;
class Slider;
class SpriteAtlas;
class Text;
}  // namespace Engine

namespace Infrastructure {

class GameButton;

enum class LoadScreenReason : int32_t { LoadScene = 0 };

class LoadScreenUI final : public Engine::Component {
public:
    static constexpr int Stage01 = 5, Stage02 = 20, Stage03 = 30, Stage04 = 40, Stage05 = 50, Stage06 = 60,
                         Stage07 = 70, Stage08 = 80, Stage09 = 90, Stage10 = 100;

    struct Pieces {
        Engine::CanvasGroup& root;
        Engine::Slider& progressSlider;
        Engine::Text& progressBarText;
        GameButton& supportButton;
    };
    explicit LoadScreenUI(const Pieces& pieces);
    void Construct(Engine::Random& random, const Engine::SpriteAtlas& pictures) {
        random_ = &random;
        pictures_ = &pictures;
    }

    std::function<void()> supportCallback;

    bool IsOpened() const { return Object().ActiveSelf(); }
    void Initialize();
    // At once, without a fade.
    void Open(LoadScreenReason reason);
    Engine::Task<> OpenAsync(LoadScreenReason reason, Engine::CancellationToken token);
    // Hides the view when no reason is left.
    void Close(LoadScreenReason reason);

    void ShowProgressSlider(bool show);
    // With fake progress the bar moves there in `fakeTime` seconds, else it stands there at once.
    void SetProgressPercent(int percent, bool fakeProgress, float fakeTime);
    void ResetProgress();

    void Update() override;

private:
    Engine::Ref<Engine::CanvasGroup> root_;
    Engine::Ref<Engine::Slider> progressSlider_;
    Engine::Ref<Engine::Text> progressBarText_;
    Engine::Ref<GameButton> supportButton_;
    Engine::Random* random_ = nullptr;
    const Engine::SpriteAtlas* pictures_ = nullptr;
    Engine::Subscription supportClick_;
    BroTweenSafe fadeInTween_;

    float fadeDuration_ = 0.5f;
    std::vector<std::string> loadingBarTextKeys_{"loadscreen_loading"};
    std::set<LoadScreenReason> reasons_;
    Timer fakeProgressTimer_;
    bool fakeProgressStarted_ = false;
    int fakeProgressLowPercent_ = 0, fakeProgressHighPercent_ = 0;
};

}  // namespace Infrastructure
