// Leads from the widget to the board of missions, and explains the missions and their chests.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Infrastructure {
class AnalyticSender;
}
namespace Features::MainMenu {
class WidgetManager;
}
namespace Features::Missions {
class MissionManager;
}

namespace Features::Tutorials {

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

}  // namespace Features::Tutorials
