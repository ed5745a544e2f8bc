// An OpenGL object that is deleted with its holder. OpenGL calls themselves stay in source files, so nothing
// here includes OpenGL's header. All of it needs a current GraphicsContext, also for the destructor.
#pragma once

#include <cstdint>
#include <utility>

namespace Engine {

enum class GlKind : uint8_t { Buffer, VertexArray, Texture, Framebuffer, Renderbuffer, Program };

unsigned MakeGlName(GlKind kind);
void DeleteGlName(GlKind kind, unsigned name);

template <GlKind kind>
class GlObject {
public:
    GlObject() : name_(MakeGlName(kind)) {}
    GlObject(GlObject&& other) noexcept : name_(std::exchange(other.name_, 0)) {}
    GlObject& operator=(GlObject&& other) noexcept {
        std::swap(name_, other.name_);
        return *this;
    }
    ~GlObject() {
        if (name_) DeleteGlName(kind, name_);
    }

    unsigned Name() const { return name_; }

private:
    unsigned name_;
};

}  // namespace Engine
