#include "bake/Field.h"

namespace Bake {

namespace {

constexpr float SmallestIsland = 0.02f;  // share of the largest one

// Numbers the connected parts of the silhouette and empties those that are only specks.
void DropSpecks(Field& field) {
    std::vector<int> owner(field.values.size(), -1);
    std::vector<std::vector<int>> islands;
    for (int start = 0; start < static_cast<int>(owner.size()); ++start) {
        if (owner[start] >= 0 || field.values[start] < 0.5f) continue;
        auto& island = islands.emplace_back(1, start);
        owner[start] = static_cast<int>(islands.size()) - 1;
        for (size_t i = 0; i < island.size(); ++i) {
            const int x = island[i] % field.size, y = island[i] / field.size;
            for (auto [nx, ny] : {std::pair{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
                if (nx < 0 || ny < 0 || nx >= field.size || ny >= field.size) continue;
                const int next = ny * field.size + nx;
                if (owner[next] >= 0 || field.values[next] < 0.5f) continue;
                owner[next] = owner[start];
                island.push_back(next);
            }
        }
    }
    size_t largest = 0;
    for (const auto& island : islands) largest = std::max(largest, island.size());
    for (const auto& island : islands) {
        if (static_cast<float>(island.size()) >= SmallestIsland * static_cast<float>(largest)) continue;
        for (int cell : island) field.values[cell] = 0.0f;
    }
}

}  // namespace

float Field::Sample(Vec2 at) const {
    const float x = std::clamp(at.x, 0.0f, static_cast<float>(size - 1));
    const float y = std::clamp(at.y, 0.0f, static_cast<float>(size - 1));
    const int x0 = std::min(static_cast<int>(x), size - 2), y0 = std::min(static_cast<int>(y), size - 2);
    const float fx = x - static_cast<float>(x0), fy = y - static_cast<float>(y0);
    return glm::mix(glm::mix(At(x0, y0), At(x0 + 1, y0), fx),
                    glm::mix(At(x0, y0 + 1), At(x0 + 1, y0 + 1), fx), fy);
}

Vec2 Field::Gradient(Vec2 at) const {
    return 0.5f * Vec2(Sample(at + Vec2(1, 0)) - Sample(at - Vec2(1, 0)),
                       Sample(at + Vec2(0, 1)) - Sample(at - Vec2(0, 1)));
}

Field SilhouetteOf(const Picture& picture, int size) {
    Field field(size);
    // A rim of empty cells lets every outline close.
    for (int y = 1; y < size - 1; ++y) {
        for (int x = 1; x < size - 1; ++x) {
            const int x0 = x * picture.width / size, x1 = std::max(x0 + 1, (x + 1) * picture.width / size);
            const int y0 = y * picture.height / size, y1 = std::max(y0 + 1, (y + 1) * picture.height / size);
            float sum = 0;
            for (int py = y0; py < y1; ++py) {
                for (int px = x0; px < x1; ++px) sum += picture.At(px, py)[3];
            }
            field.At(x, y) = sum / (255.0f * static_cast<float>((x1 - x0) * (y1 - y0)));
        }
    }
    DropSpecks(field);
    return field;
}

Field FilmOver(const Field& silhouette) {
    constexpr int Sweeps = 260;
    constexpr float OverRelaxation = 1.93f;
    Field film(silhouette.size);
    std::vector<int> inside;
    for (int i = 0; i < static_cast<int>(film.values.size()); ++i) {
        if (silhouette.values[i] >= 0.5f) inside.push_back(i);
    }
    const int row = film.size;
    for (int sweep = 0; sweep < Sweeps; ++sweep) {
        for (int i : inside) {
            auto& u = film.values;
            const float settled = 0.25f * (u[i - 1] + u[i + 1] + u[i - row] + u[i + row]) + 1.0f;
            u[i] += OverRelaxation * (settled - u[i]);
        }
    }
    for (float& u : film.values) u = std::max(u, 0.0f);
    return film;
}

Field DistanceInside(const Field& silhouette) {
    // Along columns first, then along rows over what the columns found.
    const int n = silhouette.size;
    Field column(n), distance(n);
    for (int x = 0; x < n; ++x) {
        for (int y = 0, last = -1; y < n; ++y) {
            if (silhouette.At(x, y) < 0.5f) last = y;
            column.At(x, y) = static_cast<float>(y - last);
        }
        for (int y = n - 1, last = n; y >= 0; --y) {
            if (silhouette.At(x, y) < 0.5f) last = y;
            column.At(x, y) = std::min(column.At(x, y), static_cast<float>(last - y));
        }
    }
    for (int y = 0; y < n; ++y) {
        for (int x = 0; x < n; ++x) {
            float best = column.At(x, y) * column.At(x, y);
            for (int step = 1; static_cast<float>(step * step) < best; ++step) {
                for (int other : {x - step, x + step}) {
                    if (other < 0 || other >= n) continue;
                    const float c = column.At(other, y);
                    best = std::min(best, c * c + static_cast<float>(step * step));
                }
            }
            distance.At(x, y) = std::max(0.0f, std::sqrt(best) - 0.5f);
        }
    }
    return distance;
}

void Blur(Field& field, int times) {
    const int n = field.size;
    for (int i = 0; i < times; ++i) {
        Field old = field;
        for (int y = 1; y < n - 1; ++y) {
            for (int x = 1; x < n - 1; ++x) {
                field.At(x, y) =
                    0.25f * old.At(x, y) +
                    0.125f * (old.At(x - 1, y) + old.At(x + 1, y) + old.At(x, y - 1) + old.At(x, y + 1)) +
                    0.0625f * (old.At(x - 1, y - 1) + old.At(x + 1, y - 1) + old.At(x - 1, y + 1) +
                               old.At(x + 1, y + 1));
            }
        }
    }
}

}  // namespace Bake
