#include "engine/render/GlBuffer.h"

#include <GLES3/gl3.h>

namespace Engine {
namespace {

GLenum TargetOf(GlBuffer::Kind kind) {
    switch (kind) {
        case GlBuffer::Kind::Vertices:
            return GL_ARRAY_BUFFER;
        case GlBuffer::Kind::Indices:
            return GL_ELEMENT_ARRAY_BUFFER;
        case GlBuffer::Kind::Uniforms:
            return GL_UNIFORM_BUFFER;
    }
    return GL_ARRAY_BUFFER;
}

struct NumberFormat {
    GLenum type;
    GLboolean normalized;
};

NumberFormat FormatOf(GlNumber number) {
    switch (number) {
        case GlNumber::Float:
            return {GL_FLOAT, GL_FALSE};
        case GlNumber::HalfFloat:
            return {GL_HALF_FLOAT, GL_FALSE};
        case GlNumber::UnitByte:
            return {GL_UNSIGNED_BYTE, GL_TRUE};
        case GlNumber::SignedUnitByte:
            return {GL_BYTE, GL_TRUE};
        case GlNumber::UnitShort:
            return {GL_UNSIGNED_SHORT, GL_TRUE};
        case GlNumber::SignedUnitShort:
            return {GL_SHORT, GL_TRUE};
        case GlNumber::Byte:
            return {GL_UNSIGNED_BYTE, GL_FALSE};
        case GlNumber::Short:
            return {GL_UNSIGNED_SHORT, GL_FALSE};
    }
    return {GL_FLOAT, GL_FALSE};
}

uint64_t drawCount = 0;

}  // namespace

void GlBuffer::Bind() const {
    glBindBuffer(TargetOf(kind_), buffer_.Name());
}

void GlBuffer::BindSlot(int slot) const {
    glBindBufferBase(GL_UNIFORM_BUFFER, slot, buffer_.Name());
}

void GlBuffer::Write(std::span<const std::byte> bytes, bool stream) {
    // An index buffer would otherwise tie itself to the vertex array that was bound last.
    if (kind_ == Kind::Indices) glBindVertexArray(0);
    Bind();
    GLenum target = TargetOf(kind_);
    if (!stream) {
        buffer_.SetBytes(capacity_ = bytes.size());
        glBufferData(target, static_cast<GLsizeiptr>(bytes.size()), bytes.data(), GL_STATIC_DRAW);
        return;
    }
    // Fresh memory each time: the driver keeps the old piece until the card has read it.
    buffer_.SetBytes(capacity_ = std::max(capacity_, bytes.size()));
    glBufferData(target, static_cast<GLsizeiptr>(capacity_), nullptr, GL_STREAM_DRAW);
    glBufferSubData(target, 0, static_cast<GLsizeiptr>(bytes.size()), bytes.data());
}

void GlBuffer::Reserve(size_t bytes) {
    Bind();
    buffer_.SetBytes(capacity_ = std::max(capacity_, bytes));
    glBufferData(TargetOf(kind_), static_cast<GLsizeiptr>(capacity_), nullptr, GL_DYNAMIC_DRAW);
}

void GlBuffer::WriteAt(size_t offset, std::span<const std::byte> bytes) {
    Bind();
    glBufferSubData(TargetOf(kind_), static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(bytes.size()),
                    bytes.data());
}

void GlVertexArray::Read(const GlBuffer& buffer, size_t recordSize,
                         std::initializer_list<GlAttribute> attributes) {
    Point(buffer, recordSize, attributes, 0, 0);
}

void GlVertexArray::ReadInstances(const GlBuffer& buffer, size_t recordSize,
                                  std::initializer_list<GlAttribute> attributes, int firstRecord) {
    Point(buffer, recordSize, attributes, firstRecord * recordSize, 1);
}

void GlVertexArray::Point(const GlBuffer& buffer, size_t recordSize,
                          std::initializer_list<GlAttribute> attributes, size_t start, unsigned divisor) {
    glBindVertexArray(array_.Name());
    buffer.Bind();
    for (const GlAttribute& attribute : attributes) {
        auto [type, normalized] = FormatOf(attribute.number);
        glEnableVertexAttribArray(attribute.location);
        glVertexAttribPointer(attribute.location, attribute.components, type, normalized,
                              static_cast<GLsizei>(recordSize),
                              reinterpret_cast<const void*>(start + attribute.offset));
        glVertexAttribDivisor(attribute.location, divisor);
    }
    glBindVertexArray(0);
}

void GlVertexArray::ReadIndices(const GlBuffer& indices) {
    glBindVertexArray(array_.Name());
    indices.Bind();
    glBindVertexArray(0);
}

uint64_t GlVertexArray::DrawCount() {
    return drawCount;
}

void GlVertexArray::Draw(int vertices, int instances) const {
    glBindVertexArray(array_.Name());
    ++drawCount;
    glDrawArraysInstanced(GL_TRIANGLES, 0, vertices, instances);
}

void GlVertexArray::DrawIndexed(int firstIndex, int indices, int instances) const {
    glBindVertexArray(array_.Name());
    ++drawCount;
    glDrawElementsInstanced(GL_TRIANGLES, indices, GL_UNSIGNED_SHORT,
                            reinterpret_cast<const void*>(firstIndex * sizeof(uint16_t)), instances);
}

void GlVertexArray::DrawStrip(int vertices, int instances) const {
    glBindVertexArray(array_.Name());
    ++drawCount;
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, vertices, instances);
}

}  // namespace Engine
