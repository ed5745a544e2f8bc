#include "engine/video/Mp4File.h"

#include <fmt/format.h>

#include <algorithm>

namespace Engine {
namespace {

constexpr uint64_t MostPictures = 100'000, LongestSide = 2048;
constexpr std::string_view UnitStart("\0\0\0\1", 4);
constexpr const char* Broken = "the video file is cut off or broken";

// The kinds of units that count here: a picture tells what has changed, or is whole. Those that set up a row of
// pictures come once, before all pictures.
constexpr int ChangedPicture = 1, WholePicture = 5, RowSetup = 7, PictureSetup = 8;
int KindOf(std::string_view unit) {
    return unit.empty() ? 0 : unit[0] & 31;
}

void Append(std::string& units, std::string_view unit) {
    // Nothing within a unit looks like the start of one, or the decoder would find units that nobody has checked.
    if (unit.find(UnitStart.substr(1)) != std::string_view::npos) throw VideoError(Broken);
    units.append(UnitStart).append(unit);
}

// Reads a piece of the file from its front. Numbers have their highest byte first.
class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}

    bool IsAtEnd() const { return rest_.empty(); }
    std::string_view Rest() const { return rest_; }
    std::string_view Take(uint64_t size) {
        if (size > rest_.size()) throw VideoError(Broken);
        std::string_view taken = rest_.substr(0, size);
        rest_.remove_prefix(size);
        return taken;
    }
    uint64_t Number(size_t size) {
        uint64_t number = 0;
        for (char byte : Take(size)) number = number << 8 | static_cast<uint8_t>(byte);
        return number;
    }

private:
    std::string_view rest_;
};

// A file is made of boxes, which hold others or a table.
struct Box {
    std::string_view type, content;
};

Box TakeBox(Reader& reader) {
    uint64_t size = reader.Number(4), header = 8;
    const std::string_view type = reader.Take(4);
    if (size == 1) {
        size = reader.Number(8);
        header = 16;
    }
    if (size < header) throw VideoError("the video file has a box without an end");
    return {type, reader.Take(size - header)};
}

// Empty when there is none.
std::string_view Find(std::string_view boxes, std::string_view type) {
    for (Reader reader(boxes); !reader.IsAtEnd();) {
        if (Box box = TakeBox(reader); box.type == type) return box.content;
    }
    return {};
}

// A table, behind its version.
Reader Table(std::string_view boxes, std::string_view type) {
    Reader table(Find(boxes, type));
    table.Take(4);
    return table;
}

// A table of rows "so many times this number", as one number for each picture.
std::vector<uint32_t> Unroll(Reader table, size_t pictures) {
    std::vector<uint32_t> numbers;
    for (uint64_t rows = table.Number(4); rows > 0 && numbers.size() < pictures; --rows) {
        const uint64_t times = table.Number(4);
        const auto number = static_cast<uint32_t>(table.Number(4));
        numbers.insert(numbers.end(), std::min<uint64_t>(times, pictures - numbers.size()), number);
    }
    numbers.resize(pictures);
    return numbers;
}

// Reads a unit bit by bit.
class BitReader {
public:
    explicit BitReader(std::string_view unit) {
        // A 3 behind two zeros was put in, so that nothing within a unit looks like the start of one.
        for (size_t i = 0; i < unit.size(); ++i) {
            if (i < 2 || unit[i] != 3 || unit[i - 1] || unit[i - 2]) bytes_ += unit[i];
        }
    }

    uint32_t Bits(int count) {
        uint32_t number = 0;
        for (; count > 0; --count, ++next_) {
            if (next_ / 8 >= bytes_.size()) throw VideoError(Broken);
            number = number << 1 | (bytes_[next_ / 8] >> (7 - next_ % 8) & 1);
        }
        return number;
    }
    // The smaller the number, the fewer bits it takes.
    uint32_t Number() {
        int length = 0;
        while (Bits(1) == 0) {
            if (++length == 32) throw VideoError(Broken);
        }
        return (1u << length) - 1 + Bits(length);
    }

private:
    std::string bytes_;
    size_t next_ = 0;
};

// scaling_list, 7.3.2.1.1.1 in the standard of H.264: each value as its distance from the one before.
void SkipScalingList(BitReader& bits, int size) {
    for (uint32_t scale = 8; size > 0 && scale != 0; --size) {
        const uint32_t distance = bits.Number();  // odd ones lead up, even ones down
        scale = (distance % 2 ? scale + distance / 2 + 1 : scale - distance / 2) & 255;
    }
}

// The longer side of the pictures that such a unit sets up; field by field as in 7.3.2.1.1 of the standard.
uint64_t LongestSideOf(std::string_view rowSetup) {
    BitReader bits(rowSetup);
    bits.Bits(8);                           // the unit's kind
    const uint32_t profile = bits.Bits(8);  // profile_idc
    bits.Bits(16);                          // constraint flags, level_idc
    bits.Number();                          // seq_parameter_set_id
    // The three oldest profiles have one kind of colours, and no scaling lists.
    if (profile != 66 && profile != 77 && profile != 88) {
        const bool isFullColor = bits.Number() == 3;  // chroma_format_idc
        if (isFullColor) bits.Bits(1);                // separate_colour_plane_flag
        bits.Number();                                // bit_depth_luma_minus8
        bits.Number();                                // bit_depth_chroma_minus8
        bits.Bits(1);                                 // qpprime_y_zero_transform_bypass_flag
        const bool hasScaling = bits.Bits(1);         // seq_scaling_matrix_present_flag
        for (int i = 0; hasScaling && i < (isFullColor ? 12 : 8); ++i) {
            if (bits.Bits(1)) SkipScalingList(bits, i < 6 ? 16 : 64);
        }
    }
    bits.Number();                             // log2_max_frame_num_minus4
    const uint32_t orderKind = bits.Number();  // pic_order_cnt_type
    if (orderKind == 0) bits.Number();         // log2_max_pic_order_cnt_lsb_minus4
    if (orderKind == 1) {
        bits.Bits(1);   // delta_pic_order_always_zero_flag
        bits.Number();  // offset_for_non_ref_pic
        bits.Number();  // offset_for_top_to_bottom_field
        for (uint32_t count = bits.Number(); count > 0; --count) bits.Number();  // offset_for_ref_frame
    }
    bits.Number();  // max_num_ref_frames
    bits.Bits(1);   // gaps_in_frame_num_value_allowed_flag
    constexpr uint64_t Block = 16;
    const uint64_t width = (bits.Number() + uint64_t(1)) * Block;   // pic_width_in_mbs_minus1
    const uint64_t height = (bits.Number() + uint64_t(1)) * Block;  // pic_height_in_map_units_minus1
    const bool isWhole = bits.Bits(1);  // frame_mbs_only_flag: else each picture comes in two halves
    return std::max(width, isWhole ? height : height * 2);
}

}  // namespace

Mp4File::Mp4File(std::string bytes) : bytes_(std::move(bytes)) {
    for (Reader movie(Find(bytes_, "moov")); !movie.IsAtEnd();) {
        const Box track = TakeBox(movie);
        if (track.type != "trak") continue;
        const std::string_view media = Find(track.content, "mdia");
        const std::string_view tables = Find(Find(media, "minf"), "stbl");
        Reader formats = Table(tables, "stsd");
        if (formats.Number(4) == 0) continue;
        const Box format = TakeBox(formats);
        if (format.type != "avc1") continue;
        ReadSetup(format.content);
        ReadSizes(tables);
        ReadPlaces(tables);
        ReadTimes(media, tables);
        return;
    }
    throw VideoError("the file has no H.264 video; export the clip as MP4 with H.264");
}

void Mp4File::ReadSetup(std::string_view format) {
    Reader boxes(format);
    boxes.Take(78);
    Reader setup(Find(boxes.Rest(), "avcC"));
    setup.Take(4);
    lengthSize_ = (setup.Number(1) & 3) + 1;
    for (uint64_t countBits : {0x1f, 0xff}) {
        for (uint64_t count = setup.Number(1) & countBits; count > 0; --count) {
            const std::string_view unit = setup.Take(setup.Number(2));
            const int kind = KindOf(unit);
            if (kind != RowSetup && kind != PictureSetup) continue;
            const uint64_t side = kind == RowSetup ? LongestSideOf(unit) : 0;
            if (side > LongestSide)
                throw VideoError(fmt::format("the video is {} pixels high or wide; at most {} can be shown",
                                             side, LongestSide));
            Append(setup_, unit);
        }
    }
}

void Mp4File::ReadSizes(std::string_view tables) {
    Reader table = Table(tables, "stsz");
    const uint64_t sizeOfAll = table.Number(4), count = table.Number(4);
    if (count == 0 || count > MostPictures)
        throw VideoError(fmt::format("the video has {} pictures; 1 to {} can be shown", count, MostPictures));
    samples_.resize(count);
    for (Sample& sample : samples_) sample.size = sizeOfAll ? sizeOfAll : table.Number(4);
}

// Pictures lie in runs of a certain length; where each run begins is told in another table.
void Mp4File::ReadPlaces(std::string_view tables) {
    const bool isLargeFile = !Find(tables, "co64").empty();
    Reader offsets = Table(tables, isLargeFile ? "co64" : "stco");
    offsets.Take(4);
    Reader lengths = Table(tables, "stsc");
    uint64_t lengthsLeft = lengths.Number(4), length = 0;
    uint64_t nextChange = lengths.Number(4);
    size_t next = 0;
    uint64_t total = 0;  // pictures share no bytes
    for (uint64_t run = 1; next < samples_.size(); ++run) {
        if (run == nextChange) {
            length = lengths.Number(4);
            lengths.Take(4);
            nextChange = --lengthsLeft > 0 ? lengths.Number(4) : 0;
        }
        uint64_t offset = offsets.Number(isLargeFile ? 8 : 4);
        for (uint64_t i = 0; i < length && next < samples_.size(); ++i) {
            Sample& sample = samples_[next++];
            total += sample.size;
            if (total > bytes_.size() || offset > bytes_.size() || sample.size > bytes_.size() - offset)
                throw VideoError(Broken);
            sample.offset = offset;
            offset += sample.size;
        }
    }
}

void Mp4File::ReadTimes(std::string_view media, std::string_view tables) {
    Reader header(Find(media, "mdhd"));
    const bool isLong = header.Number(4) >> 24 == 1;
    header.Take(isLong ? 16 : 8);
    const auto unitsPerSecond = static_cast<double>(std::max<uint64_t>(header.Number(4), 1));

    const std::vector<uint32_t> lengths = Unroll(Table(tables, "stts"), samples_.size());
    std::vector<uint32_t> delays;  // between decoding and showing
    if (!Find(tables, "ctts").empty()) delays = Unroll(Table(tables, "ctts"), samples_.size());
    int64_t decoded = 0;
    for (size_t i = 0; i < samples_.size(); ++i) {
        const int64_t delay = delays.empty() ? 0 : static_cast<int32_t>(delays[i]);
        samples_[i].time = static_cast<double>(decoded + delay) / unitsPerSecond;
        decoded += lengths[i];
    }
    duration_ = static_cast<double>(decoded) / unitsPerSecond;
    const double first = std::ranges::min(samples_, {}, &Sample::time).time;
    for (Sample& sample : samples_) sample.time -= first;
}

std::string Mp4File::Read(size_t picture) const {
    const Sample& sample = samples_.at(picture);
    std::string units;
    for (Reader reader(std::string_view(bytes_).substr(sample.offset, sample.size)); !reader.IsAtEnd();) {
        const std::string_view unit = reader.Take(reader.Number(lengthSize_));
        if (KindOf(unit) == ChangedPicture || KindOf(unit) == WholePicture) Append(units, unit);
    }
    return units;
}

}  // namespace Engine
