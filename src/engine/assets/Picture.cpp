#include "engine/assets/Picture.h"

#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <algorithm>

namespace Engine {

namespace {

constexpr int LargestSide = 8192;

Picture EmptyPicture(int64_t width, int64_t height, const std::string& name) {
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide) {
        throw PictureError(fmt::format("Picture {} has {} x {} pixels; at most {} a side can be read", name,
                                       width, height, LargestSide));
    }
    return Picture(static_cast<int>(width), static_cast<int>(height));
}

Picture DecodePng(std::span<const uint8_t> file, const std::string& name) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    struct Release {
        png_image* image;
        ~Release() { png_image_free(image); }
    } release{&image};
    if (png_image_begin_read_from_memory(&image, file.data(), file.size())) {
        image.format = PNG_FORMAT_RGBA;
        Picture picture = EmptyPicture(image.width, image.height, name);
        if (png_image_finish_read(&image, nullptr, picture.rgba.data(), 0, nullptr)) return picture;
    }
    throw PictureError(fmt::format("Picture {} is a broken PNG file: {}", name, image.message));
}

Picture DecodeWebp(std::span<const uint8_t> file, const std::string& name) {
    int width = 0, height = 0;
    if (WebPGetInfo(file.data(), file.size(), &width, &height)) {
        Picture picture = EmptyPicture(width, height, name);
        if (WebPDecodeRGBAInto(file.data(), file.size(), picture.rgba.data(), picture.rgba.size(),
                               width * 4)) {
            return picture;
        }
    }
    throw PictureError(fmt::format("Picture {} is a broken WebP file", name));
}

bool StartsWith(std::span<const uint8_t> file, std::string_view magic) {
    return file.size() >= magic.size() &&
           std::equal(magic.begin(), magic.end(), file.begin(),
                      [](char a, uint8_t b) { return static_cast<uint8_t>(a) == b; });
}

}  // namespace

Picture DecodePicture(std::span<const uint8_t> file, const std::string& name) {
    if (StartsWith(file, "\x89PNG")) return DecodePng(file, name);
    if (StartsWith(file, "RIFF")) return DecodeWebp(file, name);
    throw PictureError(fmt::format("Picture {} is neither PNG nor WebP ({} bytes)", name, file.size()));
}

std::vector<uint8_t> EncodePng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.rgba.data(), 0, nullptr)) {
        throw PictureError(fmt::format("A picture of {} x {} pixels can't be written as PNG: {}",
                                       picture.width, picture.height, image.message));
    }
    file.resize(size);
    return file;
}

std::vector<uint8_t> EncodeWebp(const Picture& picture, float quality) {
    WebPConfig config;
    WebPPicture image;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&image))
        throw PictureError("libwebp has another version");
    config.quality = quality;
    config.lossless = quality >= 100.0f;
    config.method = 1;  // quick; the files are hardly larger
    image.use_argb = config.lossless;
    image.width = picture.width;
    image.height = picture.height;
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    image.writer = WebPMemoryWrite;
    image.custom_ptr = &writer;
    const bool written =
        WebPPictureImportRGBA(&image, picture.rgba.data(), picture.width * 4) && WebPEncode(&config, &image);
    std::vector<uint8_t> file(writer.mem, writer.mem + writer.size);
    WebPPictureFree(&image);
    WebPMemoryWriterClear(&writer);
    if (!written) {
        throw PictureError(fmt::format("A picture of {} x {} pixels can't be written as WebP: error {}",
                                       picture.width, picture.height, static_cast<int>(image.error_code)));
    }
    return file;
}

void MultiplyByAlpha(Picture& picture) {
    for (size_t i = 0; i < picture.rgba.size(); i += 4) {
        uint8_t* pixel = &picture.rgba[i];
        for (int c = 0; c < 3; ++c) pixel[c] = static_cast<uint8_t>((pixel[c] * pixel[3] + 127) / 255);
    }
}

}  // namespace Engine
