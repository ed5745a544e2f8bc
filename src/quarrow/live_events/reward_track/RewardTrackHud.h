// The reward track over the menu's table: the treat, how many of it the next reward takes, that reward, and
// the time left. RewardTrackUiController fills it and plays what was won.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CanvasGroup;
class Text;
}  // namespace Engine
namespace Infrastructure {
class Bar;
class CustomButton;
class Icon;
class Sign;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolService;
}
namespace Features::Economy {
class PurchaseRewardItemView;
struct RewardItemVisualData;
}  // namespace Features::Economy

namespace Features::RewardTrack {

class RewardTrackHudProgress final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::CustomButton& rewardStatePopupBtn;
        Infrastructure::Icon& targetIcon;
        Infrastructure::Icon& lockIcon;
        Infrastructure::Bar& progressBar;
        Economy::PurchaseRewardItemView& rewardItemView;
        Infrastructure::Sign& timeLeft;
        Engine::CanvasGroup& veil;
        // What was just collected, on its way to the bar.
        Engine::SceneObject& gain;
        Infrastructure::Icon& gainIcon;
        Engine::Text& gainTxt;
    };
    explicit RewardTrackHudProgress(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const Infrastructure::Pool::PoolService& pools) { pools_ = &pools; }

    Infrastructure::CustomButton& Button() const { return pieces_.rewardStatePopupBtn; }
    // While a gain is shown the bar takes no tap, and the table behind it is dark until the gain flies.
    // Afterwards everything stands where it was, however far the gain has come.
    void SetShowingGain(bool isShowing);
    void SetTarget(const std::string& targetIcon, const Economy::RewardItemVisualData& reward);
    // The words stand in place of the figures.
    void SetLocked(std::string words);
    void RefreshProgress(int current, int max);
    void SetTimeLeft(std::string time);
    Engine::Vec2 RewardPosition() const;

    // "+8" comes up over the table, grows to the whole sum where that is more, and flies to the bar.
    Engine::Task<> FlyGainAsync(int count, int wholeCount, Engine::CancellationToken token);
    Engine::Task<> SliderAnimatedMoveAsync(int from, int to, int max, Engine::CancellationToken token);
    // While the reward is smallest, `change` puts the next one in its place.
    Engine::Task<> PlayFxOnRewardIconAsync(std::function<void()> change, Engine::CancellationToken token);

private:
    void Sparkle(const Engine::Component& at) const;
    void SetDark(bool isDark);

    Pieces pieces_;
    Infrastructure::BroTweenSafe darkening_;
    const Infrastructure::Pool::PoolService* pools_ = nullptr;
};

RewardTrackHudProgress& BuildRewardTrackHud(Engine::SceneObject& hud);

}  // namespace Features::RewardTrack
