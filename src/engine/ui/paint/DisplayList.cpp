#include "engine/ui/paint/DisplayList.h"

namespace Engine {
namespace {

constexpr size_t BatchesLookedBack = 12;

bool Overlap(const auto& a, const auto& b) {
    for (size_t i = 0; i < a.size(); ++i) {
        if (a[i] & b[i]) return true;
    }
    return false;
}

bool IsEmpty(const auto& cells) {
    return std::ranges::all_of(cells, [](uint64_t word) { return word == 0; });
}

bool Contains(const auto& outer, const auto& inner) {
    for (size_t i = 0; i < outer.size(); ++i) {
        if (inner[i] & ~outer[i]) return false;
    }
    return true;
}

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
    Cells cells{};
    if (placement.roams) {
        cells.fill(~uint64_t{0});
        return cells;
    }
    Rect rect = placement.place.BoundsOf(bounds);
    Vec2 min = glm::max(glm::max(rect.min, placement.clip.min), Vec2(0));
    Vec2 max = glm::min(glm::min(rect.Max(), placement.clip.max), screen_);
    if (min.x >= max.x || min.y >= max.y) return cells;
    Vec2 grid = Vec2(Columns, Rows) / screen_;
    int left = std::min(static_cast<int>(min.x * grid.x), Columns - 1);
    int right = std::min(static_cast<int>(max.x * grid.x), Columns - 1);
    int first = std::min(static_cast<int>(min.y * grid.y), Rows - 1);
    int last = std::min(static_cast<int>(max.y * grid.y), Rows - 1);
    uint64_t row = (uint64_t{2} << right) - (uint64_t{1} << left);
    for (int y = first; y <= last; ++y) cells[static_cast<size_t>(y) / 4] |= row << (y % 4 * Columns);
    return cells;
}

uint32_t DisplayList::BatchFor(const PaintRun& run, const Cells& cells) {
    for (size_t i = batchCount_; i > 0 && i + BatchesLookedBack > batchCount_; --i) {
        Batch& batch = batches_[i - 1];
        if (batch.kind.SameKind(run)) return static_cast<uint32_t>(i - 1);
        if (Overlap(batch.cells, cells)) break;
    }
    if (batchCount_ == batches_.size()) batches_.emplace_back();
    Batch& batch = batches_[batchCount_];
    batch.kind = run;
    batch.quads.clear();
    batch.cells = {};
    batch.changedFirst = batch.changedEnd = 0;
    return static_cast<uint32_t>(batchCount_++);
}

void DisplayList::Write(const PaintQuad* from, uint32_t count, const PaintRun& run, const Placement& placement,
                        PaintQuad* to) {
    // Holes are cut whole and the veil's colour is laid on whole: only its strength fades.
    bool fades = run.blend == PaintBlend::Over || run.blend == PaintBlend::VeilFill;
    for (uint32_t i = 0; i < count; ++i) {
        to[i] = from[i];
        to[i].place = placement.place.Of(from[i].place);
        to[i].opacity = fades ? from[i].opacity * placement.opacity : 1;
        to[i].clip = from[i].clip.IsNone() ? placement.clip : from[i].clip.In(placement.place).And(placement.clip);
    }
}

uint32_t DisplayList::Add(const Recording& recording, const Placement& placement) {
    Entry entry{static_cast<uint32_t>(places_.size()), 0};
    for (const PaintRun& run : recording.runs) {
        ++entry.placeCount;
        Cells cells = CellsOf(run.bounds, placement);
        if (IsEmpty(cells)) {  // scrolled away
            places_.push_back({});
            continue;
        }
        uint32_t index = BatchFor(run, cells);
        Batch& batch = batches_[index];
        Place place{index, static_cast<uint32_t>(batch.quads.size()), RoomFor(run), cells};
        batch.quads.resize(place.first + place.room);
        Write(&recording.quads[run.first], run.count, run, placement, &batch.quads[place.first]);
        for (size_t i = 0; i < cells.size(); ++i) batch.cells[i] |= cells[i];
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
        if (IsEmpty(cells)) continue;
        if (run.count > places[i].room || !Contains(places[i].cells, cells) ||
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
