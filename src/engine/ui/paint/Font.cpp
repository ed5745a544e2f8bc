#include "engine/ui/paint/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb.h>

#include "engine/base/Log.h"
#include "engine/ui/paint/GlyphAtlas.h"
#include "engine/ui/paint/LetterDistances.h"
#include "engine/ui/paint/TextComposer.h"

namespace Engine {
namespace {

constexpr int LetterSize = 96;  // pixels that one size is high in the image of distances
constexpr int Spread = 16;      // how far distances reach around a letter
static_assert(Font::DistanceRange == static_cast<float>(Spread) / LetterSize);
constexpr size_t CachedLayouts = 1024;

template <auto destroy>
struct Destroy {
    template <class T>
    void operator()(T* thing) const {
        destroy(thing);
    }
};
using Library = std::unique_ptr<FT_LibraryRec_, Destroy<FT_Done_FreeType>>;
using FaceHandle = std::unique_ptr<FT_FaceRec_, Destroy<FT_Done_Face>>;
using ShaperFont = std::unique_ptr<hb_font_t, Destroy<hb_font_destroy>>;
using ShaperBuffer = std::unique_ptr<hb_buffer_t, Destroy<hb_buffer_destroy>>;

struct Face {
    FontFile file;
    FaceHandle face;
    ShaperFont shaper;
    std::unordered_map<uint16_t, Font::Letter> letters;

    float Units() const { return face->units_per_EM; }
};

Library MakeLibrary() {
    FT_Library library = nullptr;
    if (FT_Init_FreeType(&library) != 0) throw FontError("The font library can't be started.");
    return Library(library);
}

Face OpenFace(FT_Library library, FontFile file) {
    Face result{.file = std::move(file)};
    const std::vector<uint8_t>& bytes = result.file.bytes;
    FT_Face face = nullptr;
    if (FT_New_Memory_Face(library, bytes.data(), static_cast<FT_Long>(bytes.size()), 0, &face) != 0) {
        throw FontError(fmt::format("The font '{}' can't be read.", result.file.name));
    }
    result.face.reset(face);
    if (!FT_IS_SCALABLE(face) || face->units_per_EM == 0 || FT_Set_Pixel_Sizes(face, 0, LetterSize) != 0) {
        throw FontError(fmt::format("The font '{}' has no outlines.", result.file.name));
    }
    std::unique_ptr<hb_face_t, Destroy<hb_face_destroy>> tables(hb_ft_face_create(face, nullptr));
    result.shaper.reset(hb_font_create(tables.get()));
    return result;
}

struct LayoutKey {
    std::string text;
    TextStyle style;

    bool operator==(const LayoutKey&) const = default;
};

struct LayoutKeyView {
    std::string_view text;
    const TextStyle& style;
};

struct LayoutHash {
    using is_transparent = void;
    static size_t Mix(size_t seed, size_t value) { return seed * 1099511628211u ^ value; }
    static size_t Of(std::string_view text, const TextStyle& style) {
        size_t hash = std::hash<std::string_view>()(text);
        hash = Mix(hash, std::hash<float>()(style.size));
        hash = Mix(hash, std::hash<float>()(style.maxWidth));
        return Mix(hash, static_cast<size_t>(style.weight) * 8 + static_cast<size_t>(style.fit));
    }
    size_t operator()(const LayoutKey& key) const { return Of(key.text, key.style); }
    size_t operator()(const LayoutKeyView& key) const { return Of(key.text, key.style); }
};

struct LayoutEqual {
    using is_transparent = void;
    bool operator()(const auto& a, const auto& b) const { return a.text == b.text && a.style == b.style; }
};

}  // namespace

struct Font::Impl {
    Library library = MakeLibrary();
    std::vector<Face> faces;
    ShaperBuffer buffer{hb_buffer_create()};
    std::shared_ptr<GlyphAtlas> atlas = std::make_shared<GlyphAtlas>();
    std::shared_ptr<const PaintImage> letters = atlas;
    std::function<const Sprite*(std::string_view)> findSprite;
    float capitalHeight = 0.7f;
    float ascent = 0.97f;
    float descent = 0.24f;
    std::unordered_map<LayoutKey, std::shared_ptr<const TextLayout>, LayoutHash, LayoutEqual> layouts;

    // The faces of the weight nearest to the wanted one.
    int NearestWeight(int weight) const {
        auto distance = [&](const Face& face) { return std::abs(face.file.weight - weight); };
        return std::ranges::min_element(faces, {}, distance)->file.weight;
    }

    int FaceFor(char32_t character, int weight) const {
        int fallback = -1;
        for (size_t i = 0; i < faces.size(); ++i) {
            if (faces[i].file.weight != weight) continue;
            if (fallback < 0) fallback = static_cast<int>(i);
            if (FT_Get_Char_Index(faces[i].face.get(), character) != 0) return static_cast<int>(i);
        }
        return fallback;
    }

    Letter MakeLetter(Face& face, uint16_t glyph);
};

Font::Letter Font::Impl::MakeLetter(Face& face, uint16_t glyph) {
    FT_Face handle = face.face.get();
    if (FT_Load_Glyph(handle, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    if (handle->glyph->format != FT_GLYPH_FORMAT_OUTLINE || handle->glyph->outline.n_points == 0) return {};

    FT_BBox box;
    FT_Outline_Get_CBox(&handle->glyph->outline, &box);
    IVec2 min(static_cast<int>(box.xMin >> 6) - Spread, static_cast<int>(box.yMin >> 6) - Spread);
    IVec2 max(static_cast<int>((box.xMax + 63) >> 6) + Spread,
              static_cast<int>((box.yMax + 63) >> 6) + Spread);
    IVec2 size = max - min;
    IVec2 at = atlas->Place(size, [handle, glyph, size](uint8_t* pixels) {
        DrawLetterDistances(handle, glyph, Spread, size, pixels);
    });
    if (at.x < 0) {
        Log::Error("[Font] a letter of '{}' stays blank, as the image of letters is full; enlarge GlyphAtlas",
                   face.file.name);
        return {};
    }
    constexpr float unit = 1.0f / LetterSize;
    return {.texels = {Vec2(at), Vec2(size)},
            .offset = Vec2(min.x, -max.y) * unit,
            .extent = Vec2(size) * unit,
            .isEmpty = false};
}

Font::Font(std::vector<FontFile> files) : impl_(std::make_unique<Impl>()) {
    if (files.empty()) throw FontError("A font needs at least one file.");
    for (FontFile& file : files) impl_->faces.push_back(OpenFace(impl_->library.get(), std::move(file)));

    FT_Face first = impl_->faces.front().face.get();
    float units = impl_->faces.front().Units();
    impl_->ascent = static_cast<float>(first->ascender) / units;
    impl_->descent = -static_cast<float>(first->descender) / units;
    auto* metrics = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(first, FT_SFNT_OS2));
    if (metrics && metrics->version >= 2 && metrics->sCapHeight > 0) {
        impl_->capitalHeight = static_cast<float>(metrics->sCapHeight) / units;
    }
}

Font::~Font() = default;

void Font::SetSprites(std::function<const Sprite*(std::string_view)> find) {
    impl_->findSprite = std::move(find);
    impl_->layouts.clear();
}

const Sprite* Font::FindSprite(std::string_view name) const {
    return impl_->findSprite ? impl_->findSprite(name) : nullptr;
}

std::shared_ptr<const TextLayout> Font::Layout(std::string_view text, const TextStyle& style) const {
    auto& layouts = impl_->layouts;
    if (auto found = layouts.find(LayoutKeyView{text, style}); found != layouts.end()) return found->second;
    // Clocks and counters make new texts all the time. What is still shown is held elsewhere as well.
    if (layouts.size() >= CachedLayouts) {
        std::erase_if(layouts, [](const auto& entry) { return entry.second.use_count() == 1; });
        if (layouts.size() >= CachedLayouts) layouts.clear();
    }
    auto layout = std::make_shared<const TextLayout>(TextComposer(*this, style).Compose(text));
    layouts.emplace(LayoutKey{std::string(text), style}, layout);
    return layout;
}

void Font::Prepare(std::u32string_view letters, int weight) const {
    std::vector<Shaped> shaped;
    Shape(letters, weight, shaped);
    for (const Shaped& letter : shaped) LetterOf(letter.face, letter.glyph);
}

float Font::CapitalHeight() const {
    return impl_->capitalHeight;
}

float Font::Ascent() const {
    return impl_->ascent;
}

float Font::Descent() const {
    return impl_->descent;
}

const Font::Letter& Font::LetterOf(uint16_t face, uint16_t glyph) const {
    Face& source = impl_->faces[face];
    auto found = source.letters.find(glyph);
    if (found == source.letters.end())
        found = source.letters.emplace(glyph, impl_->MakeLetter(source, glyph)).first;
    return found->second;
}

const std::shared_ptr<const PaintImage>& Font::Letters() const {
    return impl_->letters;
}

void Font::Shape(std::u32string_view text, int weight, std::vector<Shaped>& out) const {
    weight = impl_->NearestWeight(weight);
    hb_buffer_t* buffer = impl_->buffer.get();
    for (size_t start = 0; start < text.size();) {
        int face = impl_->FaceFor(text[start], weight);
        size_t end = start + 1;
        while (end < text.size() && impl_->FaceFor(text[end], weight) == face) ++end;

        const Face& source = impl_->faces[static_cast<size_t>(face)];
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()),
                            static_cast<int>(text.size()), static_cast<unsigned>(start),
                            static_cast<int>(end - start));
        // Letters run from left to right in every language that the game speaks.
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(source.shaper.get(), buffer, nullptr, 0);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; ++i) {
            out.push_back({.face = static_cast<uint16_t>(face),
                           .glyph = static_cast<uint16_t>(infos[i].codepoint),
                           .character = static_cast<int>(infos[i].cluster),
                           .advance = static_cast<float>(positions[i].x_advance) / source.Units(),
                           .offset = Vec2(positions[i].x_offset, -positions[i].y_offset) / source.Units()});
        }
        start = end;
    }
}

}  // namespace Engine
