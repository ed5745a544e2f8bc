// The lake of lava with its stones, the faces of those who are still in the quest, and the treasure at the
// end. It shows how things stand, and how the last level has moved them: most jump to the next stone, some
// into the lava.
#pragma once

#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/lava_quest/CharacterIcon.h"
#include "quarrow/live_events/lava_quest/LavaLake.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class Counter;
class CustomButton;
class Icon;
class Sign;
class Tray;
}  // namespace Infrastructure
namespace Features::Tutorials {
class TutorialTriggerEvent;
}

namespace Features::LavaQuest {

class LavaQuestEventPopup final : public Infrastructure::TimerPopup {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Engine::Text> descriptionTxt, rewardValueTxt, tapToContinueTxt;
        Engine::Ref<Infrastructure::Counter> levelsState, playersState, timer;
        Engine::Ref<Infrastructure::Icon> rewardImage;
        Engine::Ref<Infrastructure::CustomButton> tapToContinueBtn;
        Engine::Ref<Infrastructure::Sign> lostDescriptionTxt;
        Engine::Ref<Engine::SceneObject> normalStateRoot, lostStateRoot;
        Engine::Ref<Engine::SceneObject> platformRoot, characterIconRoot;
    };
    // What it looks like: LavaQuestEventPopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit LavaQuestEventPopup(Pieces pieces);
    const Pieces& GetPieces() const { return pieces_; }
    void Construct(Tutorials::TutorialTriggerEvent& tutorialTriggerEvent, Engine::Random& random);

    struct View {
        std::string description;
        std::string rewardIcon, rewardText;
        int step = 0, maxStep = 0;
        int playersCount = 0;
        float timeLeft = 0;
        bool isLost = false;                     // the treasure is out of reach
        std::vector<CharacterIcon::Look> faces;  // the player's first
    };
    // Before it opens.
    void Refresh(const View& view);

    // For the tutorial that explains the quest while it is open.
    const Engine::SceneObject& PlayersFace() const { return characterIcons_.front()->Object(); }
    // Where so much of the way is done, up to 1.
    const Engine::SceneObject& PlatformAt(float way) const {
        return *platforms_[static_cast<size_t>(way * static_cast<float>(lake_.lastStep))];
    }

    struct Move {
        int fallCount = 0;  // faces that don't reach the next stone
        bool isPlayerFalling = false;
        int playersCount = 0;  // afterwards
    };
    // Right after it was told to open. A tap anywhere closes it then.
    void PlayMove(const Move& move);

    Engine::Event<> OnInfoRequested;

    void Update() override { UpdateTimer(); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override;
    void OnFinishOpen() override;
    void OnBeginClose() override;

    void ShowPlatforms();
    void AddCounting(Infrastructure::BroSequence& sequence, const Move& move);
    void AddJumps(Infrastructure::BroSequence& sequence, const Move& move);
    void SetTapToContinueActive(bool isActive);

    Pieces pieces_;
    Tutorials::TutorialTriggerEvent* tutorialTriggerEvent_ = nullptr;
    Engine::Random* random_ = nullptr;
    LavaLake lake_;
    int step_ = 0, playersCount_ = 0;
    std::vector<Engine::Ref<Engine::SceneObject>> platforms_;
    std::vector<Engine::Ref<CharacterIcon>> characterIcons_;
    size_t activeIconCount_ = 0;
    Infrastructure::BroTweenSafe moves_;
    std::optional<Infrastructure::SoundLoop> counting_;
    Engine::Subscriptions subscriptions_;
};

LavaQuestEventPopup& BuildLavaQuestEventPopup(Engine::SceneObject& popup);

}  // namespace Features::LavaQuest
