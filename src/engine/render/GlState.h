// The few switches that passes turn. Each pass sets all of them, so none depends on what ran before.
#pragma once

#include <cstdint>

namespace Engine {

enum class GlBlend : uint8_t {
    None,
    Premultiplied,  // colours already multiplied by alpha
};

struct GlState {
    GlBlend blend = GlBlend::None;
    bool depthTest = false;
    bool depthWrite = false;
    bool cullBack = false;
    bool mirrored = false;  // the projection turns the picture over, and with it what is the back

    void Apply() const;
};

}  // namespace Engine
