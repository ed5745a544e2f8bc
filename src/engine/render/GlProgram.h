// A shader program. The texts start without a version line; both get OpenGL ES 3's and high precision. Ask
// for a uniform's place once, when the program is made, and set it by that place while drawing:
//
//     GlProgram program("panel", vertexText, fragmentText);
//     const int tint = program.Uniform("tint");
//     program.Use();
//     GlProgram::Set(tint, Color::Rgb(0x2C1B66));
#pragma once

#include <string_view>

#include "engine/base/Math.h"
#include "engine/render/GlObject.h"

namespace Engine {

class GlProgram {
public:
    // Throws GraphicsError with the compiler's own message.
    GlProgram(std::string_view name, std::string_view vertex, std::string_view fragment);

    void Use() const;
    // -1 for a uniform that the shaders don't use; setting that does nothing.
    int Uniform(const char* name) const;
    // Ties a uniform block to a slot of GlBuffer::BindSlot.
    void SetBlock(const char* name, int slot) const;
    // Ties a sampler to a unit of GlTexture::Bind, for good. Uses the program.
    void SetSampler(const char* name, int unit) const;

    // These hold for the program in use.
    static void Set(int uniform, int value);
    static void Set(int uniform, float value);
    static void Set(int uniform, Vec2 value);
    static void Set(int uniform, const Vec3& value);
    static void Set(int uniform, const Vec4& value);
    static void Set(int uniform, const Color& value);
    static void Set(int uniform, const Mat4& value);

private:
    GlObject<GlKind::Program> program_;
};

}  // namespace Engine
