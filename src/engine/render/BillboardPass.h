// Draws the billboards of a world in their order: one instanced draw for each run that shares sheet and
// blending.
#pragma once

#include <map>
#include <string>

#include "engine/render/CameraView.h"
#include "engine/render/GlBuffer.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlTexture.h"
#include "engine/render/RenderWorld.h"

namespace Engine {

class BillboardPass {
public:
    BillboardPass();
    void Draw(const RenderWorld& world, const CameraView& camera);

private:
    struct Instance {
        Vec3 position;
        Vec3 right, up;  // half the billboard's sides
        uint16_t part[4];
        uint8_t color[4];
    };

    GlProgram program_;
    GlBuffer instances_{GlBuffer::Kind::Vertices};
    GlVertexArray layout_;
    std::vector<Instance> packed_;
    const GlTexture& Uploaded(const RenderWorld::Sheet& sheet);

    std::map<std::string, GlTexture> sheets_;
};

}  // namespace Engine
