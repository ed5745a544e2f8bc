// Boxes that take the size of what they hold, within limits: a grid of things in centred rows, or a text.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/UiPart.h"

namespace Engine {
class Text;
}

namespace Infrastructure {

using Padding = Engine::Edges;

struct Size {
    float minWidth = 300, minHeight = 200, maxWidth = 500, maxHeight = 400;
};

// Lays out the active children of `content`, which fills the component's own rectangle, and gives that one
// its size. Nothing happens before RebuildLayout.
class ManualGridLayout final : public Engine::Component {
public:
    struct Settings {
        int maxItemsPerRow = 3;
        float horizontalSpacing = 20, verticalSpacing = 20;
        Padding padding;
        Size size;
    };
    ManualGridLayout(Engine::SceneObject& content, const Settings& settings)
        : content_(content), settings_(settings) {}

    void OverridePadding(const Padding& padding) { settings_.padding = padding; }
    void OverrideSize(const Size& size) { settings_.size = size; }
    void RebuildLayout();

private:
    struct Row {
        std::vector<Engine::RectTransform*> items;
        float width = 0;
    };
    std::vector<Row> BuildRows(const std::vector<Engine::RectTransform*>& items, float available) const;
    void PlaceRows(const std::vector<Row>& rows, float rowHeight, float freeAbove) const;

    Engine::Ref<Engine::SceneObject> content_;
    Settings settings_;
};

// Finds a pleasing box for a text: narrow where it is short, wide where it is long.
void ResizeTargetToText(Engine::RectTransform& target, const Engine::Text& text, const Size& size,
                        const Padding& padding);

}  // namespace Infrastructure
