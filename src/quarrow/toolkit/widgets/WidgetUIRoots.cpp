#include "quarrow/toolkit/widgets/WidgetUIRoots.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Place.h"

namespace Features::MainMenu {

using namespace Engine;

namespace {

SceneObject& AddColumn(SceneObject& parent, const char* name, Vec2 corner, float inwards) {
    SceneObject& column =
        Place(parent.AddChild(name)).Size(150, 1030).Stand(corner, Spot::Top, {inwards, -330});
    column.Add<VerticalLayout>(Arrangement{.spacing = 110, .alignY = AlignY::Top});
    return column;
}

}  // namespace

WidgetUIRoots& BuildWidgetUIRoots(SceneObject& hud) {
    constexpr float FromTheEdge = 106;
    SceneObject& roots = Place(hud.AddChild("Widgets")).Fill();
    SceneObject& left = AddColumn(roots, "Left", Spot::TopLeft, FromTheEdge);
    SceneObject& right = AddColumn(roots, "Right", Spot::TopRight, -FromTheEdge);
    return roots.Add<WidgetUIRoots>(left, right);
}

}  // namespace Features::MainMenu
