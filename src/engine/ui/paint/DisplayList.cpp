#include "engine/ui/paint/DisplayList.h"

namespace Engine {
namespace {

constexpr size_t BatchesLookedBack = 12;

// Numbers in a text come and go, so letters get a little more room than they need at first.
uint32_t RoomFor(const PaintRun& run) {
    return run.shader == PaintShader::Glyph ? (run.count + 7) / 8 * 8 : run.count;
}

}  // namespace

void DisplayList::Begin(Vec2 screen) {
    screen_ = screen;
    batchCount_ = 0;
    places_.clear();
    entries_.clear();
    ++build_;
}

DisplayList::Cells DisplayList::CellsOf(const Rect& bounds, const Placement& placement) const {
    if (placement.roams) return {0, 0, Columns - 1, Rows - 1};
    Rect rect = placement.place.BoundsOf(bounds);
    Vec2 min = glm::max(glm::max(rect.min, placement.clip.min), Vec2(0));
    Vec2 max = glm::min(glm::min(rect.Max(), placement.clip.max), screen_);
    if (!(min.x < max.x && min.y < max.y)) return {};
    Vec2 scale = Vec2(Columns, Rows) / screen_;
    auto cell = [](float at, int count) {
        return static_cast<uint8_t>(std::min(static_cast<int>(at), count - 1));
    };
    return {cell(min.x * scale.x, Columns), cell(min.y * scale.y, Rows), cell(max.x * scale.x, Columns),
            cell(max.y * scale.y, Rows)};
}

uint32_t DisplayList::BatchFor(const PaintRun& run, const Cells& cells) {
    uint64_t row = cells.Row();
    auto overlaps = [&](const Batch& batch) {
        for (int y = cells.top; y <= cells.bottom; ++y) {
            if (batch.cells[static_cast<size_t>(y)] & row) return true;
        }
        return false;
    };
    for (size_t i = batchCount_; i > 0 && i + BatchesLookedBack > batchCount_; --i) {
        const Batch& batch = batches_[i - 1];
        if (batch.kind.SameKind(run)) return static_cast<uint32_t>(i - 1);
        if (overlaps(batch)) break;
    }
    if (batchCount_ == batches_.size()) batches_.emplace_back();
    Batch& batch = batches_[batchCount_];
    batch.kind = run;
    batch.quads.clear();
    batch.cells = {};
    batch.changedFirst = batch.changedEnd = 0;
    return static_cast<uint32_t>(batchCount_++);
}

void DisplayList::Write(const PaintQuad* from, uint32_t count, const PaintRun& run,
                        const Placement& placement, PaintQuad* to) {
    // Holes are cut whole and the veil's colour is laid on whole: only its strength fades.
    bool fades = run.blend == PaintBlend::Over || run.blend == PaintBlend::VeilFill;
    for (uint32_t i = 0; i < count; ++i) {
        to[i] = from[i];
        to[i].place = placement.place.Of(from[i].place);
        to[i].opacity = fades ? from[i].opacity * placement.opacity : 1;
        to[i].clip =
            from[i].clip.IsNone() ? placement.clip : from[i].clip.In(placement.place).And(placement.clip);
    }
}

uint32_t DisplayList::Add(const Recording& recording, const Placement& placement) {
    Entry entry{static_cast<uint32_t>(places_.size()), 0};
    for (const PaintRun& run : recording.runs) {
        ++entry.placeCount;
        Cells cells = CellsOf(run.bounds, placement);
        if (cells.IsEmpty()) {  // scrolled away
            places_.push_back({});
            continue;
        }
        uint32_t index = BatchFor(run, cells);
        Batch& batch = batches_[index];
        Place place{index, static_cast<uint32_t>(batch.quads.size()), RoomFor(run), cells};
        batch.quads.resize(place.first + place.room);
        Write(&recording.quads[run.first], run.count, run, placement, &batch.quads[place.first]);
        for (int y = cells.top; y <= cells.bottom; ++y) batch.cells[static_cast<size_t>(y)] |= cells.Row();
        places_.push_back(place);
    }
    entries_.push_back(entry);
    return static_cast<uint32_t>(entries_.size() - 1);
}

bool DisplayList::Update(uint32_t index, const Recording& recording, const Placement& placement) {
    const Entry& entry = entries_[index];
    std::span places(places_.data() + entry.firstPlace, entry.placeCount);
    if (recording.runs.size() > places.size()) return false;
    for (size_t i = 0; i < recording.runs.size(); ++i) {
        const PaintRun& run = recording.runs[i];
        Cells cells = CellsOf(run.bounds, placement);
        if (cells.IsEmpty()) continue;
        if (run.count > places[i].room || !places[i].cells.Contains(cells) ||
            !batches_[places[i].batch].kind.SameKind(run)) {
            return false;
        }
    }
    for (size_t i = 0; i < places.size(); ++i) {
        if (places[i].room == 0) continue;
        Batch& batch = batches_[places[i].batch];
        PaintQuad* quads = &batch.quads[places[i].first];
        uint32_t count = 0;
        if (i < recording.runs.size()) {
            const PaintRun& run = recording.runs[i];
            count = std::min(run.count, places[i].room);
            Write(&recording.quads[run.first], count, run, placement, quads);
        }
        std::fill(quads + count, quads + places[i].room, PaintQuad{});
        if (batch.changedFirst == batch.changedEnd) batch.changedFirst = batch.changedEnd = places[i].first;
        batch.changedFirst = std::min(batch.changedFirst, places[i].first);
        batch.changedEnd = std::max(batch.changedEnd, places[i].first + places[i].room);
    }
    hasChanges_ = true;
    return true;
}

}  // namespace Engine
