// Draws the props of a world: one instanced draw for each kind and detail level, and one for all shadows. Only
// what the camera sees is sent, as finely as its size on the screen deserves.
#pragma once

#include <memory>
#include <optional>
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
        UploadedModel(const ModelLibrary::Look& look, int picture);

        GlBuffer vertices{GlBuffer::Kind::Vertices};
        GlBuffer indices{GlBuffer::Kind::Indices};
        mutable GlVertexArray layout;
        std::vector<Piece> levels;
        GlTexture skin;
        std::vector<Vec3> shadow;  // its triangles' corners
        uint16_t shadowId = 0;     // 1 more than the first of them among those of all kinds
        int lastUse;               // the picture that showed it last
    };
    struct Batch {
        const UploadedModel* model;
        int level;
        bool upright;
        int first;
        int count;

        int Triangles() const;
    };
    struct Seen {
        int prop;
        int bucket;
    };

    // Of everything in the world that isn't hidden; uploads what is missing.
    void FindKinds(const RenderWorld& world);
    void Upload(const std::vector<const Model*>& missing);
    void FillBatches();
    void ForgetTheUnused();
    void GatherShadows();

    const ModelLibrary& library_;
    GlProgram program_;
    GlProgram shadowProgram_;
    GlVertexArray shadowLayout_;
    std::optional<GlTexture> shadowCorners_;  // of all kinds on the card
    int shadowVertices_ = 0;                  // the most that a kind of this picture has
    std::unordered_map<const Model*, std::unique_ptr<UploadedModel>> models_;
    int pictures_ = 0;  // drawn so far

    GlBuffer instances_{GlBuffer::Kind::Vertices};
    std::vector<char> isShown_;                // each of the world's kinds
    std::vector<const UploadedModel*> kinds_;  // null for those that the world has no thing of
    std::vector<Seen> seen_;
    std::vector<int> starts_;
    std::vector<RenderWorld::Instance> sorted_;
    std::vector<Batch> batches_;
};

}  // namespace Engine
