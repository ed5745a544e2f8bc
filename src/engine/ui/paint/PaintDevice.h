// Draws display lists. Holds what the graphics card keeps of them: programs, images and lists of quads. It
// belongs to one GraphicsContext and ends before it.
#pragma once

#include <memory>

#include "engine/ui/paint/DisplayList.h"

namespace Engine {

class PaintDevice {
public:
    PaintDevice();
    ~PaintDevice();
    PaintDevice(const PaintDevice&) = delete;
    PaintDevice& operator=(const PaintDevice&) = delete;

    // Over what the bound frame already shows. The list's screen fills the whole viewport.
    void Draw(DisplayList& list);

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace Engine
