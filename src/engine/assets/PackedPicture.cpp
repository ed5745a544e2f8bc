// The encoder is our own, as none could be had that does all this: Debian has one for the older format without
// alpha, and one for a newer format that the cards of many cheap phones don't know; the rest are programs for a
// single kind of machine. A block is packed as a slope of colour, or as two halves that differ in their light
// from one colour each, whichever comes nearer.
#include "engine/assets/PackedPicture.h"

#include <array>

#include "engine/base/Math.h"

namespace Engine {
namespace {

constexpr int Modifiers[8][4] = {{2, 8, -2, -8},       {5, 17, -5, -17},    {9, 29, -9, -29},
                                 {13, 42, -13, -42},   {18, 60, -18, -60},  {24, 80, -24, -80},
                                 {33, 106, -33, -106}, {47, 183, -47, -183}};
constexpr int AlphaModifiers[16][8] = {
    {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
    {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
    {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
    {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
    {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
    {-3, -5, -7, -9, 2, 4, 6, 8}};

using Block = std::array<Vec4, 16>;  // 0 to 255; pixel x, y is number x * 4 + y

struct Attempt {
    float error = std::numeric_limits<float>::max();
    uint64_t bits = 0;
};

// The nearest of the values that so many bits can hold, and that value from 0 to 255.
int Quantized(float value, int bits) {
    const int most = (1 << bits) - 1;
    return std::clamp(static_cast<int>(std::lround(value * most / 255)), 0, most);
}
float Expanded(int value, int bits) {
    return static_cast<float>(value << (8 - bits) | value >> (2 * bits - 8));
}

float ErrorOf(const Vec3& wanted, const Vec3& got) {
    const Vec3 off = wanted - glm::clamp(got, 0.0f, 255.0f);
    return glm::dot(off, off);
}

// A slope of colour over the whole block: most of a smooth picture.
Attempt PackSlope(const Block& block) {
    Vec3 mean(0), right(0), down(0);
    for (int i = 0; i < 16; ++i) {
        const Vec3 color(block[i]);
        mean += color / 16.0f;
        right += color * (static_cast<float>(i / 4) - 1.5f) / 20.0f;
        down += color * (static_cast<float>(i % 4) - 1.5f) / 20.0f;
    }
    const Vec3 first = mean - 1.5f * (right + down);
    uint64_t corner[3][3];  // upper left, right, lower; red, green, blue
    Vec3 shown[3];
    for (int i = 0; i < 3; ++i) {
        const Vec3 color = i == 0 ? first : first + 4.0f * (i == 1 ? right : down);
        for (int c = 0; c < 3; ++c) {
            const int bits = c == 1 ? 7 : 6;
            corner[i][c] = static_cast<uint64_t>(Quantized(color[c], bits));
            shown[i][c] = Expanded(static_cast<int>(corner[i][c]), bits);
        }
    }
    Attempt attempt{.error = 0};
    for (int i = 0; i < 16; ++i) {
        const float x = static_cast<float>(i / 4) / 4, y = static_cast<float>(i % 4) / 4;
        attempt.error += ErrorOf(Vec3(block[i]), glm::floor(shown[0] + x * (shown[1] - shown[0]) +
                                                            y * (shown[2] - shown[0]) + 0.5f));
    }
    const auto& [o, h, v] = corner;
    uint64_t red = o[0] << 1 | o[1] >> 6, green = (o[1] & 63) << 1 | o[2] >> 5;
    // The card takes a block for a slope when only its blue, read as a colour and a step from it, leaves the
    // range of colours. The bits left over see to that.
    for (uint64_t* byte : {&red, &green}) {
        if ((*byte & 4) && (*byte >> 3) + (*byte & 7) < 8) *byte |= 128;
    }
    const uint64_t high = o[2] >> 3 & 3, low = o[2] >> 1 & 3;
    const uint64_t blue = high << 3 | low | (high + low > 3 ? 0xE0 : 4);
    attempt.bits = red << 56 | green << 48 | blue << 40 | (o[2] & 1) << 39 | (h[0] >> 1) << 34 | 1ull << 33 |
                   (h[0] & 1) << 32 | h[1] << 25 | h[2] << 19 | v[0] << 13 | v[1] << 6 | v[2];
    return attempt;
}

struct Half {
    float error = std::numeric_limits<float>::max();
    std::array<int, 3> color{};
    uint64_t table = 0;
    uint64_t choices = 0;
};

// Eight pixels that differ in their light from one colour.
Half PackHalf(const Block& block, const std::array<int, 8>& pixels, int bits) {
    Vec3 mean(0);
    for (int pixel : pixels) mean += Vec3(block[pixel]) / 8.0f;
    Half best;
    for (int table = 0; table < 8; ++table) {
        Vec3 wanted = mean;
        std::array<int, 3> last{-1, -1, -1};
        for (int round = 0; round < 4; ++round) {
            Half half{.error = 0, .table = static_cast<uint64_t>(table)};
            Vec3 base;
            for (int c = 0; c < 3; ++c) {
                half.color[c] = Quantized(wanted[c], bits);
                base[c] = Expanded(half.color[c], bits);
            }
            if (half.color == last) break;
            last = half.color;
            float shift = 0;
            for (int pixel : pixels) {
                float least = std::numeric_limits<float>::max();
                uint64_t choice = 0;
                for (uint64_t i = 0; i < 4; ++i) {
                    const float error =
                        ErrorOf(Vec3(block[pixel]), base + static_cast<float>(Modifiers[table][i]));
                    if (error < least) least = error, choice = i;
                }
                half.error += least;
                half.choices |= (choice & 1) << pixel | (choice >> 1) << (pixel + 16);
                shift += static_cast<float>(Modifiers[table][choice]) / 8;
            }
            wanted = mean - shift;
            if (half.error < best.error) best = half;
        }
    }
    return best;
}

Attempt PackHalves(const Block& block, bool isLying) {
    std::array<int, 8> pixels[2];
    for (int i = 0, count[2] = {}; i < 16; ++i) {
        const int side = (isLying ? i % 4 : i / 4) / 2;
        pixels[side][count[side]++] = i;
    }
    Attempt best;
    // Either the second colour is near the first, or both are coarser.
    for (int bits : {5, 4}) {
        const Half a = PackHalf(block, pixels[0], bits), b = PackHalf(block, pixels[1], bits);
        uint64_t colors = 0;
        bool fits = true;
        for (int c = 0; c < 3; ++c) {
            const int step = b.color[c] - a.color[c];
            fits = fits && (bits == 4 || (step >= -4 && step <= 3));
            colors = colors << 8 | static_cast<uint64_t>(bits == 4 ? a.color[c] << 4 | b.color[c]
                                                                   : a.color[c] << 3 | (step & 7));
        }
        if (!fits || a.error + b.error >= best.error) continue;
        best = {a.error + b.error, colors << 40 | a.table << 37 | b.table << 34 |
                                       static_cast<uint64_t>(bits == 5) << 33 |
                                       static_cast<uint64_t>(isLying) << 32 | a.choices | b.choices};
    }
    return best;
}

uint64_t PackColors(const Block& block) {
    Attempt best = PackSlope(block);
    for (bool isLying : {false, true}) {
        if (best.error <= 32) break;  // nobody sees a step of one
        const Attempt attempt = PackHalves(block, isLying);
        if (attempt.error < best.error) best = attempt;
    }
    return best.bits;
}

uint64_t PackAlpha(const Block& block) {
    const auto [least, most] = std::ranges::minmax(block, {}, &Vec4::a);
    Attempt best;
    for (uint64_t table = 0; table < 16; ++table) {
        const int* modifiers = AlphaModifiers[table];
        const float span = most.a - least.a;
        const int first = std::max(static_cast<int>(span) / (modifiers[7] - modifiers[3]), 1);
        for (int factor = first; factor <= std::min(first + 1, 15); ++factor) {
            const int base = std::clamp(static_cast<int>(std::lround(
                                            (most.a + least.a - factor * (modifiers[7] + modifiers[3])) / 2)),
                                        0, 255);
            Attempt attempt{
                0, static_cast<uint64_t>(base) << 56 | static_cast<uint64_t>(factor) << 52 | table << 48};
            for (int pixel = 0; pixel < 16; ++pixel) {
                float nearest = std::numeric_limits<float>::max();
                uint64_t choice = 0;
                for (uint64_t i = 0; i < 8; ++i) {
                    const float off = block[pixel].a - std::clamp(base + modifiers[i] * factor, 0, 255);
                    if (off * off < nearest) nearest = off * off, choice = i;
                }
                attempt.error += nearest;
                attempt.bits |= choice << (45 - 3 * pixel);
            }
            if (attempt.error < best.error) best = attempt;
        }
    }
    return best.bits;
}

// Half as wide and high. A pixel counts for its colour as much as it covers.
Picture Halved(const Picture& picture) {
    Picture half(std::max(picture.width / 2, 1), std::max(picture.height / 2, 1));
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            int alpha = 0, color[3] = {};
            for (int i = 0; i < 4; ++i) {
                const uint8_t* pixel = picture.At(std::min(x * 2 + i % 2, picture.width - 1),
                                                  std::min(y * 2 + i / 2, picture.height - 1));
                alpha += pixel[3];
                for (int c = 0; c < 3; ++c) color[c] += pixel[c] * pixel[3];
            }
            uint8_t* pixel = half.At(x, y);
            for (int c = 0; c < 3 && alpha > 0; ++c)
                pixel[c] = static_cast<uint8_t>((color[c] + alpha / 2) / alpha);
            pixel[3] = static_cast<uint8_t>((alpha + 2) / 4);
        }
    }
    return half;
}

// With the colours around them: the card mixes neighbours.
void FillClearPixels(Picture& picture, const Picture& half) {
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            uint8_t* pixel = picture.At(x, y);
            if (pixel[3] == 0)
                std::copy_n(half.At(std::min(x / 2, half.width - 1), std::min(y / 2, half.height - 1)), 3,
                            pixel);
        }
    }
}

void Append(std::vector<uint8_t>& bytes, uint64_t block) {
    for (int shift = 56; shift >= 0; shift -= 8) bytes.push_back(static_cast<uint8_t>(block >> shift));
}

}  // namespace

PackedPicture Pack(const Picture& picture) {
    PackedPicture packed{picture.width, picture.height, {}};
    std::vector<Picture> copies{picture};
    while (copies.back().width > 1 || copies.back().height > 1) copies.push_back(Halved(copies.back()));
    for (size_t i = copies.size() - 1; i-- > 0;) FillClearPixels(copies[i], copies[i + 1]);
    for (const Picture& copy : copies) {
        for (int y = 0; y < copy.height; y += 4) {
            for (int x = 0; x < copy.width; x += 4) {
                Block block;
                for (int i = 0; i < 16; ++i) {
                    const uint8_t* pixel =
                        copy.At(std::min(x + i / 4, copy.width - 1), std::min(y + i % 4, copy.height - 1));
                    block[i] = Vec4(pixel[0], pixel[1], pixel[2], pixel[3]);
                }
                Append(packed.blocks, PackAlpha(block));
                Append(packed.blocks, PackColors(block));
            }
        }
    }
    return packed;
}

size_t PackedPicture::BytesOf(int width, int height) {
    size_t bytes = BytesOfCopy(width, height);
    while (width > 1 || height > 1) {
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        bytes += BytesOfCopy(width, height);
    }
    return bytes;
}

}  // namespace Engine
