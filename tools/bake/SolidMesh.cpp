#include "bake/SolidMesh.h"

#include <limits>
#include <map>

#include "bake/Inflate.h"

namespace Bake {

namespace {

constexpr int FinestCells = 54;                                  // along the longest side
constexpr float Nothing = std::numeric_limits<float>::lowest();  // where a side shows no part of the solid
constexpr float Room = 1.03f;  // of a side's cell on the skin, so that colours can run on outwards

const std::array<glm::ivec3, 8> Corners{
    {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, {0, 0, 1}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}}};

// Whether a pixel differs clearly from one beside it.
bool StandsOut(const Picture& picture, int x, int y) {
    constexpr int Clearly = 14;
    const uint8_t* here = picture.At(x, y);
    for (const uint8_t* there :
         {picture.At(x - 1, y), picture.At(x + 1, y), picture.At(x, y - 1), picture.At(x, y + 1)}) {
        for (int c = 0; c < 4; ++c) {
            if (std::abs(here[c] - there[c]) > Clearly) return true;
        }
    }
    return false;
}

}  // namespace

SolidMesh::SolidMesh(const Solid& solid, std::optional<FacePlan> face, int skinSize)
    : solid_(solid), grid_(SampleGrid(solid)), skinSize_(skinSize), face_(face) {
    middle_ = grid_.origin + 0.5f * grid_.Size();
    const Vec3 size = grid_.Size();
    reach_ = 0.5f * std::max({size.x, size.y, size.z});
    surface_ = FindSurface();
    for (const Side& side : Sides()) reliefs_.push_back(ReliefFrom(side));
    if (face_) FindFace();
}

SolidMesh::Grid SolidMesh::SampleGrid(const Solid& solid) {
    auto fill = [](Vec3 origin, float step, glm::ivec3 count, auto&& distance) {
        Grid grid{origin, step, count, {}};
        grid.values.reserve(static_cast<size_t>(count.x) * count.y * count.z);
        for (int z = 0; z < count.z; ++z) {
            for (int y = 0; y < count.y; ++y) {
                for (int x = 0; x < count.x; ++x)
                    grid.values.push_back(distance(origin + Vec3(x, y, z) * step));
            }
        }
        return grid;
    };
    // A coarse look finds where the solid lies.
    constexpr int Coarse = 33;
    constexpr float Widest = 2.0f;
    const Grid rough = fill(Vec3(-Widest), 2 * Widest / (Coarse - 1), glm::ivec3(Coarse),
                            [&](Vec3 at) { return solid.Distance(at); });
    Vec3 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (int i = 0; i < static_cast<int>(rough.values.size()); ++i) {
        if (rough.values[i] > 0.6f * rough.step) continue;
        const Vec3 at =
            rough.origin + Vec3(i % Coarse, i / Coarse % Coarse, i / (Coarse * Coarse)) * rough.step;
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    if (low.x > high.x)
        throw std::runtime_error("the solid is empty, or lies further than 2 from its middle");
    const Vec3 size = high - low + rough.step;
    const float step = std::max({size.x, size.y, size.z}) / FinestCells;
    // No grid plane may lie in a flat side: there, corners would fall on each other and resist simplifying.
    const Vec3 origin = 0.5f * (low + high) - 0.5f * size - Vec3(2.37f, 2.41f, 2.43f) * step;
    // Far from the surface the coarse look is good enough.
    return fill(origin, step, glm::ivec3(glm::ceil(size / step)) + 5, [&](Vec3 at) {
        const float about = rough.Sample(at);
        return std::abs(about) > 1.2f * rough.step ? about : solid.Distance(at);
    });
}

float SolidMesh::Grid::Sample(Vec3 at) const {
    const Vec3 place = glm::clamp((at - origin) / step, Vec3(0), Vec3(count) - 1.001f);
    const int x = static_cast<int>(place.x), y = static_cast<int>(place.y), z = static_cast<int>(place.z);
    const float fx = place.x - static_cast<float>(x), fy = place.y - static_cast<float>(y),
                fz = place.z - static_cast<float>(z);
    const float* low = &values[(static_cast<size_t>(z) * count.y + y) * count.x + x];
    const float* high = low + static_cast<size_t>(count.x) * count.y;
    auto mix = [](float a, float b, float part) { return a + (b - a) * part; };
    auto plane = [&](const float* v) {
        return mix(mix(v[0], v[1], fx), mix(v[count.x], v[count.x + 1], fx), fy);
    };
    return mix(plane(low), plane(high), fz);
}

Vec3 SolidMesh::Grid::Normal(Vec3 at) const {
    const float e = step;
    const Vec3 slope(Sample(at + Vec3(e, 0, 0)) - Sample(at - Vec3(e, 0, 0)),
                     Sample(at + Vec3(0, e, 0)) - Sample(at - Vec3(0, e, 0)),
                     Sample(at + Vec3(0, 0, e)) - Sample(at - Vec3(0, 0, e)));
    return glm::dot(slope, slope) > 1e-12f ? glm::normalize(slope) : Vec3(0, 1, 0);
}

// Surface nets: a vertex in every cell that the surface crosses, a square over every grid edge that it cuts.
FineMesh SolidMesh::FindSurface() const {
    FineMesh mesh;
    const glm::ivec3 count = grid_.count;
    std::vector<int> vertexOf(grid_.values.size(), -1);
    auto index = [&](glm::ivec3 p) { return (static_cast<size_t>(p.z) * count.y + p.y) * count.x + p.x; };
    auto forCells = [&](auto&& visit) {
        for (int z = 0; z < count.z - 1; ++z) {
            for (int y = 0; y < count.y - 1; ++y) {
                for (int x = 0; x < count.x - 1; ++x) visit(glm::ivec3(x, y, z));
            }
        }
    };
    forCells([&](glm::ivec3 cell) {
        Vec3 sum(0);
        int crossings = 0;
        for (int a = 0; a < 8; ++a) {
            for (int axis = 0; axis < 3; ++axis) {
                const int b = a | (1 << axis);
                if (b == a) continue;
                const float da = grid_.At(cell + Corners[a]), db = grid_.At(cell + Corners[b]);
                if ((da < 0) == (db < 0)) continue;
                sum += glm::mix(Vec3(Corners[a]), Vec3(Corners[b]), da / (da - db));
                ++crossings;
            }
        }
        if (crossings == 0) return;
        Vec3 at = grid_.origin + (Vec3(cell) + sum / static_cast<float>(crossings)) * grid_.step;
        at -= grid_.Normal(at) * grid_.Sample(at);
        vertexOf[index(cell)] = static_cast<int>(mesh.vertices.size());
        mesh.vertices.push_back({at, grid_.Normal(at), Vec2(0)});
    });
    forCells([&](glm::ivec3 cell) {
        for (int axis = 0; axis < 3; ++axis) {
            glm::ivec3 along(0), u(0), v(0);
            along[axis] = 1;
            u[(axis + 1) % 3] = 1;
            v[(axis + 2) % 3] = 1;
            if (cell[(axis + 1) % 3] == 0 || cell[(axis + 2) % 3] == 0) continue;
            const bool inside = grid_.At(cell) < 0;
            if (inside == (grid_.At(cell + along) < 0)) continue;
            std::array<uint32_t, 4> square{static_cast<uint32_t>(vertexOf[index(cell - u - v)]),
                                           static_cast<uint32_t>(vertexOf[index(cell - v)]),
                                           static_cast<uint32_t>(vertexOf[index(cell)]),
                                           static_cast<uint32_t>(vertexOf[index(cell - u)])};
            if (inside) std::swap(square[1], square[3]);
            mesh.indices.insert(mesh.indices.end(),
                                {square[0], square[1], square[2], square[0], square[2], square[3]});
        }
    });
    return mesh;
}

const std::array<SolidMesh::Side, 6>& SolidMesh::Sides() {
    const Vec3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
    static const std::array<Side, 6> sides{{{y, x, z, {0, 0}, {0.5f, 0.5f}},
                                            {-z, x, y, {0.5f, 0}, {0.5f, 0.5f}},
                                            {-x, -z, y, {0, 0.5f}, {0.25f, 0.5f}},
                                            {x, z, y, {0.25f, 0.5f}, {0.25f, 0.5f}},
                                            {z, -x, y, {0.5f, 0.5f}, {0.25f, 0.5f}},
                                            {-y, x, -z, {0.75f, 0.5f}, {0.25f, 0.5f}}}};
    return sides;
}

// The first place of the surface on a ray that starts outside.
std::optional<Vec3> SolidMesh::Hit(Vec3 from, Vec3 way) const {
    // Where the ray enters and leaves the grid.
    float gone = 0, end = 8 * reach_;
    for (int axis = 0; axis < 3; ++axis) {
        const float low = grid_.origin[axis] - from[axis], high = low + grid_.Size()[axis];
        if (std::abs(way[axis]) < 1e-6f) {
            if (low > 0 || high < 0) return std::nullopt;
            continue;
        }
        const float a = low / way[axis], b = high / way[axis];
        gone = std::max(gone, std::min(a, b));
        end = std::min(end, std::max(a, b));
    }
    while (gone < end) {
        const Vec3 at = from + way * gone;
        const float distance = grid_.Sample(at);
        if (distance < 0.05f * grid_.step) return at;
        gone += std::max(distance * 0.95f, 0.3f * grid_.step);
    }
    return std::nullopt;
}

Vec2 SolidMesh::PlaceFrom(const Side& side, Vec3 at) const {
    const Vec3 offset = at - middle_, half = 0.5f * Room * grid_.Size();
    const Vec2 place(glm::dot(offset, side.right) / glm::dot(half, glm::abs(side.right)),
                     -glm::dot(offset, side.up) / glm::dot(half, glm::abs(side.up)));
    return place * 0.5f + 0.5f;
}

Vec2 SolidMesh::PlaceOnSkin(const Side& side, Vec3 at) const {
    return side.cellAt + PlaceFrom(side, at) * side.cellSize;
}

SolidMesh::Relief SolidMesh::ReliefFrom(const Side& side) const {
    const Vec2 size = 2.0f * side.cellSize * static_cast<float>(skinSize_);
    Relief relief{static_cast<int>(size.x), static_cast<int>(size.y), {}};
    relief.values.assign(static_cast<size_t>(relief.width) * relief.height, Nothing);
    std::vector<Vec3> places;
    for (const Vertex& vertex : surface_.vertices) {
        places.emplace_back(PlaceFrom(side, vertex.position) * size - 0.5f,
                            glm::dot(vertex.position - middle_, side.towards));
    }
    for (size_t i = 0; i < surface_.indices.size(); i += 3) {
        const Vec3 a = places[surface_.indices[i]], b = places[surface_.indices[i + 1]],
                   c = places[surface_.indices[i + 2]];
        const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
        if (area >= 0) continue;  // turned away; rows run down
        const int right = std::min(static_cast<int>(std::max({a.x, b.x, c.x})), relief.width - 1);
        const int low = std::min(static_cast<int>(std::max({a.y, b.y, c.y})), relief.height - 1);
        for (int y = static_cast<int>(std::ceil(std::min({a.y, b.y, c.y}))); y <= low; ++y) {
            for (int x = static_cast<int>(std::ceil(std::min({a.x, b.x, c.x}))); x <= right; ++x) {
                const Vec2 p(x, y);
                const float wa = ((b.x - p.x) * (c.y - p.y) - (c.x - p.x) * (b.y - p.y)) / area;
                const float wb = ((c.x - p.x) * (a.y - p.y) - (a.x - p.x) * (c.y - p.y)) / area;
                if (wa < 0 || wb < 0 || wa + wb > 1) continue;
                float& value = relief.values[static_cast<size_t>(y) * relief.width + x];
                value = std::max(value, wa * a.z + wb * b.z + (1 - wa - wb) * c.z);
            }
        }
    }
    return relief;
}

bool SolidMesh::Sees(size_t side, Vec3 at) const {
    const Relief& relief = reliefs_[side];
    const Vec2 place = PlaceFrom(Sides()[side], at) * Vec2(relief.width, relief.height);
    const float seen =
        relief.values[static_cast<size_t>(place.y) * relief.width + static_cast<size_t>(place.x)];
    return seen < glm::dot(at - middle_, Sides()[side].towards) + 2.5f * grid_.step;
}

size_t SolidMesh::BestSide(std::span<const Vec3> places, Vec3 normal) const {
    // The first two sides have the most pixels.
    std::array<std::pair<float, size_t>, 6> order;
    for (size_t i = 0; i < order.size(); ++i) {
        order[i] = {-glm::dot(normal, Sides()[i].towards) * (i < 2 ? 1.3f : 1.0f), i};
    }
    std::ranges::sort(order);
    for (const auto& [score, side] : order) {
        if (score > -0.1f) break;
        if (std::ranges::any_of(places, [&](Vec3 at) { return Sees(side, at); })) return side;
    }
    return order[0].second;
}

// The light of a face that stands for a flat part of the solid; the grid would blur it beside an edge.
std::optional<Vec3> SolidMesh::FlatNormal(const std::array<Vec3, 3>& corners, Vec3 middle) const {
    auto normal = [&](Vec3 at) {
        const float e = 0.1f * grid_.step;
        const Vec3 x(e, 0, 0), y(0, e, 0), z(0, 0, e);
        const Vec3 slope(solid_.Distance(at + x) - solid_.Distance(at - x),
                         solid_.Distance(at + y) - solid_.Distance(at - y),
                         solid_.Distance(at + z) - solid_.Distance(at - z));
        return glm::dot(slope, slope) > 1e-12f ? glm::normalize(slope) : Vec3(0);
    };
    const Vec3 flat = normal(middle);
    for (Vec3 corner : corners) {
        if (glm::dot(normal(glm::mix(corner, middle, 0.5f)), flat) < 0.9999f) return std::nullopt;
    }
    return flat;
}

FineMesh SolidMesh::Dress(const FineMesh& mesh) const {
    FineMesh dressed;
    struct Copy {
        size_t side;
        uint32_t place;
    };
    std::vector<std::vector<Copy>> copies(mesh.vertices.size());
    auto place = [&](uint32_t original, size_t side, Vec3 face, std::optional<Vec3> flat) {
        Vertex vertex = mesh.vertices[original];
        // Where a flat part runs softly into a round edge, both share the light.
        if (flat && glm::dot(vertex.normal, *flat) > 0.98f) flat.reset();
        constexpr float Sharp = 0.74f;  // cosine
        if (flat || glm::dot(vertex.normal, face) < Sharp) vertex.normal = flat.value_or(face);
        const float alike = flat ? 0.9995f : 0.98f;
        for (const Copy& copy : copies[original]) {
            const bool same = glm::dot(dressed.vertices[copy.place].normal, vertex.normal) > alike;
            if (copy.side == side && same) return copy.place;
        }
        vertex.uv = PlaceOnSkin(Sides()[side], vertex.position);
        dressed.vertices.push_back(vertex);
        return copies[original].emplace_back(side, static_cast<uint32_t>(dressed.vertices.size() - 1)).place;
    };
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                     &c = mesh.vertices[mesh.indices[i + 2]];
        const Vec3 facing = glm::cross(c.position - a.position, b.position - a.position);
        const Vec3 normal = glm::dot(facing, facing) > 1e-14f ? glm::normalize(facing) : a.normal;
        const Vec3 middle = (a.position + b.position + c.position) / 3.0f;
        const size_t side = BestSide({&middle, 1}, normal);
        const std::optional<Vec3> flat = FlatNormal({a.position, b.position, c.position}, middle);
        for (size_t k = i; k < i + 3; ++k) {
            dressed.indices.push_back(place(mesh.indices[k], side, normal, flat));
        }
    }
    return dressed;
}

FineMesh SolidMesh::DressBlocks(const FineMesh& mesh) const {
    constexpr size_t Top = 0;
    FineMesh dressed;
    std::map<std::pair<uint32_t, size_t>, uint32_t> copies;  // of a vertex for a side
    // Just inside, or an edge shows what lies beside it.
    auto inside = [&](uint32_t index) {
        const Vertex& vertex = mesh.vertices[index];
        return vertex.position - vertex.normal * (0.25f * grid_.step);
    };
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec3 from = mesh.vertices[mesh.indices[i]].position;
        const Vec3 normal = glm::normalize(glm::cross(mesh.vertices[mesh.indices[i + 2]].position - from,
                                                      mesh.vertices[mesh.indices[i + 1]].position - from));
        const Vec3 a = inside(mesh.indices[i]), b = inside(mesh.indices[i + 1]),
                   c = inside(mesh.indices[i + 2]), middle = (a + b + c) / 3.0f;
        // Large faces may lie half hidden.
        const std::array<Vec3, 4> places{middle, glm::mix(middle, a, 0.9f), glm::mix(middle, b, 0.9f),
                                         glm::mix(middle, c, 0.9f)};
        // Low ones, such as a knob's sides, go with what is above them.
        const bool isLow = normal.y > -0.1f &&
                           std::max({a.y, b.y, c.y}) - std::min({a.y, b.y, c.y}) < 0.32f * reach_ &&
                           std::ranges::any_of(places, [&](Vec3 at) { return Sees(Top, at); });
        const size_t side = isLow ? Top : BestSide(places, normal);
        for (size_t k = i; k < i + 3; ++k) {
            const uint32_t index = mesh.indices[k];
            const auto [copy, isNew] =
                copies.try_emplace({index, side}, static_cast<uint32_t>(dressed.vertices.size()));
            if (isNew) {
                dressed.vertices.push_back(mesh.vertices[index]);
                dressed.vertices.back().uv = PlaceOnSkin(Sides()[side], inside(index));
            }
            dressed.indices.push_back(copy->second);
        }
    }
    return dressed;
}

Vec3 SolidMesh::Shaded(Vec3 at) const {
    const Vec3 normal = grid_.Normal(at);
    Vec3 colour = solid_.ColourAt(at - normal * grid_.Sample(at), normal);

    // Creases and the lower half turn darker and towards violet, the top a little lighter.
    float open = 0;
    for (float reach : {0.05f, 0.1f, 0.2f, 0.32f}) {
        const float length = reach * reach_;
        open += 0.25f * std::clamp(grid_.Sample(at + normal * length) / length, 0.0f, 1.0f);
    }
    const float height = std::clamp((at.y - grid_.origin.y) / grid_.Size().y, 0.0f, 1.0f);
    colour *= glm::mix(Vec3(0.66f, 0.46f, 0.64f), Vec3(1), open);
    colour *=
        glm::mix(Vec3(0.92f, 0.78f, 0.92f), Vec3(1.05f, 1.06f, 1.03f), glm::smoothstep(0.0f, 0.8f, height));

    if (face_ && glm::dot(normal, faceTowards_) > 0.15f) {
        const Vec3 offset = (at - faceAt_) / *face_->size;
        const Vec2 place(glm::dot(offset, faceRight_), glm::dot(offset, faceDown_));
        const Vec4 face = FaceAt(place, face_->look, 0.02f * reach_ / *face_->size);
        colour = glm::mix(colour, Vec3(face), face.w);
    }
    return glm::clamp(colour, Vec3(0), Vec3(1));
}

Picture SolidMesh::Skin() const {
    Picture skin(skinSize_, skinSize_);
    for (size_t side = 0; side < Sides().size(); ++side) {
        const Picture cell = BleedColours(View(side), 0);
        const Vec2 corner = Sides()[side].cellAt * static_cast<float>(skinSize_);
        for (int y = 0; y < cell.height; ++y) {
            std::copy_n(cell.At(0, y), static_cast<size_t>(cell.width) * 4,
                        skin.At(static_cast<int>(corner.x), static_cast<int>(corner.y) + y));
        }
    }
    return skin;
}

Picture SolidMesh::View(size_t sideIndex) const {
    const Side& side = Sides()[sideIndex];
    const Relief& relief = reliefs_[sideIndex];
    const Vec3 half = 0.5f * Room * grid_.Size();
    const Vec3 right = side.right * glm::dot(half, glm::abs(side.right));
    const Vec3 up = side.up * glm::dot(half, glm::abs(side.up));
    // A pixel is four places of the relief; often the first one tells enough.
    auto paint = [&](Picture& picture, int x, int y, int places) {
        Vec3 sum(0);
        float seen = 0;
        for (int i = 0; i < places; ++i) {
            const int column = 2 * x + i % 2, row = 2 * y + i / 2;
            const float height = relief.values[static_cast<size_t>(row) * relief.width + column];
            if (height == Nothing) continue;
            const Vec2 place = (Vec2(column, row) + 0.5f) / Vec2(relief.width, relief.height) * 2.0f - 1.0f;
            sum += Shaded(middle_ + right * place.x - up * place.y + side.towards * height);
            seen += 1;
        }
        if (seen > 0) BlendPixel(picture.At(x, y), sum / seen, 1.0f);
    };
    Picture plain(relief.width / 2, relief.height / 2);
    for (int y = 0; y < plain.height; ++y) {
        for (int x = 0; x < plain.width; ++x) paint(plain, x, y, 1);
    }
    Picture smooth = plain;
    for (int y = 1; y < plain.height - 1; ++y) {
        for (int x = 1; x < plain.width - 1; ++x) {
            if (StandsOut(plain, x, y)) paint(smooth, x, y, 4);
        }
    }
    return smooth;
}

void SolidMesh::FindFace() {
    const float elevation = face_->from * Pi / 180.0f, turn = face_->turn * Pi / 180.0f;
    faceTowards_ = Vec3(0, std::sin(elevation), -std::cos(elevation));
    const Vec3 right(1, 0, 0), down(0, -std::cos(elevation), -std::sin(elevation));
    constexpr int Size = 48;
    const float span = 1.8f * reach_;  // half of what the view shows
    auto atView = [&](Vec2 share) {
        return middle_ + (right * (share.x * 2 - 1) + down * (share.y * 2 - 1)) * span;
    };
    if (!face_->at || !face_->size) {
        Picture view(Size, Size);
        for (int y = 0; y < Size; ++y) {
            for (int x = 0; x < Size; ++x) {
                const Vec3 from =
                    atView((Vec2(x, y) + 0.5f) / static_cast<float>(Size)) + faceTowards_ * (1.9f * reach_);
                if (Hit(from, -faceTowards_)) view.At(x, y)[3] = 255;
            }
        }
        const Widest widest = WidestPlaceOf(view);
        const float size = face_->size.value_or(widest.radius * 0.85f);
        face_->at = face_->at.value_or(widest.at - Vec2(0, 0.15f * size));
        face_->size = size;
    }
    faceAt_ = atView(*face_->at);
    *face_->size *= 2 * span;
    faceRight_ = right * std::cos(turn) + down * std::sin(turn);
    faceDown_ = down * std::cos(turn) - right * std::sin(turn);
}

}  // namespace Bake
