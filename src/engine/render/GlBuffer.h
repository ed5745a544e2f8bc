// Numbers on the graphics card, and how a vertex shader reads them:
//
//     GlBuffer corners(GlBuffer::Kind::Vertices);
//     corners.Store(std::span(quad));
//     GlVertexArray layout;
//     layout.Read(corners, sizeof(Corner), {{0, 2, GlNumber::Float, offsetof(Corner, position)},
//                                           {1, 4, GlNumber::UnitByte, offsetof(Corner, color)}});
//     layout.DrawStrip(4);
#pragma once

#include <cstddef>
#include <initializer_list>
#include <span>

#include "engine/render/GlObject.h"

namespace Engine {

class GlBuffer {
public:
    enum class Kind : uint8_t { Vertices, Indices, Uniforms };

    explicit GlBuffer(Kind kind) : kind_(kind) {}

    // For what stays: written once, drawn often.
    template <class T, size_t n>
    void Store(std::span<T, n> items) {
        Write(std::as_bytes(items), false);
    }
    // For what each frame writes anew. The card may still be reading the last frame's numbers.
    template <class T, size_t n>
    void Stream(std::span<T, n> items) {
        Write(std::as_bytes(items), true);
    }

    // For long lists of which little changes: room for that many bytes, then writes into it.
    void Reserve(size_t bytes);
    template <class T, size_t n>
    void Replace(size_t offset, std::span<T, n> items) {
        WriteAt(offset, std::as_bytes(items));
    }

    void Bind() const;
    // Uniform buffers only: lends the numbers to every program that names the slot.
    void BindSlot(int slot) const;

private:
    void Write(std::span<const std::byte> bytes, bool stream);
    void WriteAt(size_t offset, std::span<const std::byte> bytes);

    GlObject<GlKind::Buffer> buffer_;
    Kind kind_;
    size_t capacity_ = 0;
};

// How a number is stored. The Unit kinds arrive in the shader as 0 to 1, or -1 to 1 when signed.
enum class GlNumber : uint8_t {
    Float,
    HalfFloat,
    UnitByte,
    SignedUnitByte,
    UnitShort,
    SignedUnitShort,
    Byte,
    Short
};

struct GlAttribute {
    int location;
    int components;
    GlNumber number;
    size_t offset;
};

class GlVertexArray {
public:
    // Reads attributes from a buffer of records, a new record for each vertex.
    void Read(const GlBuffer& buffer, size_t recordSize, std::initializer_list<GlAttribute> attributes);
    // The same with a new record for each instance, from a chosen first one.
    void ReadInstances(const GlBuffer& buffer, size_t recordSize,
                       std::initializer_list<GlAttribute> attributes, int firstRecord = 0);
    void ReadIndices(const GlBuffer& indices);

    // Triangles; indices are 16 bits wide.
    void Draw(int vertices, int instances = 1) const;
    void DrawIndexed(int firstIndex, int indices, int instances = 1) const;
    void DrawStrip(int vertices, int instances = 1) const;
    // How often something was drawn since the program began: what a frame costs a phone's processor.
    static uint64_t DrawCount();

private:
    void Point(const GlBuffer& buffer, size_t recordSize, std::initializer_list<GlAttribute> attributes,
               size_t start, unsigned divisor);

    GlObject<GlKind::VertexArray> array_;
};

}  // namespace Engine
