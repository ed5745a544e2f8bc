#include "quarrow/toolkit/style/Style.h"

namespace Style {
namespace {

struct Edge {
    float size;
    float outline;
    float drop;
};
constexpr std::array<Edge, 8> Edges{
    {{32, 3, 2}, {38, 3, 2}, {44, 4, 3}, {50, 4, 3}, {58, 5, 3}, {68, 6, 4}, {84, 7, 5}, {92, 8, 6}}};

// Between and beyond the listed sizes, edges grow with the text.
Edge EdgeOf(float size) {
    const Edge* above = std::ranges::lower_bound(Edges, size, {}, &Edge::size);
    if (above == Edges.begin() || above == Edges.end()) {
        const Edge& end = above == Edges.end() ? Edges.back() : Edges.front();
        return {size, end.outline * size / end.size, end.drop * size / end.size};
    }
    const Edge& below = above[-1];
    float share = (size - below.size) / (above->size - below.size);
    return {size, std::lerp(below.outline, above->outline, share), std::lerp(below.drop, above->drop, share)};
}

}  // namespace

Engine::TextLook WhiteText(float size, Color outline) {
    Edge edge = EdgeOf(size);
    return {.fill = White, .outline = outline, .outlineWidth = edge.outline, .drop = edge.drop};
}

Engine::TextLook ButtonText(float size, Tone tone) {
    return WhiteText(size, ColorsOf(tone).outline);
}

Engine::TextLook InkText(Color color) {
    return {.fill = color};
}

Engine::TextLook CoinText(float size) {
    Engine::TextLook look = WhiteText(size, ColorsOf(Tone::Yellow).outline);
    look.fill = {Color::Rgb(0xFFF3B0), Color::Rgb(0xFFC02E)};
    return look;
}

}  // namespace Style
