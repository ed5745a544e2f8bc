#include "engine/assets/Picture.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

Picture Pattern() {
    Picture picture(7, 5);
    for (size_t i = 0; i < picture.rgba.size(); ++i) picture.rgba[i] = static_cast<uint8_t>(i * 37 + 11);
    for (size_t i = 3; i < picture.rgba.size(); i += 4)
        picture.rgba[i] |= 1;  // colours under clear pixels may go
    return picture;
}

TEST(Picture, ComesBackFromBothFormatsAsItWas) {
    const Picture picture = Pattern();
    for (const auto& file : {EncodePng(picture), EncodeWebp(picture, 100)}) {
        const Picture back = DecodePicture(file, "pattern");
        EXPECT_EQ(back.width, 7);
        EXPECT_EQ(back.height, 5);
        EXPECT_EQ(back.rgba, picture.rgba);
    }
}

TEST(Picture, RefusesEveryBrokenFile) {
    for (const auto& file : {EncodePng(Pattern()), EncodeWebp(Pattern(), 100)}) {
        for (size_t length = 0; length + 12 < file.size(); ++length) {
            EXPECT_THROW(DecodePicture({file.data(), length}, "short"), PictureError) << length;
        }
    }
    const std::string text = "{\"not\": \"a picture\"}";
    EXPECT_THROW(DecodePicture({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, "text"),
                 PictureError);
}

TEST(Picture, TakesNoMemoryForAnAbsurdSize) {
    std::vector<uint8_t> file = EncodePng(Pattern());
    // Width and height follow the signature and the header's name; the checksum no longer fits, either.
    for (size_t i = 16; i < 24; ++i) file[i] = i % 4 == 0 ? 0x3F : 0xFF;
    EXPECT_THROW(DecodePicture(file, "absurd"), PictureError);
}

}  // namespace
}  // namespace Engine
