// Everything that a frame of the interface shows, as the graphics card reads it. A frame costs what has
// changed:
//
//     list.Begin(screen);                               // when elements came, went or changed places
//     for (Element& e : inDrawOrder) e.entry = list.Add(e.recording, e.placement);
//     ...
//     if (!list.Update(e.entry, e.recording, e.placement)) BuildAnew();   // when one element has changed
//     device.Draw(list);                                // when nothing has: the same few calls as before
//
// What is added later lies on top. Elements that don't overlap may be drawn in another order, so that many of
// one kind go in one batch.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/ui/paint/Recording.h"

namespace Engine {

struct Placement {
    // From the recording's coordinates to the screen: pixels from the lower left corner, y up.
    Affine place;
    float opacity = 1;
    Clip clip = {};  // on the screen
    // For what moves all the time: costs a batch of its own, and Update always finds room for the move.
    bool roams = false;

    // A recording on a screen of its own, with the upper left corner at (0, 0).
    static Placement OnScreen(Vec2 screen, float scale = 1) {
        return {{{scale, 0}, {0, -scale}, {0, screen.y}}};
    }
};

class DisplayList {
public:
    void Begin(Vec2 screen);
    uint32_t Add(const Recording& recording, const Placement& placement);
    // Shows an element differently. False when it needs more room, or has moved where it could come to lie
    // under the wrong neighbour; nothing has changed then, and the list is to be built anew.
    bool Update(uint32_t entry, const Recording& recording, const Placement& placement);

    // The next drawing has time to bring one of these images onto the graphics card, if one isn't there yet:
    // later it would hold up the frame that shows it first. The list of images must still be there then.
    void ReadAhead(const std::vector<std::shared_ptr<const PaintImage>>& images) { ahead_ = &images; }

    Vec2 Screen() const { return screen_; }
    size_t BatchCount() const { return batchCount_; }

private:
    friend class PaintDevice;

    // What something touches of a coarse grid over the screen, the last row and column included.
    static constexpr int Columns = 64;
    static constexpr int Rows = 128;
    struct Cells {
        uint8_t left = 1, top = 1, right = 0, bottom = 0;  // none

        bool IsEmpty() const { return left > right; }
        uint64_t Row() const { return (~uint64_t{0} >> (Columns - 1 - right)) & (~uint64_t{0} << left); }
        bool Contains(const Cells& other) const {
            return other.left >= left && other.top >= top && other.right <= right && other.bottom <= bottom;
        }
    };

    struct Batch {
        PaintRun kind;
        std::vector<PaintQuad> quads;
        std::array<uint64_t, Rows> cells{};
        // Quads that have changed since the device last read them.
        uint32_t changedFirst = 0;
        uint32_t changedEnd = 0;
    };
    // The part of an entry that lies in one batch.
    struct Place {
        uint32_t batch;
        uint32_t first;
        uint32_t room;
        Cells cells;
    };
    struct Entry {
        uint32_t firstPlace;
        uint32_t placeCount;
    };

    Cells CellsOf(const Rect& bounds, const Placement& placement) const;
    uint32_t BatchFor(const PaintRun& run, const Cells& cells);
    static void Write(const PaintQuad* from, uint32_t count, const PaintRun& run, const Placement& placement,
                      PaintQuad* to);

    Vec2 screen_{1, 1};
    std::vector<Batch> batches_;  // the first batchCount_ are in use; the others keep their memory
    size_t batchCount_ = 0;
    std::vector<Place> places_;
    std::vector<Entry> entries_;
    const std::vector<std::shared_ptr<const PaintImage>>* ahead_ = nullptr;
    uint32_t build_ = 0;  // rises with every Begin
    bool hasChanges_ = false;
    std::shared_ptr<const int> identity_ = std::make_shared<const int>(0);
};

}  // namespace Engine
