#include "engine/audio/SoundFile.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Engine {
namespace {

struct Reader {
    std::vector<uint8_t> bytes;
    size_t position = 0;

    static size_t Read(void* to, size_t size, size_t count, void* reader) {
        auto& self = *static_cast<Reader*>(reader);
        size_t taken = std::min(size * count, self.bytes.size() - self.position);
        std::copy_n(self.bytes.begin() + static_cast<ptrdiff_t>(self.position), taken,
                    static_cast<uint8_t*>(to));
        self.position += taken;
        return taken / size;
    }
    static int Seek(void* reader, ogg_int64_t offset, int from) {
        auto& self = *static_cast<Reader*>(reader);
        size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.position : self.bytes.size();
        ogg_int64_t target = static_cast<ogg_int64_t>(start) + offset;
        if (target < 0 || target > static_cast<ogg_int64_t>(self.bytes.size())) return -1;
        self.position = static_cast<size_t>(target);
        return 0;
    }
    static long Tell(void* reader) { return static_cast<long>(static_cast<Reader*>(reader)->position); }
};

}  // namespace

struct SoundReader::Impl {
    explicit Impl(std::vector<uint8_t> bytes) : reader{std::move(bytes)} {
        if (ov_open_callbacks(&reader, &file, nullptr, 0,
                              {Reader::Read, Reader::Seek, nullptr, Reader::Tell}) != 0) {
            throw std::runtime_error("no Ogg Vorbis sound");
        }
    }
    ~Impl() { ov_clear(&file); }

    Reader reader;
    OggVorbis_File file{};
};

SoundReader::SoundReader(std::vector<uint8_t> file) : impl_(std::make_unique<Impl>(std::move(file))) {}
SoundReader::~SoundReader() = default;

double SoundReader::Seconds() const {
    return std::max(ov_time_total(&impl_->file, -1), 0.0);
}

Sound SoundReader::Read(double seconds) {
    OggVorbis_File& file = impl_->file;
    const vorbis_info& info = *ov_info(&file, -1);
    Sound sound{.channels = info.channels, .rate = static_cast<int>(info.rate), .samples = {}};
    const ogg_int64_t left = std::max<ogg_int64_t>(ov_pcm_total(&file, -1) - ov_pcm_tell(&file), 0);
    const auto wanted = static_cast<ogg_int64_t>(std::ceil(seconds * sound.rate));
    sound.samples.resize(static_cast<size_t>(std::min(left, wanted) * info.channels));

    char* to = reinterpret_cast<char*>(sound.samples.data());
    for (size_t bytes = sound.samples.size() * sizeof(int16_t); bytes > 0;) {
        long count = ov_read(&file, to, static_cast<int>(std::min<size_t>(bytes, 65536)), 0, sizeof(int16_t),
                             1, nullptr);
        if (count <= 0) throw std::runtime_error("the sound breaks off");
        to += count;
        bytes -= static_cast<size_t>(count);
    }
    return sound;
}

void SoundReader::Restart() {
    ov_pcm_seek(&impl_->file, 0);
}

Sound DecodeSound(std::vector<uint8_t> file) {
    SoundReader reader(std::move(file));
    return reader.Read(reader.Seconds() + 1);
}

}  // namespace Engine
