// Draws the surfaces of a world, and the opening with its wall and rim.
#pragma once

#include "engine/render/GlBuffer.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlTexture.h"
#include "engine/render/RenderWorld.h"
#include "engine/render/UploadCache.h"

namespace Engine {

class GroundPass {
public:
    GroundPass();

    // `shadows` covers the picture: 0 in the light, 1 in the shade.
    void DrawSurfaces(const RenderWorld& world, const GlTexture& shadows);
    void DrawOpening() const;
    void Sweep();

private:
    struct UploadedMesh {
        explicit UploadedMesh(const Mesh& mesh);
        GlBuffer vertices{GlBuffer::Kind::Vertices};
        GlBuffer indices{GlBuffer::Kind::Indices};
        GlVertexArray layout;
        int count;
    };
    struct SurfaceProgram {
        explicit SurfaceProgram(bool hasOpening);
        GlProgram program;
        int toWorld, normalToWorld, color, pattern, gloss, shadowed;
    };

    SurfaceProgram whole_{false}, pierced_{true};
    GlProgram wallProgram_, rimProgram_;
    UploadCache<Mesh, UploadedMesh> meshes_;
    UploadCache<Picture, GlTexture> patterns_;
    GlTexture plain_;
    UploadedMesh wall_, rim_;
};

}  // namespace Engine
