// The small popups of the lava quest: the invitation, the players with the treasure, and how it works.
#pragma once

#include <optional>

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/live_events/lava_quest/CharacterIcon.h"
#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class Counter;
class GameButton;
class Icon;
class Row;
class Sign;
class Tray;
}  // namespace Infrastructure

namespace Features::LavaQuest {

// Invites to a run, or tells how long it is until the next one.
class LavaQuestStartPopup final : public Infrastructure::TimerPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::Counter> timer;
        Engine::Ref<Infrastructure::GameButton> startBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit LavaQuestStartPopup(Pieces pieces);

    // The player wants to run; the popup has closed itself.
    Engine::Event<> OnStartRequested;

    // With time left there is nothing to start.
    void Refresh(std::string description, float timeRest);
    void Update() override { UpdateTimer(); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    Engine::Subscription click_;
};

// Those who set out together with their treasure, or those who share it.
class LavaQuestPlayersPopup final : public Infrastructure::InfoPopupBase {
public:
    static constexpr int FaceCount = 7;

    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        std::vector<Engine::Ref<CharacterIcon>> icons;  // the player's first
        Engine::Ref<Infrastructure::Icon> rewardImage;
        Engine::Ref<Infrastructure::Sign> rewardCountOnBoardTxt;
        Engine::Ref<Engine::Text> rewardCountTxt, descriptionTxt;
        Engine::Ref<Infrastructure::GameButton> continueBtn;
    };
    struct View {
        std::vector<CharacterIcon::Look> faces;
        std::string rewardIcon;
        std::string rewardTotalCount;  // the whole treasure
        std::string description;
        // Of those who have won it.
        std::optional<Economy::RewardItemVisualData> share = {};
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit LavaQuestPlayersPopup(Pieces pieces) : InfoPopupBase(1), pieces_(std::move(pieces)) {}

    // Before it opens.
    void SetUp(View view) { view_ = std::move(view); }
    bool IsDisposeOnClosed() const override { return true; }

private:
    void Tell(Infrastructure::InfoStory& story) override;
    void OnFinishOpen() override;

    Pieces pieces_;
    View view_;
};

class LavaQuestInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        std::vector<Engine::Ref<Infrastructure::Row>> lines;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit LavaQuestInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // Before it opens: about the players, the levels and the treasure.
    void SetUp(std::array<std::string, 3> texts, std::string rewardIcon) {
        texts_ = std::move(texts);
        rewardIcon_ = std::move(rewardIcon);
    }
    bool IsDisposeOnClosed() const override { return true; }

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    std::array<std::string, 3> texts_;
    std::string rewardIcon_;
};

LavaQuestStartPopup& BuildLavaQuestStartPopup(Engine::SceneObject& popup);
LavaQuestPlayersPopup& BuildLavaQuestPlayersPopup(Engine::SceneObject& popup);
LavaQuestInfoPopup& BuildLavaQuestInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::LavaQuest
