#include "engine/render/GlObject.h"

#include <GLES3/gl3.h>

namespace Engine {

unsigned MakeGlName(GlKind kind) {
    GLuint name = 0;
    switch (kind) {
        case GlKind::Buffer:
            glGenBuffers(1, &name);
            break;
        case GlKind::VertexArray:
            glGenVertexArrays(1, &name);
            break;
        case GlKind::Texture:
            glGenTextures(1, &name);
            break;
        case GlKind::Framebuffer:
            glGenFramebuffers(1, &name);
            break;
        case GlKind::Renderbuffer:
            glGenRenderbuffers(1, &name);
            break;
        case GlKind::Program:
            name = glCreateProgram();
            break;
    }
    return name;
}

void DeleteGlName(GlKind kind, unsigned name) {
    switch (kind) {
        case GlKind::Buffer:
            glDeleteBuffers(1, &name);
            break;
        case GlKind::VertexArray:
            glDeleteVertexArrays(1, &name);
            break;
        case GlKind::Texture:
            glDeleteTextures(1, &name);
            break;
        case GlKind::Framebuffer:
            glDeleteFramebuffers(1, &name);
            break;
        case GlKind::Renderbuffer:
            glDeleteRenderbuffers(1, &name);
            break;
        case GlKind::Program:
            glDeleteProgram(name);
            break;
    }
}

}  // namespace Engine
