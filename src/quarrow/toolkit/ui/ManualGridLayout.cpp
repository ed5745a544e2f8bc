#include "quarrow/toolkit/ui/ManualGridLayout.h"

#include "engine/ui/Place.h"
#include "engine/ui/Text.h"

namespace Infrastructure {

using namespace Engine;

namespace {

// The smallest and the largest content of a box.
struct ContentBounds {
    Vec2 min, max;

    ContentBounds(const Size& size, const Padding& padding) {
        Vec2 inset(padding.left + padding.right, padding.top + padding.bottom);
        min = glm::max(Vec2(size.minWidth, size.minHeight) - inset, Vec2(0));
        max = glm::max(Vec2(size.maxWidth, size.maxHeight) - inset, min);
    }
};

}  // namespace

void ManualGridLayout::RebuildLayout() {
    RectTransform& root = GetRectTransform();
    std::vector<RectTransform*> items;
    float rowHeight = 0;
    for (SceneObject* child : content_->Children()) {
        if (!child->ActiveSelf()) continue;
        items.push_back(&child->Rectangle());
        rowHeight = std::max(rowHeight, items.back()->Size().y);
    }
    if (items.empty()) {
        root.SetSize({settings_.size.minWidth, settings_.size.minHeight});
        return;
    }

    const Padding& padding = settings_.padding;
    ContentBounds bounds(settings_.size, padding);
    std::vector<Row> rows = BuildRows(items, bounds.max.x);
    auto count = static_cast<float>(rows.size());
    Vec2 content(0, count * rowHeight + settings_.verticalSpacing * (count - 1));
    for (const Row& row : rows) content.x = std::max(content.x, row.width);

    Vec2 size = glm::clamp(content, bounds.min, bounds.max) +
                Vec2(padding.left + padding.right, padding.top + padding.bottom);
    root.SetSize(size);
    PlaceRows(rows, rowHeight, (size.y - content.y) / 2);
}

std::vector<ManualGridLayout::Row> ManualGridLayout::BuildRows(const std::vector<RectTransform*>& items,
                                                               float available) const {
    std::vector<Row> rows(1);
    for (RectTransform* item : items) {
        Row* row = &rows.back();
        float width = item->Size().x;
        float wider = row->items.empty() ? width : row->width + settings_.horizontalSpacing + width;
        bool isFull = row->items.size() >= static_cast<size_t>(settings_.maxItemsPerRow);
        if (isFull || (!row->items.empty() && wider > available)) {
            row = &rows.emplace_back();
            wider = width;
        }
        row->items.push_back(item);
        row->width = wider;
    }
    return rows;
}

void ManualGridLayout::PlaceRows(const std::vector<Row>& rows, float rowHeight, float freeAbove) const {
    float top = -freeAbove;
    for (const Row& row : rows) {
        float left = -row.width / 2;
        for (RectTransform* item : row.items) {
            Vec2 size = item->Size();
            Place(item->Object()).On(Spot::Top, {left + size.x / 2, top - size.y / 2});
            left += size.x + settings_.horizontalSpacing;
        }
        top -= rowHeight + settings_.verticalSpacing;
    }
}

void ResizeTargetToText(RectTransform& target, const Text& text, const Size& size, const Padding& padding) {
    ContentBounds bounds(size, padding);
    constexpr int Tries = 12;
    Vec2 best(0);
    float bestScore = std::numeric_limits<float>::infinity();
    for (int i = 0; i <= Tries; ++i) {
        float width = std::lerp(bounds.min.x, bounds.max.x, static_cast<float>(i) / Tries);
        float height = std::clamp(text.PreferredHeight(width), bounds.min.y, bounds.max.y);
        // Low boxes are better than narrow ones, as long as they are not higher than they are wide.
        float pleasingWidth = 1.8f * height;
        float score = width + 3.5f * height + std::max(0.0f, pleasingWidth - width) * 6;
        if (score >= bestScore) continue;
        bestScore = score;
        best = {width, height};
    }
    target.SetSize(best + Vec2(padding.left + padding.right, padding.top + padding.bottom));
}

}  // namespace Infrastructure
