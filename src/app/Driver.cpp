#include "app/Driver.h"

#include <fstream>
#include <sstream>

#include "app/Application.h"
#include "engine/container/Scope.h"
#include "engine/ui/Joystick.h"
#include "quarrow/core/device/InputService.h"

namespace App {

void Driver::Run(std::FILE* commands, std::FILE* answers) {
    std::string line;
    for (int c; (c = std::fgetc(commands)) != EOF;) {
        if (c != '\n') {
            line += static_cast<char>(c);
            continue;
        }
        std::string answer = Answer(std::exchange(line, {}));
        if (answer.empty()) return;
        std::fprintf(answers, "%s\n", answer.c_str());
        std::fflush(answers);
    }
    application_.Close();
}

std::string Driver::Answer(const std::string& command) {
    std::istringstream words(command);
    std::string verb;
    words >> verb;
    if (verb == "frames") {
        int count = 1;
        float seconds = 1 / 60.0f;
        words >> count >> seconds;
        for (int i = 0; i < count; ++i) application_.RunFrame(seconds);
        return fmt::format("{{\"frame\":{},\"time\":{}}}", application_.Clock().Frame(), application_.Clock().UnscaledTime());
    }
    if (verb == "stick") {
        Engine::Vec2 tilt(0);
        bool isHeld = static_cast<bool>(words >> tilt.x >> tilt.y);
        Engine::Scope* services = application_.Services();
        if (!services) return "{\"ok\":false,\"error\":\"the game has not started\"}";
        Engine::Joystick& joystick = services->Resolve<Infrastructure::InputService>().MovementJoystick();
        isHeld ? joystick.Tilt(tilt) : joystick.Center();
        return "{\"ok\":true}";
    }
    if (verb == "shot") {
        std::string file;
        words >> file;
        auto png = Engine::EncodePng(application_.TakePicture());
        std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
        return "{\"ok\":true}";
    }
    if (verb == "quit") {
        application_.Close();
        return {};
    }
    return "{\"ok\":false,\"error\":\"unknown command\"}";
}

}  // namespace App
