#include "quarrow/toolkit/scenes/LoadScreenUI.h"

#include <cmath>

#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/toolkit/scenes/TextKeys.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Infrastructure {

LoadScreenUI::LoadScreenUI(const Pieces& pieces)
    : root_(pieces.root),
      progressSlider_(pieces.progressSlider),
      progressBarText_(pieces.progressBarText),
      supportButton_(pieces.supportButton) {}

void LoadScreenUI::Initialize() {
    supportClick_ = supportButton_->OnClick.Subscribe([this] {
        if (supportCallback) supportCallback();
    });
    supportButton_->SetText(TextOf(LocKeys::Support::SupportButton));
    supportButton_->Object().SetActive(true);
    progressSlider_->SetRange(0, 100);
    progressSlider_->SetValue(0);
}

void LoadScreenUI::Open(LoadScreenReason reason) {
    reasons_.insert(reason);
    Object().SetActive(true);
}

Engine::Task<> LoadScreenUI::OpenAsync(LoadScreenReason reason, Engine::CancellationToken token) {
    ResetProgress();
    root_->SetAlpha(0);
    Open(reason);
    fadeInTween_.Kill();
    // The game's time stands still by now, and the scene below is about to change.
    BroTweenBase& fade = BroTween::FadeCanvasGroup(*root_, 0.0f, 1.0f, fadeDuration_)
                             .SetUpdate(true)
                             .SetLiveBetweenScenes(true);
    fadeInTween_ = fade.Play();
    co_await fadeInTween_.ToAwaitable(BroTweenCancelBehaviour::Kill, token);
}

void LoadScreenUI::Close(LoadScreenReason reason) {
    reasons_.erase(reason);
    if (reasons_.empty()) Object().SetActive(false);
}

void LoadScreenUI::ShowProgressSlider(bool show) {
    progressSlider_->Object().SetActive(show);
}
void LoadScreenUI::ResetProgress() {
    progressSlider_->SetValue(0);
}

void LoadScreenUI::SetProgressPercent(int percent, bool fakeProgress, float fakeTime) {
    if (!loadingBarTextKeys_.empty()) {
        auto key = static_cast<size_t>(random_->Range(0, static_cast<int>(loadingBarTextKeys_.size())));
        progressBarText_->SetText(TextOf(loadingBarTextKeys_[key]));
    }
    fakeProgressStarted_ = fakeProgress;
    if (!fakeProgress) {
        progressSlider_->SetValue(std::min(progressSlider_->MaxValue(), static_cast<float>(percent)));
        return;
    }
    fakeProgressTimer_ = Timer(fakeTime);
    fakeProgressLowPercent_ = static_cast<int>(std::nearbyint(progressSlider_->Value()));
    fakeProgressHighPercent_ = percent;
}

void LoadScreenUI::Update() {
    // The first moments have enough to do with the screen itself. At the start nothing fades.
    if (root_->Alpha() > 0.1f && root_->Alpha() < 1) root_->Ui().ReadAhead(pictures_->Pages());
    if (!fakeProgressStarted_) return;
    if (fakeProgressTimer_.IsOffAfterUpdate(GetWorld().Clock().UnscaledDelta())) {
        fakeProgressStarted_ = false;
        return;
    }
    float value = static_cast<float>(fakeProgressHighPercent_) -
                  static_cast<float>(fakeProgressHighPercent_ - fakeProgressLowPercent_) *
                      fakeProgressTimer_.TimeRestPart();
    progressSlider_->SetValue(std::min(progressSlider_->MaxValue(), value));
}

}  // namespace Infrastructure
