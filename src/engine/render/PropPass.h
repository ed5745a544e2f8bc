// Draws the props of a world: one instanced draw for each kind and detail level. Only what the camera sees is
// sent, as finely as its size on the screen deserves.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/assets/ModelLibrary.h"
#include "engine/render/CameraView.h"
#include "engine/render/GlBuffer.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlTexture.h"
#include "engine/render/RenderWorld.h"

namespace Engine {

class PropPass {
public:
    explicit PropPass(const ModelLibrary& library);

    // Chooses what to draw; both draws below show that choice.
    void Collect(const RenderWorld& world, const CameraView& camera, float shadowDistance);
    // The outlines that the sun throws on the ground, into a one-channel surface.
    void DrawShadows() const;
    void Draw() const;

    int Drawn() const { return static_cast<int>(sorted_.size()); }

private:
    struct Piece {
        int firstIndex;
        int indices;
        int upperIndices;
    };
    struct UploadedModel {
        GlBuffer vertices{GlBuffer::Kind::Vertices};
        GlBuffer indices{GlBuffer::Kind::Indices};
        mutable GlVertexArray layout;
        std::vector<Piece> levels;
        int skin = 0;
    };
    struct Batch {
        const UploadedModel* model;
        int level;
        bool upright;
        int first;
        int count;
    };
    struct Seen {
        int prop;
        int bucket;
    };

    const UploadedModel& Uploaded(const Model& model);
    int SkinSlot(int layer);
    void DrawBatch(const Batch& batch, int level) const;

    const ModelLibrary& library_;
    GlProgram program_;
    int skinUniform_;
    GlProgram shadowProgram_;
    std::unordered_map<const Model*, std::unique_ptr<UploadedModel>> models_;
    std::unique_ptr<GlTexture> skins_;
    std::vector<int> skinLayers_;  // which of the library's skins lies in each slot of the texture
    size_t skinSlots_ = 0;

    GlBuffer instances_{GlBuffer::Kind::Vertices};
    std::vector<const UploadedModel*> kinds_;
    std::vector<Seen> seen_;
    std::vector<int> starts_;
    std::vector<RenderWorld::Instance> sorted_;
    std::vector<Batch> batches_;
};

}  // namespace Engine
