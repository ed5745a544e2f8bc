/*
 * Measures, shapes and stores sampled sound. AddRoom and Finish change a Wave in place: one
 * lengthens it with echo, the other sets its level from Loudness and Peak, then trims and fades
 * its end. Finish works on what it is given, so a room has to be added before it if the echo is to
 * be levelled and faded too. WriteSound only reads the Wave and passes it through the Vorbis
 * encoder into Ogg pages.
 */
#include "sounds/Wave.h"

#include <array>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include <vorbis/vorbisenc.h>

namespace Sounds {
namespace {

constexpr float Top = 0.89f;  // leaves room for what packing adds

// A ring of past samples. The slot at the current place holds the oldest one, which is read before
// the new one takes its place, so the size of the line is the delay: 1116 samples are about 25 ms.
struct Echo {
    explicit Echo(size_t length) : line(length) {}
    std::vector<float> line;
    size_t at = 0;
    float dark = 0;

    // Each round trip is weaker and duller.
    float Comb(float in, float keep) {
        float out = line[at];
        // Averages with the value before, which takes off high tones on each trip. The weights add
        // up to 1, so a loop with keep below 1 dies away.
        dark = out * 0.65f + dark * 0.35f;
        line[at] = in + dark * keep;
        at = (at + 1) % line.size();
        return out;
    }
    float Scatter(float in) {
        // An all-pass filter: it smears the echo in time but leaves the strength of each tone as
        // it was.
        float out = line[at] - 0.5f * in;
        line[at] = in + 0.5f * out;
        at = (at + 1) % line.size();
        return out;
    }
};

}  // namespace

float Wave::Peak() const {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

float Wave::Loudness(double seconds) const {
    size_t length =
        std::min(samples.size(), static_cast<size_t>(seconds * Rate) * static_cast<size_t>(channels));
    if (length == 0) return 0;
    double sum = 0, loudest = 0;
    // Slides a window over the samples by adding the newest square and dropping the one that
    // leaves. A sound shorter than the stretch is measured as a whole.
    for (size_t i = 0; i < samples.size(); ++i) {
        sum += samples[i] * samples[i];
        if (i >= length) sum -= samples[i - length] * samples[i - length];
        loudest = std::max(loudest, sum);
    }
    return static_cast<float>(std::sqrt(loudest / static_cast<double>(length)));
}

void Wave::Scale(float factor) {
    for (float& sample : samples) sample *= factor;
}

void AddRoom(Wave& wave, float share) {
    if (share <= 0) return;
    // Adds 0.6 seconds of silence for the echo to ring out in.
    wave.samples.resize(wave.samples.size() + Rate * 6 / 10);
    std::array combs{Echo(1116), Echo(1277), Echo(1422), Echo(1617)};
    std::array scatters{Echo(556), Echo(225)};
    for (float& sample : wave.samples) {
        float echo = 0;
        for (Echo& comb : combs) echo += comb.Comb(sample, 0.78f) * 0.25f;
        for (Echo& scatter : scatters) echo = scatter.Scatter(echo);
        // A share of 0.4 keeps 0.8 of the sound itself and adds 0.4 of the echo.
        sample = sample * (1 - share * 0.5f) + echo * share;
    }
}

void Finish(Wave& wave, float loudness, double stretch) {
    float found = wave.Loudness(stretch), peak = wave.Peak();
    if (peak == 0) throw std::runtime_error("there is nothing to hear");
    // The smaller factor wins, so a sound with sharp peaks may stay below the wanted loudness.
    wave.Scale(std::min(loudness / found, Top / peak));
    size_t channels = static_cast<size_t>(wave.channels);
    // Trimming comes after scaling, so that its threshold applies to the final level.
    size_t frames = wave.Frames();
    while (frames > 0 && std::abs(wave.samples[frames * channels - 1]) < 0.0005f) --frames;
    wave.samples.resize(frames * channels);
    size_t fade = std::min<size_t>(frames, Rate / 100);
    // Counts back from the end, with one factor for all channels of a frame. The last frame
    // becomes 0, and the fade covers at most 441 frames.
    for (size_t i = 0; i < fade * channels; ++i) {
        wave.samples[wave.samples.size() - 1 - i] *=
            static_cast<float>(i / channels) / static_cast<float>(fade);
    }
}

void WriteSound(const Wave& wave, float quality, const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    auto write = [&](const ogg_page& page) {
        file.write(reinterpret_cast<const char*>(page.header), page.header_len);
        file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    };

    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, wave.channels, Rate, quality) != 0)
        throw std::runtime_error("no such sound format");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);  // always the same, so that the same sound makes the same file

    ogg_packet head, comments, books;
    vorbis_analysis_headerout(&state, &comment, &head, &comments, &books);
    for (ogg_packet* packet : {&head, &comments, &books}) ogg_stream_packetin(&stream, packet);
    ogg_page page;
    while (ogg_stream_flush(&stream, &page)) write(page);

    constexpr size_t Chunk = 4096;
    size_t frames = wave.Frames(), channels = static_cast<size_t>(wave.channels);
    // The encoder must be told once that the sound ends, by a count of 0. 5000 frames end with a
    // chunk of 904 and then the 0 below; 8192 frames fill two chunks, and the "<=" gives a third
    // round whose count is 0.
    for (size_t from = 0; from <= frames; from += Chunk) {
        size_t count = std::min(Chunk, frames - from);
        float** buffer = vorbis_analysis_buffer(&state, Chunk);
        for (size_t i = 0; i < count; ++i) {
            for (size_t c = 0; c < channels; ++c) buffer[c][i] = wave.samples[(from + i) * channels + c];
        }
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        if (count > 0 && count < Chunk) vorbis_analysis_wrote(&state, 0);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) write(page);
            }
        }
    }
    while (ogg_stream_flush(&stream, &page)) write(page);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    // A failed open or write leaves its mark on the stream, so one check at the end covers them
    // all.
    if (!file.flush()) throw std::runtime_error("can't write " + path);
}

}  // namespace Sounds
