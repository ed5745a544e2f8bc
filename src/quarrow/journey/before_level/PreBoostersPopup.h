// Between the player and a level: how hard it is and what it pays, and the boosters to begin it with. The
// same popup offers another try at a level that was lost. PreBoosterSelection shows it.
#pragma once

#include <map>

#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/words/BoosterType.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class ConfigProvider;
class GameButton;
class Icon;
class Tray;
}  // namespace Infrastructure

namespace Features::SuperSpeed {
class SuperSpeedWidget;
}
namespace Features::WinStreak {
class WinStreakUIPanel;
}
namespace Features::Tutorials {
class TutorialTriggerEvent;
}

namespace Features::Boosters {

class BoostersManager;
class PreBoosterSlotView;

class PreBoostersPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Engine::Text> levelTxt, selectBoosterTxt;
        Engine::Ref<Infrastructure::Icon> difficultyIcon;  // on the reward's card
        Engine::Ref<Engine::Text> difficultyTxt, rewardTitleTxt, rewardTxt;
        Engine::Ref<WinStreak::WinStreakUIPanel> winStreakPanel;
        Engine::Ref<SuperSpeed::SuperSpeedWidget> superSpeedWidget;
        Engine::Ref<Engine::SceneObject> boostersRoot;
        Engine::Ref<Infrastructure::GameButton> startLevelButton;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PreBoostersPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider, BoostersManager& boostersManager,
                   const Tutorials::TutorialTriggerEvent& tutorialTriggerEvent);

    Engine::Event<> OnStartClick;
    Engine::Event<> OnCloseClick;
    Engine::Event<BoosterType> OnSlotClick;

    void ShowLevel(int level, Level::LevelDifficulty difficulty, bool isLost);
    // Null for a booster that is not chosen before a level.
    PreBoosterSlotView* FindSlot(BoosterType type) const;
    const Pieces& GetPieces() const { return pieces_; }

private:
    void OnInitialize() override;
    void OnFinishOpen() override;
    void SubscribeButtons() override;
    void UnsubscribeButtons() override { clicks_.Clear(); }

    Pieces pieces_;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
    BoostersManager* boostersManager_ = nullptr;
    const Tutorials::TutorialTriggerEvent* tutorialTriggerEvent_ = nullptr;
    std::map<BoosterType, PreBoosterSlotView*> boosterViews_;
    Engine::Subscriptions clicks_;
};

PreBoostersPopup& BuildPreBoostersPopup(Engine::SceneObject& popup);

}  // namespace Features::Boosters
