/*
 * Finds ways over level rectangles, working in x and z and taking heights from the points it is
 * given. FindPath locates the start's area, floods outwards to learn what can be reached, picks a
 * chain of areas, puts a point in each passage and then drops the points that a straight line can
 * skip. Which areas connect is not stored but worked out from the rectangles on each query, so
 * areas can be added between queries. AreaAt answers -1 off the mesh, which must be checked before
 * it is used as an index.
 */
#include "engine/navigation/NavMesh.h"

#include <algorithm>
#include <limits>
#include <queue>

namespace Engine {
namespace {

// The slack for rounding, in units of the mesh. Connecting, locating and ray casting share it, so
// a hairline gap that counts as joined can also be crossed.
constexpr float Touch = 1e-3f;

Vec2 FromAbove(Vec3 point) {
    return {point.x, point.z};
}
Vec2 Into(const Rect& area, Vec2 point) {
    return glm::clamp(point, area.min, area.Max());
}

// What two areas share, if that is enough to pass.
bool Shared(const Rect& a, const Rect& b, Rect& common) {
    Vec2 min = glm::max(a.min, b.min), max = glm::min(a.Max(), b.Max());
    Vec2 size = max - min;
    // Squares from 0 to 4 and from 4 to 8 in x share a size of (0, 4) and connect; touching at a
    // corner gives (0, 0) and does not.
    if (size.x < -Touch || size.y < -Touch || std::max(size.x, size.y) <= Touch) return false;
    // A tiny gap makes a size negative, so it is raised to zero to keep the rectangle valid.
    common = {min, glm::max(size, Vec2(0))};
    return true;
}

}  // namespace

float NavPath::Length() const {
    float length = 0;
    for (size_t i = 1; i < corners.size(); ++i) length += glm::distance(corners[i - 1], corners[i]);
    return length;
}

int NavMesh::AreaAt(Vec3 point) const {
    for (size_t i = 0; i < areas_.size(); ++i) {
        // Clamping leaves a point inside unchanged, so its distance is zero. Where areas overlap,
        // the first one added wins.
        if (glm::distance(Into(areas_[i], FromAbove(point)), FromAbove(point)) <= Touch)
            return static_cast<int>(i);
    }
    return -1;
}

Vec3 NavMesh::Nearest(Vec3 point) const {
    // Starting from the point itself is what makes an empty mesh return it unchanged.
    Vec2 from = FromAbove(point), nearest = from;
    float distance = std::numeric_limits<float>::max();
    for (const Rect& area : areas_) {
        Vec2 candidate = Into(area, from);
        if (glm::distance(candidate, from) >= distance) continue;
        distance = glm::distance(candidate, from);
        nearest = candidate;
    }
    return {nearest.x, point.y, nearest.y};
}

std::vector<bool> NavMesh::Reachable(int from) const {
    std::vector<bool> reached(areas_.size());
    std::vector<int> open{from};
    // Marked when put on the list, not when taken off, so no area is listed twice.
    reached[static_cast<size_t>(from)] = true;
    Rect common;
    while (!open.empty()) {
        const Rect& here = areas_[static_cast<size_t>(open.back())];
        open.pop_back();
        for (size_t i = 0; i < areas_.size(); ++i) {
            if (reached[i] || !Shared(here, areas_[i], common)) continue;
            reached[i] = true;
            open.push_back(static_cast<int>(i));
        }
    }
    return reached;
}

std::vector<int> NavMesh::Connect(int from, int to) const {
    // By the way between the middles of the areas, which is near enough to choose by.
    std::vector<float> costs(areas_.size(), std::numeric_limits<float>::max());
    std::vector<int> before(areas_.size(), -1);
    using Step = std::pair<float, int>;
    std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
    // A cost of zero can never be undercut, so the start keeps -1 in before, and that ends the
    // walk back below.
    costs[static_cast<size_t>(from)] = 0;
    open.push({0, from});
    Rect common;
    // The cheapest entry comes out first, so once the target is on top its cost is final.
    while (!open.empty() && open.top().second != to) {
        auto [cost, index] = open.top();
        open.pop();
        const Rect& here = areas_[static_cast<size_t>(index)];
        // An area is pushed again whenever a cheaper way to it is found; the older, dearer entries
        // are passed over here.
        if (cost > costs[static_cast<size_t>(index)]) continue;
        for (size_t i = 0; i < areas_.size(); ++i) {
            if (!Shared(here, areas_[i], common)) continue;
            float next = cost + glm::distance(here.Center(), common.Center()) +
                         glm::distance(common.Center(), areas_[i].Center());
            if (next >= costs[i]) continue;
            costs[i] = next;
            before[i] = index;
            open.push({next, static_cast<int>(i)});
        }
    }
    std::vector<int> way;
    for (int i = to; i >= 0; i = before[static_cast<size_t>(i)]) way.push_back(i);
    std::ranges::reverse(way);
    return way;
}

NavPath NavMesh::FindPath(Vec3 from, Vec3 to) const {
    int start = AreaAt(from);
    // An empty path has the status Invalid, which sets a start off the mesh apart from a target
    // that is merely out of reach.
    if (start < 0) return {};
    NavPathStatus status = NavPathStatus::Complete;
    std::vector<bool> reachable = Reachable(start);
    int end = AreaAt(to);
    if (end < 0 || !reachable[static_cast<size_t>(end)]) {
        status = NavPathStatus::Partial;
        // A mesh of only the reachable areas lets Nearest move the target to ground that can be
        // walked to. It is never empty, since the start's own area belongs to it.
        NavMesh island;
        for (size_t i = 0; i < areas_.size(); ++i) {
            if (reachable[i]) island.Add(areas_[i]);
        }
        to = island.Nearest(to);
        end = AreaAt(to);
    }

    // Through the nearest point of every passage, then straight wherever nothing is in the way.
    std::vector<int> way = Connect(start, end);
    std::vector<Vec3> points{from};
    for (size_t i = 1; i < way.size(); ++i) {
        Rect passage;
        Shared(areas_[static_cast<size_t>(way[i - 1])], areas_[static_cast<size_t>(way[i])], passage);
        Vec2 last = FromAbove(points.back());
        // Aims halfway to the target and clamps that to the passage: from (1, 1) to (9, 3) the
        // middle is (5, 2), and a passage at x = 4 makes it (4, 2).
        Vec2 ahead = Into(passage, last + (FromAbove(to) - last) * 0.5f);
        points.push_back({ahead.x, from.y, ahead.y});
    }
    points.push_back(to);
    NavPath path{status, {from}};
    // Tries the farthest point first and comes nearer until the line stays on the mesh. The very
    // next point is taken without a test, so the loop always advances.
    for (size_t i = 0; i + 1 < points.size();) {
        size_t next = points.size() - 1;
        while (next > i + 1 && Raycast(points[i], points[next])) --next;
        path.corners.push_back(points[next]);
        i = next;
    }
    return path;
}

bool NavMesh::Raycast(Vec3 from, Vec3 to) const {
    Vec2 start = FromAbove(from), way = FromAbove(to) - start;
    // The shares of the way that lie over each area; together they must cover it without a gap.
    std::vector<Vec2> covered;
    for (const Rect& area : areas_) {
        // Clips the line against the area on each axis, as shares of its length from 0 to 1.
        float enter = 0, leave = 1;
        for (int axis = 0; axis < 2; ++axis) {
            float low = area.min[axis] - Touch - start[axis], high = area.Max()[axis] + Touch - start[axis];
            // A line that does not move along this axis cannot be divided by; it is either within
            // the area's band all the way or never, and -1 rules the area out.
            if (std::abs(way[axis]) < 1e-6f) {
                if (low > 0 || high < 0) leave = -1;
                continue;
            }
            float a = low / way[axis], b = high / way[axis];
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        if (enter <= leave) covered.push_back({enter, leave});
    }
    // Sorted by entry, the parts can be joined in one pass. From x = 1 to 9 over areas 0 to 4 and
    // 4 to 10, they are about 0 to 0.375 and 0.375 to 1, so nothing is left open.
    std::ranges::sort(covered, {}, &Vec2::x);
    float reached = 0;
    for (const Vec2& part : covered) {
        if (part.x <= reached) reached = std::max(reached, part.y);
    }
    return reached < 1;
}

}  // namespace Engine
