// A screen for tests of popups and their parts: the game's font and pictures, running animations, a finger.
// Frame lets time pass, SavePicture shows what has come of it.
#pragma once

#include <fstream>

#include "engine/base/Random.h"
#include "engine/ui/TestScreen.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/toolkit/style/StyleAssets.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

class TestStage : public Engine::TestScreen {
public:
    TestStage() : TestScreen(GameFont()) {
        tweens.Construct(configs, random);
        tweens.Initialize();
    }
    ~TestStage() { tweens.Deinitialize(); }

    void Frame(float seconds = 1 / 60.0f) {
        tweens.Tick();
        TestScreen::Frame(seconds);
    }
    void Pass(float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.0f) Frame();
    }
    void Tap(const Engine::SceneObject& object) {
        TestScreen::Tap(object);
        Pass(0.5f);
    }

    // Beside the test program.
    Engine::Picture SavePicture(const std::string& name) {
        Engine::Picture picture = Draw();
        std::vector<uint8_t> png = EncodePng(picture);
        std::ofstream(Engine::ContentFolder::BesideProgram().Root() + "/../" + name, std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
        return picture;
    }

    Engine::Random random;
    ConfigProvider configs{Engine::ContentFolder::BesideProgram()};
    BroTweenService& tweens = world.AddRoot("Tweens").Add<BroTweenService>();

    // Read once: they take longer than most tests.
    static const Engine::SpriteAtlas& Pictures() {
        static const auto Atlas = Style::LoadPictures(Engine::ContentFolder::BesideProgram());
        return *Atlas;
    }
    static const Engine::Font& GameFont() {
        static const auto Font = Style::LoadFont(Engine::ContentFolder::BesideProgram(), Pictures());
        return *Font;
    }
};

}  // namespace Infrastructure
