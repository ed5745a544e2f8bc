#include "engine/platform/GraphicsContext.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(GraphicsContext, DrawsWithoutADisplayWithRowsFromTheTop) {
    auto graphics = GraphicsContext::Offscreen(64, 64);
    for (IVec2 size : {IVec2(64, 64), IVec2(540, 960), IVec2(3, 5)}) {
        graphics->SetSize(size.x, size.y);
        graphics->Begin(Color::Rgb(0x204060));
        glEnable(GL_SCISSOR_TEST);
        glScissor(0, size.y - 1, 1, 1);  // the pixel in the upper left corner
        glClearColor(1, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        Picture picture = graphics->ReadPicture();
        ASSERT_EQ(IVec2(picture.width, picture.height), size);
        EXPECT_EQ(picture.At(0, 0)[0], 255);
        EXPECT_EQ(picture.At(1, 0)[0], 0x20);
        EXPECT_EQ(picture.At(size.x - 1, size.y - 1)[2], 0x60);
    }
    EXPECT_THROW(graphics->SetSize(0, 10), GraphicsError);
    EXPECT_THROW(graphics->SetSize(1 << 20, 10), GraphicsError);
}

}  // namespace
}  // namespace Engine
