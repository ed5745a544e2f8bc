// quarrow_sounds: renders the game's sounds from content/sounds: each FILE.score to FILE.ogg, effects.json to
// one file a clip.
//
//     quarrow_sounds OUTPUT-FOLDER FILE.score|effects.json...
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "sounds/Effects.h"
#include "sounds/Score.h"

namespace {

using namespace Sounds;
namespace fs = std::filesystem;

constexpr const char* SoundFont = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";

std::string ReadText(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    // Names no file, because main puts the path in front of the message.
    if (!file) throw std::runtime_error("can't be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

void RenderEffects(const fs::path& source, const fs::path& out) {
    for (const auto& [name, effect] : ReadEffects(ReadText(source))) {
        for (size_t i = 0; i < effect.variants.size(); ++i) {
            // The first variant has the plain name and the others count from 2: "step", "step2",
            // "step3".
            std::string clip = i == 0 ? name : name + std::to_string(i + 1);
            WriteSound(Render(effect, effect.variants[i]), 0.5f, (out / (clip + ".ogg")).string());
        }
    }
}

void RenderScore(const fs::path& source, const fs::path& out) {
    fs::path work = out / (source.stem().string() + ".work");
    fs::create_directories(work);
    Wave wave = Play(ReadScore(ReadText(source)), SoundFont, work.string());
    // Removes only an empty folder and throws otherwise, so Play must leave nothing behind in it.
    fs::remove(work);
    // As loud as a quiet passage of the effects; the whole piece counts.
    float loudness = wave.Loudness(static_cast<double>(wave.Frames()) / Rate);
    // Whichever limit is reached first decides: loudness 0.05 and peak 0.6 allow factors of 2 and
    // about 1.48, so 1.48 is used. Finish would not do here, as its fade would be heard each time
    // the piece repeats.
    wave.Scale(std::min(0.1f / loudness, 0.89f / wave.Peak()));
    WriteSound(wave, 0.4f, (out / (source.stem().string() + ".ogg")).string());
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs("usage: quarrow_sounds OUTPUT-FOLDER FILE.score|effects.json...\n", stderr);
        return 2;
    }
    // Stops at the first source that fails; sounds written before it stay. Any extension other
    // than ".score" is read as effects.
    for (int i = 2; i < count; ++i) {
        fs::path source = arguments[i];
        try {
            fs::create_directories(arguments[1]);
            (source.extension() == ".score" ? RenderScore : RenderEffects)(source, arguments[1]);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s: %s\n", source.c_str(), error.what());
            return 1;
        }
    }
    return 0;
}
