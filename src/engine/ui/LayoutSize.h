// What a layout group asks of its children. See Layout.h.
#pragma once

#include <cstdint>

namespace Engine {

class SceneObject;

enum class Axis : uint8_t { X, Y };

// A component whose content has a size of its own, such as a text. Widths are asked first, heights then at
// the width that the rectangle has got.
class ISizedContent {
public:
    virtual ~ISizedContent() = default;
    virtual float PreferredAlong(Axis axis) const = 0;
};

// Tells the layout groups above that an object's content wishes another size.
void MarkLayout(SceneObject& object);

}  // namespace Engine
