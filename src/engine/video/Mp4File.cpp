#include "engine/video/Mp4File.h"

#include <fmt/format.h>

#include <algorithm>

namespace Engine {
namespace {

constexpr uint64_t MostPictures = 100'000, LongestSide = 2048;
constexpr std::string_view UnitStart("\0\0\0\1", 4);

// Reads a piece of the file from its front. Numbers have their highest byte first.
class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}

    bool IsAtEnd() const { return rest_.empty(); }
    std::string_view Rest() const { return rest_; }
    std::string_view Take(uint64_t size) {
        if (size > rest_.size()) throw VideoError("the video file is cut off or broken");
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
    boxes.Take(24);
    const uint64_t width = boxes.Number(2), height = boxes.Number(2);
    if (std::max(width, height) > LongestSide)
        throw VideoError(fmt::format("the video has {} x {} pixels; at most {} a side can be shown", width,
                                     height, LongestSide));
    boxes.Take(50);
    Reader setup(Find(boxes.Rest(), "avcC"));
    setup.Take(4);
    lengthSize_ = (setup.Number(1) & 3) + 1;
    for (uint64_t countBits : {0x1f, 0xff}) {
        for (uint64_t count = setup.Number(1) & countBits; count > 0; --count)
            setup_.append(UnitStart).append(setup.Take(setup.Number(2)));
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
                throw VideoError("the video file is cut off or broken");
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
    for (Reader reader(std::string_view(bytes_).substr(sample.offset, sample.size)); !reader.IsAtEnd();)
        units.append(UnitStart).append(reader.Take(reader.Number(lengthSize_)));
    return units;
}

}  // namespace Engine
