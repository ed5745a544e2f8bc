// An OpenGL object that is deleted with its holder. OpenGL calls themselves stay in source files, so nothing
// here includes OpenGL's header. All of it needs a current GraphicsContext, also for the destructor.
#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>

namespace Engine {

enum class GlKind : uint8_t { Buffer, VertexArray, Texture, Framebuffer, Renderbuffer, Program };

// What everything on the card takes: textures, buffers and surfaces.
inline size_t glBytes = 0;

unsigned MakeGlName(GlKind kind);
void DeleteGlName(GlKind kind, unsigned name);

template <GlKind kind>
class GlObject {
public:
    GlObject() : name_(MakeGlName(kind)) {}
    GlObject(GlObject&& other) noexcept
        : name_(std::exchange(other.name_, 0)), bytes_(std::exchange(other.bytes_, 0)) {}
    GlObject& operator=(GlObject&& other) noexcept {
        std::swap(name_, other.name_);
        std::swap(bytes_, other.bytes_);
        return *this;
    }
    ~GlObject() {
        if (name_) DeleteGlName(kind, name_);
        SetBytes(0);
    }

    unsigned Name() const { return name_; }
    // What it takes on the card from now on.
    void SetBytes(size_t bytes) { glBytes += bytes - std::exchange(bytes_, bytes); }

private:
    unsigned name_;
    size_t bytes_ = 0;
};

}  // namespace Engine
