#include "engine/audio/SoundFile.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <stdexcept>

namespace Engine {
namespace {

struct Reader {
    std::span<const uint8_t> bytes;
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

struct OpenFile {
    explicit OpenFile(Reader& reader) {
        if (ov_open_callbacks(&reader, &file, nullptr, 0,
                              {Reader::Read, Reader::Seek, nullptr, Reader::Tell}) != 0) {
            throw std::runtime_error("no Ogg Vorbis sound");
        }
    }
    ~OpenFile() { ov_clear(&file); }
    OggVorbis_File file{};
};

}  // namespace

Sound DecodeSound(std::span<const uint8_t> bytes) {
    Reader reader{bytes};
    OpenFile open(reader);
    const vorbis_info& info = *ov_info(&open.file, -1);
    Sound sound{.channels = info.channels, .rate = static_cast<int>(info.rate), .samples = {}};
    sound.samples.resize(static_cast<size_t>(std::max<ogg_int64_t>(ov_pcm_total(&open.file, -1), 0)) *
                         static_cast<size_t>(info.channels));

    char* to = reinterpret_cast<char*>(sound.samples.data());
    for (size_t left = sound.samples.size() * sizeof(int16_t); left > 0;) {
        long count = ov_read(&open.file, to, static_cast<int>(std::min<size_t>(left, 65536)), 0,
                             sizeof(int16_t), 1, nullptr);
        if (count <= 0) throw std::runtime_error("the sound breaks off");
        to += count;
        left -= static_cast<size_t>(count);
    }
    return sound;
}

}  // namespace Engine
