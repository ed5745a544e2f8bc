// The reward of a won level: its coins, the time that was left, the way on, and more coins for an
// advertisement.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Random;
class TypewriterText;
}  // namespace Engine
namespace Infrastructure {
class AnalyticSender;
class GameButton;
class RewardAdsButton;
class Tray;
}  // namespace Infrastructure

namespace Features::WinStreak {
class WinStreakUIPanel;
}

namespace Features::Level {

class LevelCompletePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Engine::TypewriterText> header;
        Engine::Ref<Engine::Text> coinsText, timeTxt;
        Engine::Ref<Infrastructure::GameButton> agreeBtn;
        Engine::Ref<Infrastructure::RewardAdsButton> rewardAdsBtn;
        Engine::Ref<Engine::SceneObject> prize, heap;
        Engine::Ref<WinStreak::WinStreakUIPanel> winStreakPanel;
    };
    // What it looks like: LevelCompletePopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);

    explicit LevelCompletePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(Infrastructure::AnalyticSender& analytics, Engine::Random& random) {
        analytics_ = &analytics;
        random_ = &random;
    }

    struct Reward {
        int coins = 0;
        int coinsWithAd = 0;
        std::string time;
        std::vector<std::string> pictures;  // in the hole on top
        std::function<void()> nextCallback;
        std::function<void()> rewardCallback;  // for an advertisement
    };
    void SetUp(Reward reward);

    // A player who comes back finds it complete.
    void OnPause(bool paused) override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnBeginOpen() override;
    // Header, things and buttons come one after another.
    void PlayEntrance();
    void ShowCoins(int coins);

    Pieces pieces_;
    Infrastructure::AnalyticSender* analytics_ = nullptr;
    Engine::Random* random_ = nullptr;
    std::function<void()> nextCallback_;
    int coins_ = 0;
    Infrastructure::BroTweenSafe entrance_;
    Engine::Subscriptions subscriptions_;
};

LevelCompletePopup& BuildLevelCompletePopup(Engine::SceneObject& popup);
// Things in a heap, the first ones in front.
void ShowHeap(Engine::SceneObject& heap, const std::vector<std::string>& pictures);

}  // namespace Features::Level
