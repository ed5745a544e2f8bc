// What opens with a level is shown to the player once: the win streak in the popup before the level, the
// reward track and the missions in the menu, the lava quest when its lake is first seen.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Infrastructure {
class AnalyticSender;
}
namespace Features::LavaQuest {
class LavaQuestStateController;
}
namespace Features::MainMenu {
class WidgetManager;
}
namespace Features::Missions {
class MissionManager;
}
namespace Features::RewardTrack {
class RewardTrackStateController;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Tutorials {

class WinStreakUnlockTutorial final : public TutorialBase {
public:
    WinStreakUnlockTutorial(const TutorialGame& game, const WinStreak::WinStreakStateController& winStreak)
        : TutorialBase(game), winStreak_(winStreak) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const WinStreak::WinStreakStateController& winStreak_;
};

class RewardTrackUnlockTutorial final : public TutorialBase {
public:
    RewardTrackUnlockTutorial(const TutorialGame& game,
                              const RewardTrack::RewardTrackStateController& rewardTrack)
        : TutorialBase(game), rewardTrack_(rewardTrack) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const RewardTrack::RewardTrackStateController& rewardTrack_;
};

// From the widget to the board, its missions and its chests.
class MissionsTutorial final : public TutorialBase {
public:
    MissionsTutorial(const TutorialGame& game, const Missions::MissionManager& missions,
                     const MainMenu::WidgetManager& widgets, Infrastructure::AnalyticSender& analytics)
        : TutorialBase(game), missions_(missions), widgets_(widgets), analytics_(analytics) {}
    bool CanBeStarted() const override;
    bool IsMissable() const override { return true; }

private:
    Engine::Task<> PlayAsync() override;
    Engine::Task<> ShowWidgetAsync();
    // The text names what missions pay in this event.
    std::string GetTooltipTextWithCurrency(std::string_view key) const;
    void TrackStep(std::string_view step);

    const Missions::MissionManager& missions_;
    const MainMenu::WidgetManager& widgets_;
    Infrastructure::AnalyticSender& analytics_;
};

class LavaQuestStartTutorial final : public TutorialBase {
public:
    LavaQuestStartTutorial(const TutorialGame& game, const LavaQuest::LavaQuestStateController& lavaQuest)
        : TutorialBase(game), lavaQuest_(lavaQuest) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const LavaQuest::LavaQuestStateController& lavaQuest_;
};

}  // namespace Features::Tutorials
