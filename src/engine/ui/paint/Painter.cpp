#include "engine/ui/paint/Painter.h"

#include "engine/ui/paint/Font.h"

namespace Engine {
namespace {

// A Gaussian blur as wide as designers count it looks like a smooth step of this many times the width.
constexpr float BlurToSoft = 1.88f;

uint32_t Bytes(const Color& color) {
    auto byte = [](float channel) {
        return static_cast<uint32_t>(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

Vec4 Texels(const Rect& rect) {
    return {rect.min, rect.Max()};
}

PaintQuad PictureQuad(const Rect& rect, const Rect& texels, const PictureLook& look) {
    uint32_t tint = Bytes(look.tint);
    return {.half = rect.size * 0.5f,
            .form = Texels(texels),
            .detail = {look.shapeOnly ? 1 : 0, 0, 0, 0},
            .top = tint,
            .bottom = tint};
}

PaintQuad AsPie(PaintQuad quad, float start, float sweep) {
    quad.detail.z = glm::radians(start);
    quad.detail.w = glm::radians(std::clamp(sweep, -360.0f, 360.0f));
    return quad;
}

// The piece of `whole` that lies between two shares of its width and height.
Rect Piece(const Rect& whole, Vec2 from, Vec2 to) {
    return {whole.min + whole.size * from, whole.size * (to - from)};
}

}  // namespace

Painter::Painter(Recording& recording) : recording_(recording) {
    recording.Clear();
}

Painter::Scope::Scope(Painter& painter)
    : painter_(painter), place_(painter.place_), clip_(painter.clip_), opacity_(painter.opacity_) {}

Painter::Scope::~Scope() {
    painter_.place_ = place_;
    painter_.clip_ = clip_;
    painter_.opacity_ = opacity_;
}

void Painter::Turn(float degrees, Vec2 around) {
    place_ = place_.Of(Affine::Move(around)).Of(Affine::Turn(degrees)).Of(Affine::Move(-around));
}

void Painter::Scale(Vec2 by, Vec2 around) {
    place_ = place_.Of(Affine::Move(around)).Of(Affine::Scale(by)).Of(Affine::Move(-around));
}

void Painter::Add(const Paint& paint, Vec2 center, PaintQuad quad) {
    static const std::shared_ptr<const PaintImage> none;
    quad.place = place_.Of(Affine::Move(center));
    quad.opacity = opacity_;
    quad.clip = clip_;

    Vec2 reach = glm::abs(quad.half) + paint.margin;
    Rect bounds = quad.place.BoundsOf({-reach, reach * 2.0f});
    PaintRun run{.shader = paint.shader,
                 .blend = blend_,
                 .image = paint.image ? *paint.image : none,
                 .first = static_cast<uint32_t>(recording_.quads.size()),
                 .count = 1,
                 .bounds = bounds};
    recording_.quads.push_back(quad);
    if (!recording_.runs.empty() && recording_.runs.back().SameKind(run)) {
        PaintRun& last = recording_.runs.back();
        ++last.count;
        Vec2 min = glm::min(last.bounds.min, bounds.min);
        last.bounds = {min, glm::max(last.bounds.Max(), bounds.Max()) - min};
    } else {
        recording_.runs.push_back(std::move(run));
    }
}

PaintQuad Painter::BoxQuad(const Rect& rect, const BoxLook& look) const {
    float largest = std::min(rect.size.x, rect.size.y) / 2;
    return {.half = rect.size * 0.5f,
            .form = {std::min(look.radius, largest),
                     std::min(look.radiusBelow.value_or(look.radius), largest), look.soft, look.line},
            .detail = {look.topLine, 0, 0, 0},
            .top = Bytes(look.fill.top),
            .bottom = Bytes(look.fill.bottom),
            .line = look.line > 0 || look.topLine > 0 ? Bytes(look.lineColor) : 0};
}

void Painter::Box(const Rect& rect, const BoxLook& look) {
    if (rect.size.x <= 0 || rect.size.y <= 0) return;
    Add({.shader = PaintShader::Box, .margin = look.soft / 2}, rect.Center(), BoxQuad(rect, look));
}

void Painter::Circle(Vec2 center, float radius, BoxLook look) {
    look.radius = radius;
    look.radiusBelow.reset();
    Box({center - radius, Vec2(radius * 2)}, look);
}

void Painter::Area(const Rect& rect, const Fill& fill) {
    PaintQuad quad = BoxQuad(rect, {.fill = fill});
    quad.detail.y = 1;
    Add({.shader = PaintShader::Box}, rect.Center(), quad);
}

void Painter::Shadow(const Rect& rect, float radius, const ShadowLook& look) {
    Rect shape{rect.min + Vec2(0, look.down) - look.spread, rect.size + look.spread * 2};
    // Blurring rounds corners further.
    float blurred = std::hypot(radius + look.spread, look.blur * 0.6f);
    Box(shape, {.fill = look.color, .radius = blurred, .soft = look.blur * BlurToSoft});
}

void Painter::Pie(const Rect& rect, const BoxLook& look, float start, float sweep) {
    if (sweep == 0) return;
    Add({.shader = PaintShader::BoxPie, .margin = look.soft / 2}, rect.Center(),
        AsPie(BoxQuad(rect, look), start, sweep));
}

void Painter::AddPicture(const Sprite& sprite, const Rect& rect, const Rect& texels,
                         const PictureLook& look) {
    if (!sprite.image || rect.size.x <= 0 || rect.size.y <= 0) return;
    Add({.shader = PaintShader::Picture, .image = &sprite.image}, rect.Center(),
        PictureQuad(rect, texels, look));
}

void Painter::Picture(const Sprite& sprite, const Rect& rect, const PictureLook& look) {
    AddPicture(sprite, rect, sprite.texels, look);
}

void Painter::PictureSliced(const Sprite& sprite, const Rect& rect, const PictureLook& look, float scale) {
    Vec2 nearBorder(sprite.border.x, sprite.border.y), farBorder(sprite.border.z, sprite.border.w);
    // A rectangle too small for its corners squeezes them.
    Vec2 corners = (nearBorder + farBorder) * scale;
    Vec2 squeeze = glm::min(rect.size / glm::max(corners, Vec2(1e-3f)), Vec2(1)) * scale;
    const Vec2 at[] = {rect.min, rect.min + nearBorder * squeeze, rect.Max() - farBorder * squeeze,
                       rect.Max()};
    const Rect& source = sprite.texels;
    const Vec2 from[] = {source.min, source.min + nearBorder, source.Max() - farBorder, source.Max()};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            auto cell = [&](const Vec2* lines) {
                Vec2 min(lines[column].x, lines[row].y), max(lines[column + 1].x, lines[row + 1].y);
                return Rect{min, max - min};
            };
            AddPicture(sprite, cell(at), cell(from), look);
        }
    }
}

void Painter::PictureTiled(const Sprite& sprite, const Rect& rect, const PictureLook& look, float scale) {
    Vec2 tile = sprite.Size() * scale;
    if (tile.x < 1 || tile.y < 1) return;
    for (float y = 0; y < rect.size.y; y += tile.y) {
        for (float x = 0; x < rect.size.x; x += tile.x) {
            Vec2 size = glm::min(tile, rect.size - Vec2(x, y));
            AddPicture(sprite, {rect.min + Vec2(x, y), size}, Piece(sprite.texels, Vec2(0), size / tile),
                       look);
        }
    }
}

void Painter::PictureFilled(const Sprite& sprite, const Rect& rect, FillFrom from, float share,
                            const PictureLook& look) {
    share = std::clamp(share, 0.0f, 1.0f);
    Vec2 start(0), end(1);
    switch (from) {
        case FillFrom::Left:
            end.x = share;
            break;
        case FillFrom::Right:
            start.x = 1 - share;
            break;
        case FillFrom::Top:
            end.y = share;
            break;
        case FillFrom::Bottom:
            start.y = 1 - share;
            break;
    }
    AddPicture(sprite, Piece(rect, start, end), Piece(sprite.texels, start, end), look);
}

void Painter::PicturePie(const Sprite& sprite, const Rect& rect, float start, float sweep,
                         const PictureLook& look) {
    if (!sprite.image || sweep == 0) return;
    Add({.shader = PaintShader::PicturePie, .image = &sprite.image}, rect.Center(),
        AsPie(PictureQuad(rect, sprite.texels, look), start, sweep));
}

void Painter::Text(const TextLayout& text, const Rect& rect, const TextLook& look) {
    const Font& font = text.GetFont();
    float top = rect.min.y;
    if (look.alignY == AlignY::Middle) top += rect.size.y / 2 - text.CapitalMiddle();
    if (look.alignY == AlignY::Bottom) top += rect.size.y - text.Size().y;

    // Calls `draw` for every visible glyph with the place of its pen.
    auto forEachGlyph = [&](auto draw) {
        for (const TextLayout::Line& line : text.Lines()) {
            float free = rect.size.x - line.width;
            float left = look.alignX == AlignX::Left ? 0 : look.alignX == AlignX::Center ? free / 2 : free;
            for (uint32_t i = 0; i < line.glyphCount; ++i) {
                const TextLayout::Glyph& glyph = text.Glyphs()[line.firstGlyph + i];
                if (glyph.character < look.visibleCharacters) {
                    draw(line, glyph, Vec2(rect.min.x + left, top) + glyph.at);
                }
            }
        }
    };
    // Outlines of all letters first, so that none covers its neighbour.
    auto drawLetters = [&](const Fill& fill, float grow, float down) {
        forEachGlyph([&](const TextLayout::Line& line, const TextLayout::Glyph& glyph, Vec2 pen) {
            if (glyph.sprite >= 0) return;
            const Font::Letter& letter = font.LetterOf(glyph.face, glyph.index);
            if (letter.isEmpty) return;
            Rect cell{pen + letter.offset * glyph.size + Vec2(0, down), letter.extent * glyph.size};
            // The gradient runs from the top of the capitals to the baseline, not over the cell.
            float capitals = font.CapitalHeight() * line.size;
            float capitalTop = pen.y + down - capitals;
            bool own = glyph.color && grow == 0;
            Add({.shader = PaintShader::Glyph, .image = &font.Letters()}, cell.Center(),
                {.half = cell.size * 0.5f,
                 .form = Texels(letter.texels),
                 .detail = {grow, Font::DistanceRange * glyph.size, (cell.min.y - capitalTop) / capitals,
                            (cell.Max().y - capitalTop) / capitals},
                 .top = Bytes(own ? *glyph.color : fill.top),
                 .bottom = Bytes(own ? *glyph.color : fill.bottom)});
        });
    };
    if (look.outlineWidth > 0) {
        if (look.drop > 0) drawLetters(look.outline, look.outlineWidth, look.drop);
        drawLetters(look.outline, look.outlineWidth, 0);
    }
    drawLetters(look.fill, 0, 0);

    forEachGlyph([&](const TextLayout::Line&, const TextLayout::Glyph& glyph, Vec2 pen) {
        if (glyph.sprite < 0) return;
        const Sprite& sprite = text.SpriteAt(glyph.sprite);
        float height = TextLayout::SpriteHeight * glyph.size;
        Vec2 size(height * sprite.Size().x / std::max(sprite.Size().y, 1.0f), height);
        float middle = pen.y - font.CapitalHeight() * glyph.size / 2;
        Rect place{{pen.x, middle - height / 2}, size};
        if (look.drop > 0) {
            Rect below{place.min + Vec2(0, look.drop), size};
            Picture(sprite, below,
                    {.tint = look.outline.WithAlpha(look.outline.a * 0.4f), .shapeOnly = true});
        }
        Picture(sprite, place);
    });
}

void Painter::BeginVeil(const Rect& rect, Color color) {
    veil_ = rect;
    veilColor_ = color.WithAlpha(1);
    blend_ = PaintBlend::VeilFill;
    Area(rect, color);
    blend_ = PaintBlend::VeilCut;
}

void Painter::EndVeil() {
    blend_ = PaintBlend::VeilPaint;
    Area(veil_, veilColor_);
    blend_ = PaintBlend::Over;
}

}  // namespace Engine
