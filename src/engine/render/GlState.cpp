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
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Switch(GL_DEPTH_TEST, depthTest);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(depthWrite);
    Switch(GL_CULL_FACE, cullBack);
    glFrontFace(mirrored ? GL_CW : GL_CCW);
}

}  // namespace Engine
