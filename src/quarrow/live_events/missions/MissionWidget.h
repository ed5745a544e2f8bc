// The missions' button in the menu: the time left, and what waits behind it.
#pragma once

#include "quarrow/toolkit/widgets/Widget.h"

namespace Features::Missions {

class MissionWidget final : public MainMenu::Widget {
public:
    using Widget::Widget;

    void SetLocked(bool isLocked);
    // Chests that can be opened are counted; else it tells that a mission is done.
    void SetNews(int readyChests, bool isMissionDone);
};

MissionWidget& BuildMissionWidget(Engine::SceneObject& widget);

}  // namespace Features::Missions
