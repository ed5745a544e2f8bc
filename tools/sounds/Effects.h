// Sound effects from their recipes in content/sounds/effects.json: each a few voices that start at their
// moments.
//
//     "Ding": {"voices": [{"timbre": "Bell", "notes": "e6 b6", "step": 0.06, "fade": 0.9}], "room": 0.2}
//
// A voice sounds at `from` Hertz and slides to `to`, or plays its notes one after another. Noise takes the
// same numbers for the place of its band.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "sounds/Wave.h"

namespace Sounds {

ENGINE_ENUM(Timbre, int, Drop, Marimba, Kalimba, Glass, Bell, Pluck, Horn, Noise);

struct Voice {
    Timbre timbre = Timbre::Drop;
    std::string notes;
    float from = 440, to = 0;  // without notes; `to` 0 stays
    float slide = 0.05f;       // seconds of the way
    float at = 0;
    float step = 0.08f;  // between notes and repetitions
    int count = 1;       // of repetitions
    float climb = 0;     // semitones from one repetition to the next
    float attack = 0.002f;
    float hold = 0;     // before it fades
    float fade = 0.3f;  // until next to nothing is left
    float level = 1;
    float width = 0.5f;  // of a noise's band, as a share of its middle
    float wobble = 0;    // semitones, six times a second

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("timbre", &Voice::timbre), Field("notes", &Voice::notes), Field("from", &Voice::from),
            Field("to", &Voice::to), Field("slide", &Voice::slide), Field("at", &Voice::at),
            Field("step", &Voice::step), Field("count", &Voice::count), Field("climb", &Voice::climb),
            Field("attack", &Voice::attack), Field("hold", &Voice::hold), Field("fade", &Voice::fade),
            Field("level", &Voice::level), Field("width", &Voice::width), Field("wobble", &Voice::wobble));
    }
};

struct Effect {
    std::vector<Voice> voices;
    float room = 0;
    std::vector<float> variants = {0};  // semitones; each is a clip of its own: "PopBase", "PopBase2", ...

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("voices", &Effect::voices), Field("room", &Effect::room),
                                 Field("variants", &Effect::variants));
    }
};

using Effects = std::map<std::string, Effect>;

// Throws for a recipe that has a fault, naming it.
Effects ReadEffects(const std::string& json);
Wave Render(const Effect& effect, float semitones);

// "c4" is the middle of a piano, 60; "f#5", "bb3". Throws std::runtime_error for anything else.
int ReadNote(std::string_view text);

}  // namespace Sounds
