// The missions' button in the menu: the time left, and what waits behind it.
#pragma once

#include "quarrow/toolkit/widgets/Widget.h"

namespace Infrastructure {
class Sign;
}

namespace Features::Missions {

class MissionWidget final : public MainMenu::Widget {
public:
    MissionWidget(const Pieces& pieces, Infrastructure::Sign& counterNotifier)
        : Widget(pieces), counterNotifier_(counterNotifier) {}

    void SetLocked(bool isLocked);
    // A dot tells that a mission is done, a number how many chests can be opened.
    void SetNews(int readyChests, bool isMissionDone);

private:
    Infrastructure::Sign& counterNotifier_;
};

MissionWidget& BuildMissionWidget(Engine::SceneObject& widget);

}  // namespace Features::Missions
