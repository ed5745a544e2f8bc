#include "engine/render/GlState.h"

#include <GLES3/gl3.h>

namespace Engine {
namespace {

void Switch(GLenum what, bool on) {
    on ? glEnable(what) : glDisable(what);
}

}  // namespace

void GlState::Apply() const {
    Switch(GL_BLEND, blend != GlBlend::None);
    // Alpha is kept whole, so that a picture drawn into a texture can be laid over others.
    switch (blend) {
        case GlBlend::None:
            break;
        case GlBlend::Alpha:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case GlBlend::Premultiplied:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case GlBlend::Add:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
            break;
    }
    Switch(GL_DEPTH_TEST, depthTest);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(depthWrite);
    Switch(GL_CULL_FACE, cullBack);
}

}  // namespace Engine
