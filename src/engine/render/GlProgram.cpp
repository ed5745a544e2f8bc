#include "engine/render/GlProgram.h"

#include <GLES3/gl3.h>

#include "engine/platform/GraphicsContext.h"

namespace Engine {
namespace {

constexpr std::string_view Head =
    "#version 300 es\n"
    "precision highp float;\n"
    "precision highp int;\n"
    "#line 1\n";

class Shader {
public:
    Shader(std::string_view program, GLenum kind, std::string_view text) : name_(glCreateShader(kind)) {
        const char* parts[] = {Head.data(), text.data()};
        const GLint lengths[] = {static_cast<GLint>(Head.size()), static_cast<GLint>(text.size())};
        glShaderSource(name_, 2, parts, lengths);
        glCompileShader(name_);
        GLint done = 0;
        glGetShaderiv(name_, GL_COMPILE_STATUS, &done);
        if (done) return;
        char message[1024] = "";
        glGetShaderInfoLog(name_, sizeof(message), nullptr, message);
        glDeleteShader(name_);
        throw GraphicsError(fmt::format("The {} shader of '{}' can't be compiled: {}",
                                        kind == GL_VERTEX_SHADER ? "vertex" : "fragment", program, message));
    }
    ~Shader() { glDeleteShader(name_); }
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    GLuint Name() const { return name_; }

private:
    GLuint name_;
};

}  // namespace

GlProgram::GlProgram(std::string_view name, std::string_view vertex, std::string_view fragment) {
    Shader vertexShader(name, GL_VERTEX_SHADER, vertex);
    Shader fragmentShader(name, GL_FRAGMENT_SHADER, fragment);
    glAttachShader(program_.Name(), vertexShader.Name());
    glAttachShader(program_.Name(), fragmentShader.Name());
    glLinkProgram(program_.Name());
    GLint done = 0;
    glGetProgramiv(program_.Name(), GL_LINK_STATUS, &done);
    if (done) return;
    char message[1024] = "";
    glGetProgramInfoLog(program_.Name(), sizeof(message), nullptr, message);
    throw GraphicsError(fmt::format("The shaders of '{}' don't fit together: {}", name, message));
}

void GlProgram::Use() const {
    glUseProgram(program_.Name());
}

int GlProgram::Uniform(const char* name) const {
    return glGetUniformLocation(program_.Name(), name);
}

void GlProgram::SetBlock(const char* name, int slot) const {
    GLuint block = glGetUniformBlockIndex(program_.Name(), name);
    if (block != GL_INVALID_INDEX) glUniformBlockBinding(program_.Name(), block, slot);
}

void GlProgram::SetSampler(const char* name, int unit) const {
    Use();
    Set(Uniform(name), unit);
}

void GlProgram::Set(int uniform, int value) {
    glUniform1i(uniform, value);
}
void GlProgram::Set(int uniform, float value) {
    glUniform1f(uniform, value);
}
void GlProgram::Set(int uniform, Vec2 value) {
    glUniform2f(uniform, value.x, value.y);
}
void GlProgram::Set(int uniform, const Vec3& value) {
    glUniform3f(uniform, value.x, value.y, value.z);
}
void GlProgram::Set(int uniform, const Vec4& value) {
    glUniform4f(uniform, value.x, value.y, value.z, value.w);
}
void GlProgram::Set(int uniform, const Color& value) {
    glUniform4f(uniform, value.r, value.g, value.b, value.a);
}
void GlProgram::Set(int uniform, const Mat4& value) {
    glUniformMatrix4fv(uniform, 1, GL_FALSE, &value[0][0]);
}

}  // namespace Engine
