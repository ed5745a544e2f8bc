// The two columns of side widgets. What is hidden leaves no gap.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/widgets/WidgetsConfig.h"

namespace Features::MainMenu {

class WidgetUIRoots final : public Engine::Component {
public:
    WidgetUIRoots(Engine::SceneObject& left, Engine::SceneObject& right) : left_(left), right_(right) {}

    Engine::SceneObject& Root(RootSide side) const { return side == RootSide::Left ? left_ : right_; }

private:
    Engine::SceneObject &left_, &right_;
};

WidgetUIRoots& BuildWidgetUIRoots(Engine::SceneObject& hud);

}  // namespace Features::MainMenu
