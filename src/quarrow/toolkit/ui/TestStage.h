// A screen for tests of popups and their parts: the game's font and pictures, running animations, a finger. Frame lets
// time pass, SavePicture shows what has come of it.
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
    TestStage() : TestStage(Engine::ContentFolder::BesideProgram()) {}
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

private:
    // Reading them takes longer than most tests.
    static const Engine::SpriteAtlas& Pictures(const Engine::ContentFolder& content) {
        static const auto Loaded = Style::LoadPictures(content);
        return *Loaded;
    }
    explicit TestStage(const Engine::ContentFolder& content)
        : TestScreen(Style::LoadFont(content, Pictures(content))), configs(content) {
        tweens.Construct(configs, random);
        tweens.Initialize();
    }

public:
    Engine::Random random;
    ConfigProvider configs;
    BroTweenService& tweens = world.AddRoot("Tweens").Add<BroTweenService>();
};

}  // namespace Infrastructure
