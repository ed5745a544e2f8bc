#include "engine/ui/paint/PaintDevice.h"

#include <GLES3/gl3.h>

#include "engine/render/GlBuffer.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlState.h"
#include "engine/render/GlTexture.h"
#include "engine/ui/paint/PaintShaders.h"

namespace Engine {
namespace {

constexpr int ShaderCount = 5;

struct Program {
    GlProgram program;
    int screen;
    int texel;
    int straight;

    explicit Program(PaintShader shader)
        : program(Make(shader)),
          screen(program.Uniform("screen")),
          texel(program.Uniform("texel")),
          straight(program.Uniform("straight")) {
        program.SetSampler("image", 0);
    }

    static GlProgram Make(PaintShader shader) {
        static constexpr const char* Defines[ShaderCount] = {
            "#define BOX\n", "#define BOX\n#define PIE\n", "#define PICTURE\n",
            "#define PICTURE\n#define PIE\n", "#define GLYPH\n"};
        std::string defines = Defines[static_cast<int>(shader)];
        return GlProgram("interface", defines + PaintShaders::Vertex, defines + PaintShaders::Fragment);
    }
};

struct ImageOnCard {
    std::weak_ptr<const PaintImage> image;
    std::unique_ptr<GlTexture> texture;
    uint32_t version = 0;
};

struct ListOnCard {
    std::weak_ptr<const int> list;
    uint32_t build = 0;
    GlBuffer quads{GlBuffer::Kind::Vertices};
    std::vector<GlVertexArray> batches;
};

// The veil's steps use the frame's alpha, which is 1 before and after: see PaintBlend.
void SetBlend(PaintBlend blend) {
    bool colors = blend == PaintBlend::Over || blend == PaintBlend::VeilPaint;
    glColorMask(colors, colors, colors, GL_TRUE);
    switch (blend) {
        case PaintBlend::Over:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case PaintBlend::VeilFill:
            glBlendFunc(GL_ONE, GL_ZERO);
            break;
        case PaintBlend::VeilCut:
            glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case PaintBlend::VeilPaint:
            glBlendFuncSeparate(GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA, GL_ONE, GL_ZERO);
            break;
    }
}

}  // namespace

struct PaintDevice::Impl {
    std::array<std::unique_ptr<Program>, ShaderCount> programs;
    std::unordered_map<const PaintImage*, ImageOnCard> images;
    std::unordered_map<const DisplayList*, ListOnCard> lists;

    Program& ProgramFor(PaintShader shader) {
        std::unique_ptr<Program>& program = programs[static_cast<size_t>(shader)];
        if (!program) program = std::make_unique<Program>(shader);
        return *program;
    }

    const GlTexture& TextureOf(const std::shared_ptr<const PaintImage>& image) {
        if (const GlTexture* borrowed = image->Borrowed()) return *borrowed;
        ImageOnCard& entry = images[image.get()];
        if (entry.image.expired()) entry = {.image = image};  // another image lived at this address
        if (!entry.texture || entry.version != image->Version()) {
            entry.texture = image->Upload(std::move(entry.texture), entry.version);
            entry.version = image->Version();
        }
        return *entry.texture;
    }

    void UploadOneOf(const std::vector<std::shared_ptr<const PaintImage>>& ahead);
    ListOnCard& Upload(DisplayList& list);
    void ForgetTheGone() {
        std::erase_if(images, [](const auto& entry) { return entry.second.image.expired(); });
        std::erase_if(lists, [](const auto& entry) { return entry.second.list.expired(); });
    }
};

void PaintDevice::Impl::UploadOneOf(const std::vector<std::shared_ptr<const PaintImage>>& ahead) {
    const auto missing = std::ranges::find_if(ahead, [&](const auto& image) {
        const auto known = images.find(image.get());
        return known == images.end() || known->second.image.expired();
    });
    if (missing != ahead.end()) TextureOf(*missing);
}

ListOnCard& PaintDevice::Impl::Upload(DisplayList& list) {
    ListOnCard& card = lists[&list];
    bool isNew = card.list.expired();
    if (isNew) card.list = list.identity_;
    if (!isNew && card.build == list.build_ && !list.hasChanges_) return card;

    std::span batches(list.batches_.data(), list.batchCount_);
    size_t size = sizeof(PaintQuad);
    if (isNew || card.build != list.build_) {
        size_t total = 0;
        for (const auto& batch : batches) total += batch.quads.size();
        card.quads.Reserve(total * size);
        if (card.batches.size() < batches.size()) card.batches.resize(batches.size());
        size_t first = 0;
        for (size_t i = 0; i < batches.size(); ++i) {
            card.quads.Replace(first * size, std::span(std::as_const(batches[i].quads)));
            auto at = [&](size_t offset) { return first * size + offset; };
            using enum GlNumber;
            card.batches[i].ReadInstances(
                card.quads, size,
                {{0, 4, Float, at(offsetof(PaintQuad, place))},
                 {1, 4, Float, at(offsetof(PaintQuad, place) + offsetof(Affine, at))},
                 {2, 4, Float, at(offsetof(PaintQuad, form))},
                 {3, 4, Float, at(offsetof(PaintQuad, detail))},
                 {4, 4, UnitByte, at(offsetof(PaintQuad, top))},
                 {5, 4, UnitByte, at(offsetof(PaintQuad, bottom))},
                 {6, 4, UnitByte, at(offsetof(PaintQuad, line))},
                 {7, 1, Float, at(offsetof(PaintQuad, opacity))},
                 {8, 4, Float, at(offsetof(PaintQuad, clip))},
                 {9, 2, Float, at(offsetof(PaintQuad, clip) + offsetof(Clip, soft))}});
            first += batches[i].quads.size();
        }
        card.build = list.build_;
        ForgetTheGone();
    } else {
        size_t first = 0;
        for (const auto& batch : batches) {
            if (batch.changedFirst < batch.changedEnd) {
                std::span changed(&batch.quads[batch.changedFirst], batch.changedEnd - batch.changedFirst);
                card.quads.Replace((first + batch.changedFirst) * size, changed);
            }
            first += batch.quads.size();
        }
    }
    for (auto& batch : batches) batch.changedFirst = batch.changedEnd = 0;
    list.hasChanges_ = false;
    return card;
}

PaintDevice::PaintDevice() : impl_(std::make_unique<Impl>()) {}
PaintDevice::~PaintDevice() = default;

void PaintDevice::Draw(DisplayList& list) {
    if (const auto* ahead = std::exchange(list.ahead_, nullptr)) impl_->UploadOneOf(*ahead);
    if (list.batchCount_ == 0) return;
    ListOnCard& card = impl_->Upload(list);
    GlState{.blend = GlBlend::Premultiplied}.Apply();
    PaintBlend blend = PaintBlend::Over;
    for (size_t i = 0; i < list.batchCount_; ++i) {
        const DisplayList::Batch& batch = list.batches_[i];
        const Program& program = impl_->ProgramFor(batch.kind.shader);
        program.program.Use();
        GlProgram::Set(program.screen, list.screen_);
        if (batch.kind.image) {
            const GlTexture& texture = impl_->TextureOf(batch.kind.image);
            GlProgram::Set(program.texel, 1.0f / Vec2(texture.Size()));
            GlProgram::Set(program.straight, texture.IsStraight() ? 1.0f : 0.0f);
            texture.Bind(0);
        }
        if (batch.kind.blend != blend) SetBlend(blend = batch.kind.blend);
        card.batches[i].DrawStrip(4, static_cast<int>(batch.quads.size()));
    }
    if (blend != PaintBlend::Over) SetBlend(PaintBlend::Over);
}

}  // namespace Engine
