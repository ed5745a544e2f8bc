// A level in play without a display, for tests: the level scene's own services around things
// of one's choice on a table.
//
//     LevelFixture level({.things = {{CollectableType::CherrySmile, {2, 0, 0}}}});
//     level.Steer({1, 0}, 0.5f);
//     EXPECT_EQ(level.eaten.size(), 1);
#pragma once

#include "engine/assets/ContentFolder.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/physics/PhysicsScene.h"
#include "engine/render/WorldRenderer.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/graphics/ShadowsController.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/game/GameScene.h"
#include "quarrow/gameplay/camera/CameraManager.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/camera/CameraVFX.h"
#include "quarrow/gameplay/effects/ShadowsService.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/hole/LevelUpManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectableItemDeactivator.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/gameplay/table/TableShape.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/style/StyleAssets.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

struct LevelFixture {
    struct Thing {
        CollectableType type;
        Engine::Vec3 position;
    };
    struct Settings {
        std::vector<Thing> things;
        std::vector<std::string_view> table = {"XX", "XX"};
        float tableCell = 10;
        Engine::Vec3 spawnPoint{0};
        int loseCount = 0;
        bool isSuperSpeed = false;
        uint64_t seed = 1;
        bool hasTable = true;                       // whether its table can be loaded
        const LevelSessionData* resumed = nullptr;  // goes on from there
    };

    explicit LevelFixture(const Settings& settings) : source(settings), random(settings.seed) {
        catalogue.Add<LevelConfiguration::TableDataAsset>(TableKey("Table"),
                                                          [this] { return source.ReadTable(); });
        LayerConstants::Initialize(physics.Layers());
        tweens.Construct(configs, random);
        tweens.Initialize();
        audio.Construct(configs, silence, random);
        configs.Initialize();
        input.Construct(configs);
        input.Initialize();
        root = std::make_unique<Engine::Scope>(
            [this](Engine::ScopeBuilder& services) { ConfigureRoot(services); });
        scope = std::make_unique<Engine::Scope>(
            [this](Engine::ScopeBuilder& services) {
                Infrastructure::GameSceneScope::Configure(services, scene);
            },
            root.get());
        collecting = Get<Events::CollectItemEvent>().Subscribe(
            [this](CollectableItem* item) { eaten.push_back(item); });

        if (settings.isSuperSpeed) Get<SuperSpeed::SuperSpeedController>().CheatMax();
        if (settings.resumed) {
            for (ILevelSessionSavable* savable : Savables()) savable->RestoreSessionState(*settings.resumed);
        }
        starting.Run(Start());
        Run(0.1f);
    }
    ~LevelFixture() {
        collecting.Dispose();
        for (Infrastructure::ISystemDeinitializable* service : started) service->Deinitialize();
        CollectableId::Reset();
        starting.Clear();
        scope.reset();
        tweens.Deinitialize();
        world.Clear();
    }

    template <class T>
    T& Get() {
        return scope->Resolve<T>();
    }

    void Frame(float seconds = 1 / 60.0f) {
        clock.BeginFrame(seconds);
        renderWorld.billboards.clear();
        world.StartNew();
        while (clock.BeginFixedStep()) {
            if (isReady) Get<CharacterManager>().FixedTick();
            world.PhysicsStep();
            physicsScene.Step(Engine::FrameClock::FixedStep);
        }
        tasks.Tick();
        tweens.Tick();
        if (isReady) {
            Get<CharacterManager>().Tick();
            Get<CollectableItemDeactivator>().Tick();
        }
        world.Update();
        if (isReady) Get<CameraManager>().LateTick();
        world.LateUpdate();
        tasks.EndFrame();
        world.EndFrame();
    }
    void Run(float seconds) {
        for (int i = static_cast<int>(seconds * 60 + 0.5f); i > 0; --i) Frame();
    }
    void Steer(Engine::Vec2 direction, float seconds) {
        input.MovementJoystick().Tilt(direction);
        Run(seconds);
        input.MovementJoystick().Center();
        Frame();
    }
    // Straight there, and stands.
    void GoTo(Engine::Vec2 place) {
        for (int i = 0; i < 3000; ++i) {
            Engine::Vec3 from = Get<CharacterManager>().GetPosition();
            Engine::Vec2 way = place - Engine::Vec2(from.x, from.z);
            if (glm::length(way) < 0.15f) break;
            input.MovementJoystick().Tilt(way);
            Frame();
        }
        input.MovementJoystick().Center();
        Frame();
    }
    LevelSessionData Snapshot() {
        LevelSessionData data;
        for (ILevelSessionSavable* savable : Savables()) savable->SaveSessionState(data);
        return data;
    }

    // The level that was asked for; its fallback has a single cherry.
    class Source final : public LevelConfiguration::ILevelSource {
    public:
        explicit Source(const Settings& settings) : settings_(settings) {
            LevelConfiguration::Level level;
            for (const Thing& thing : settings.things)
                level.collectables.push_back({thing.type, thing.position, {}, {}});
            level.table = {settings.hasTable ? "Table" : "Missing", {}, {}, {1, 1, 1}};
            level.spawnPointPosition = settings.spawnPoint;
            Set("level", level);
        }
        const LevelConfiguration::LevelData& GetCurrentLevelData() const override { return data_; }
        int CurrentLevelNumber() const override { return 1; }
        bool HasLoseOnCurrentLevel() const override { return settings_.loseCount > 0; }
        int CurrentLevelLoseCount() const override { return settings_.loseCount; }
        bool IsSequenceOff() const override { return false; }
        std::string FallbackLevelId() const override { return "fallback"; }
        Engine::Task<> ApplyFallbackLevelAsync(Engine::CancellationToken) override {
            Set("fallback",
                {{{CollectableType::CherrySmile, {3, 0, 0}, {}, {}}}, {"Table", {}, {}, {1, 1, 1}}, {}});
            co_return;
        }
        // Of a table of one square.
        float TableEdge() const { return settings_.tableCell / 2; }
        Engine::Task<std::shared_ptr<const LevelConfiguration::TableDataAsset>> ReadTable() const {
            auto asset = std::make_shared<LevelConfiguration::TableDataAsset>();
            asset->SetData(LevelConfiguration::MakeTable("Table", settings_.table, settings_.tableCell));
            co_return asset;
        }

    private:
        void Set(const char* id, const LevelConfiguration::Level& level) {
            data_ = {.id = id,
                     .levelJson = LevelConfiguration::LevelUtil::PackLevel(level),
                     .defaultSkin = LevelTableSkin::Blue};
        }
        Settings settings_;
        LevelConfiguration::LevelData data_;
    };

    struct Assets {
        Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
        Engine::ModelLibrary models = Engine::ModelLibrary::In(content);
        std::unique_ptr<Engine::SpriteAtlas> pictures = Style::LoadPictures(content);
        std::unique_ptr<Engine::Font> font = Style::LoadFont(content, *pictures);
    };
    static const Assets& GetAssets() {
        static const Assets assets;
        return assets;
    }

    Engine::LogRecorder log;
    Source source;
    Infrastructure::AssetCatalogue catalogue;
    Engine::FrameClock clock;
    Engine::TaskLoop tasks{clock};
    Engine::PhysicsWorld physics{LayerConstants::MakeLayers()};
    Engine::RenderWorld renderWorld;
    Engine::RenderView renderView;
    Engine::SilentAudio silence;
    Engine::World world{clock};
    Engine::PhysicsScene& physicsScene = world.AddRoot("Physics").Add<Engine::PhysicsScene>(physics);
    Engine::UiSystem ui{world, *GetAssets().font};
    Engine::UiInput uiInput{ui};
    Engine::Random random;
    Infrastructure::ConfigProvider configs{GetAssets().content};

    Engine::SceneObject& boot = world.AddRoot("Boot");
    Engine::SceneObject& scene = world.AddRoot("Level");
    Infrastructure::BroTweenService& tweens = boot.Add<Infrastructure::BroTweenService>();
    Infrastructure::AudioService& audio = boot.Add<Infrastructure::AudioService>();
    Infrastructure::InputService& input =
        boot.AddChild("Input").Add<Infrastructure::InputService>(ui, uiInput);
    Infrastructure::CameraVFX& vignettes = MakeVignettes();
    Infrastructure::CameraService& camera =
        boot.AddChild("Camera").Add<Infrastructure::CameraService>(renderView, ui, vignettes);

    std::unique_ptr<Engine::Scope> root, scope;
    std::vector<CollectableItem*> eaten;
    bool isReady = false;

private:
    std::vector<ILevelSessionSavable*> Savables() {
        return {&Get<LevelConfiguration::LevelCreateManager>(), &Get<CharacterManager>(),
                &Get<LevelUpManager>(), &Get<CameraManager>(), &Get<ShadowsService>()};
    }

    Infrastructure::CameraVFX& MakeVignettes() {
        Engine::SceneObject& canvas = boot.AddRectChild("Canvas");
        canvas.Add<Engine::Canvas>(ui);
        return canvas.AddChild("Vignettes").Add<Infrastructure::CameraVFX>();
    }

    void ConfigureRoot(Engine::ScopeBuilder& services) {
        services.Instance(clock);
        services.Instance(world);
        services.Instance(physics);
        services.Instance(renderWorld);
        services.Instance(renderView);
        services.Instance(ui);
        services.Instance(random);
        services.Instance(GetAssets().models);
        services.Instance(configs);
        services.Instance(input);
        services.Instance(camera);
        services.Instance(source).As<LevelConfiguration::ILevelSource>();
        services.Instance(catalogue);
        services.Register<Infrastructure::AssetProvider>();
        services.Register<SuperSpeed::SuperSpeedController>();
        services.Register<Infrastructure::ShadowsController>();
        services.Register<Events::DeathEvent>();
        services.Register<Events::LevelStartedEvent>();
        services.Register<Events::LevelProgressChangeEvent>();
        services.Register<Events::LevelProgressChangeRequestEvent>();
    }

    // The services of the level itself, in the order of the scene's list.
    Engine::Task<> Start() {
        co_await Get<LevelConfiguration::LevelCreateManager>().InitializeAsync({});
        co_await Get<CharacterManager>().InitializeAsync({});
        Begin<LevelUpManager>();
        Begin<CameraManager>();
        Begin<ShadowsService>();
        Begin<ItemCollectManager>();
        Begin<CollectableItemDeactivator>();
        started.push_back(&Get<CharacterManager>());
        started.push_back(&Get<LevelConfiguration::LevelCreateManager>());
        isReady = true;
    }
    template <class T>
    void Begin() {
        Get<T>().Initialize();
        started.push_back(&Get<T>());
    }

    std::vector<Infrastructure::ISystemDeinitializable*> started;
    Engine::TaskScope starting;
    Engine::Subscription collecting;
};

}  // namespace Features::Level
