// The win streak on a card: its flame, and as many steps as it can have. Stands in the popup of a won level,
// where a new step fills, and in those before a level, where a lost streak empties.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {
class Hole;
class Sign;
class StepsCard;
class TooltipService;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolService;
}

namespace Features::WinStreak {

class WinStreakStateController;

class WinStreakUIPanel final : public Engine::Component {
public:
    WinStreakUIPanel(Infrastructure::StepsCard& card, Infrastructure::Sign& multiplier, bool hasCount)
        : card_(card), multiplier_(multiplier), hasCount_(hasCount) {}
    void Construct(const WinStreakStateController* streak, const Infrastructure::Pool::PoolService& pools,
                   Infrastructure::TooltipService& tooltipService);

    // Nothing is shown while there is no win streak in the game.
    void RefreshState();
    // The streak as it was until the last level ended, and soon as it is.
    void RefreshStateAnimated();
    void OpenTooltip();

    void OnDisabled() override { change_.Kill(); }

private:
    void Show(int level);
    void ShowFlame(int level);
    // Where there is room, each step has the picture of its level.
    void ShowLevels(int level);
    void Splash();

    Infrastructure::StepsCard& card_;
    Infrastructure::Sign& multiplier_;
    bool hasCount_;
    const WinStreakStateController* streak_ = nullptr;
    const Infrastructure::Pool::PoolService* pools_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    std::vector<Engine::Ref<Infrastructure::Hole>> levels_;
    Infrastructure::BroTweenSafe change_;
    Engine::Subscription click_;
};

WinStreakUIPanel& AddWinStreakUIPanel(Engine::SceneObject& parent, float width, std::string_view nameKey);

}  // namespace Features::WinStreak
