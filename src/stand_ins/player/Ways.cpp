#include "stand_ins/player/Ways.h"

#include <queue>

#include "quarrow/gameplay/table/TableFloor.h"

namespace StandIns {

using namespace Engine;

namespace {

constexpr float Extent = 24;  // from the middle of the largest table

}  // namespace

Ways::Ways(const Features::LevelConfiguration::TableFloor& floor)
    : floor_(floor), corner_(-Extent), columns_(static_cast<int>(2 * Extent / Step)) {}

void Ways::Update(float holeRadius, std::vector<Vec2> bombs, float danger) {
    if (holeRadius != holeRadius_) {
        holeRadius_ = holeRadius;
        isFloor_.clear();
        for (int cell = 0; cell < columns_ * columns_; ++cell) {
            Vec2 place = PlaceOf(cell);
            isFloor_.push_back(floor_.Contains(place) &&
                               glm::distance(floor_.KeepInside(place, holeRadius), place) < 0.9f * Step);
        }
    } else if (bombs == bombs_) {
        return;
    }
    bombs_ = std::move(bombs);
    danger_ = danger;
    isFree_ = isFloor_;
    for (size_t cell = 0; cell < isFree_.size(); ++cell) {
        Vec2 place = PlaceOf(static_cast<int>(cell));
        if (std::ranges::any_of(bombs_, [&](Vec2 bomb) { return glm::distance(bomb, place) < danger_; }))
            isFree_[cell] = false;
    }
}

Vec2 Ways::KeepInside(Vec2 place) const {
    return floor_.KeepInside(place, holeRadius_);
}

Vec2 Ways::Reach(Vec2 aim) const {
    aim = KeepInside(aim);
    for (Vec2 bomb : bombs_) {
        Vec2 side = aim - bomb;
        float distance = glm::length(side);
        if (distance < danger_) aim = bomb + (distance > 0.05f ? side / distance : Vec2(0, 1)) * danger_;
    }
    return KeepInside(aim);
}

bool Ways::IsFree(Vec2 place) const {
    Vec2 cell = (place - corner_) / Step + 0.5f;
    int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y);
    return x >= 0 && y >= 0 && x < columns_ && y < columns_ && isFree_[y * columns_ + x];
}

bool Ways::IsFreeBetween(Vec2 from, Vec2 to) const {
    int steps = static_cast<int>(glm::distance(from, to) / (Step / 2)) + 1;
    for (int i = 1; i < steps; ++i) {
        if (!IsFree(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(steps)))) return false;
    }
    return true;
}

int Ways::NearestFree(Vec2 place) const {
    int nearest = 0;
    float best = 1e9f;
    for (int cell = 0; cell < columns_ * columns_; ++cell) {
        if (float distance = glm::distance(PlaceOf(cell), place); isFree_[cell] && distance < best) {
            best = distance;
            nearest = cell;
        }
    }
    return nearest;
}

template <class Visit>
void Ways::ForNeighbours(int cell, Visit visit) const {
    for (int y = -1; y <= 1; ++y) {
        for (int x = -1; x <= 1; ++x) {
            int other = cell + y * columns_ + x;
            if (other != cell && other >= 0 && other < static_cast<int>(isFree_.size()) && isFree_[other])
                visit(other, std::sqrt(static_cast<float>(x * x + y * y)));
        }
    }
}

std::vector<float> Ways::DistancesTo(int goal, int start) const {
    std::vector<float> distances(isFree_.size(), Unreached);
    std::priority_queue<std::pair<float, int>> next;
    next.emplace(distances[goal] = 0, goal);
    while (!next.empty() && next.top().second != start) {
        auto [way, cell] = next.top();
        next.pop();
        if (-way > distances[cell]) continue;
        ForNeighbours(cell, [&](int other, float step) {
            if (distances[cell] + step >= distances[other]) return;
            distances[other] = distances[cell] + step;
            next.emplace(-distances[other], other);
        });
    }
    return distances;
}

Vec2 Ways::Next(Vec2 from, Vec2 to) const {
    if (IsFreeBetween(from, to)) return to;
    int start = NearestFree(from), goal = NearestFree(to);
    if (glm::distance(PlaceOf(start), from) > 1.5f * Step) return PlaceOf(start);

    // Along the way as far as one can go straight.
    std::vector<float> distances = DistancesTo(goal, start);
    Vec2 heading = PlaceOf(start);
    for (int cell = start; cell != goal;) {
        int nearer = cell;
        ForNeighbours(cell, [&](int other, float) {
            if (distances[other] < distances[nearer]) nearer = other;
        });
        if (nearer == cell || (cell != start && !IsFreeBetween(from, PlaceOf(nearer)))) break;
        cell = nearer;
        heading = PlaceOf(cell);
    }
    return heading;
}

}  // namespace StandIns
