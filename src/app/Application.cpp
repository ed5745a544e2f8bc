#include "app/Application.h"

#include <chrono>
#include <filesystem>
#include <future>
#include <thread>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/WorldImage.h"
#include "engine/ui/paint/PaintDevice.h"
#include "quarrow/backend_client/VelmoraServices.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/base/DeviceIdentity.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/game/Machine.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/social/account/PlayerMetaData.h"
#include "quarrow/toolkit/assets/RemoteContent.h"
#include "quarrow/toolkit/style/StyleAssets.h"
#include "stand_ins/game_server/ContentServer.h"
#include "stand_ins/publisher_sdk/PromoServer.h"

namespace App {

using namespace Engine;
using Velmora::Services::EngineEventsHandler;
using Velmora::Services::VelmoraServices;

namespace {

const std::string Name = "quarrow";

uint64_t AnySeed() {
    return static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count());
}

// Beside the folder of saved games, since people copy and share that: these files open the player's account.
std::string PrivateFile(const std::string& dataFolder, std::string_view ending) {
    std::filesystem::path folder = std::filesystem::absolute(dataFolder).lexically_normal();
    if (!folder.has_filename()) folder = folder.parent_path();
    return fmt::format("{}.{}", folder.string(), ending);
}

// The server within the game. Without its file, which may be damaged or on a full disk, it begins anew.
std::unique_ptr<StandIns::LocalServer> StartServer(StandIns::LocalServerSettings settings) {
    try {
        return std::make_unique<StandIns::LocalServer>(settings);
    } catch (const std::exception& error) {
        Log::Error(
            "[App] The game's own server keeps nothing, as it can't use {}: {}. Delete it to have it made "
            "anew.",
            settings.file, error.what());
        settings.file.clear();
        return std::make_unique<StandIns::LocalServer>(std::move(settings));
    }
}

// The server's own players in the races.
std::vector<StandIns::Rival> MakeRivals() {
    constexpr std::pair<const char*, const char*> Names[] = {
        {"Leo", "lion"},        {"Mei", "panda"},    {"Hoppy", "frog"},    {"Nap king", "koala"},
        {"Sparkle", "unicorn"}, {"Bun", "rabbit"},   {"Stripes", "tiger"}, {"Captain Jam", "bear"},
        {"Waffles", "dog"},     {"Luna", "cat"},     {"Coco", "monkey"},   {"Waddle", "penguin"},
        {"Truffle", "pig"},     {"Pip", "hamster"},  {"Inky", "octopus"},  {"Ruby", "fox"},
        {"Momo", "panda"},      {"Biscuit", "bear"}, {"Olive", "frog"}};
    std::vector<StandIns::Rival> rivals;
    for (auto [name, face] : Names) {
        const int wins = 20 + 17 * static_cast<int>(rivals.size() * 7 % std::size(Names));
        const Features::Social::PlayerMetaData looks{{.avatarId = fmt::format("face-{}", face)},
                                                     {wins * 3 / 4, wins, 5 + wins / 20}};
        rivals.push_back({name, ToJson(looks)});
    }
    return rivals;
}

}  // namespace

// Made for the first frame that is shown: a run without a display needs none until it is asked for a
// picture.
struct Application::Graphics {
    Graphics(Display& display, const ModelLibrary& models)
        : context(display.MakeGraphics()), worldRenderer(models) {}

    std::unique_ptr<GraphicsContext> context;
    WorldRenderer worldRenderer;
    PaintDevice paintDevice;
    GlSurface::Buffers lastBuffers;
};

Application::Application(const Options& options)
    : options_(options),
      device_(ReadDeviceInfo(Name)),
      content_(ContentFolder::BesideProgram()),
      models_(ModelLibrary::In(content_)),
      random_(options.seed ? options.seed : AnySeed()),
      physics_(Features::Level::LayerConstants::MakeLayers()),
      pictures_(Style::LoadPictures(content_)),
      font_(Style::LoadFont(content_, *pictures_)),
      ui_(world_, *font_) {
    Infrastructure::AppLoggerService::I().StopInitTimer("Application", "models, pictures and fonts");
    if (options_.dataFolder.empty()) options_.dataFolder = DefaultDataFolder(Name);
    if (!PrepareDataFolder(options_.dataFolder)) {
        Log::Error("[App] Nothing can be saved in {}: make room there, or choose another folder.",
                   options_.dataFolder);
    }
    folderLock_.emplace(options_.dataFolder);
    files_ = FilesInFolder(options_.dataFolder);
    content_.SetUpdates(options_.dataFolder + "/" + Infrastructure::RemoteContent::Folder);
    OpenDevices();

    publisher_.reset(new StandIns::Publisher{
        options_.configFolder, {PrivateFile(options_.dataFolder, "store.json"), deviceClock_.get()}});
    ConnectRemoteWorld();
    Infrastructure::RegisterScenes({
        .frameClock = clock_,
        .deviceClock = *deviceClock_,
        .tasks = tasks_,
        .world = world_,
        .physics = physics_,
        .renderWorld = renderWorld_,
        .renderView = renderView_,
        .ui = ui_,
        .uiInput = uiInput_,
        .pictures = *pictures_,
        .display = *display_,
        .audio = *audio_,
        .hapticMotor = *hapticMotor_,
        .files = *files_,
        .network = *network_,
        .random = random_,
        .content = content_,
        .models = models_,
        .device = device_,
        .bootLoader = *this,
        .publisher = *publisher_,
        .saveSeed = QUARROW_SAVE_SEED,
        .serverHost = QUARROW_SERVER_HOST,
        .serverPort = QUARROW_SERVER_PORT,
        .serverKey = QUARROW_SERVER_KEY,
    });
    LoadBootScene();
}

void Application::OpenDevices() {
    const IVec2 size = options_.size.value_or(IVec2(540, 960));
    if (options_.headless) {
        auto display = std::make_unique<NullDisplay>(size);
        nullDisplay_ = display.get();
        display_ = std::move(display);
        audio_ = std::make_unique<SilentAudio>();
        hapticMotor_ = std::make_unique<RecordingMotor>();
        // The same game on every machine.
        device_.language = "en";
        device_.memoryMegabytes = device_.graphicsMemoryMegabytes = 1 << 16;
    } else {
        SilenceLibraries();
        auto audio = std::async(OpenAudio, std::cref(content_));  // on another thread, if the system has one
        display_ = OpenWindow("Quarrow", size, !options_.size);
        display_->SetIcon(DecodePicture(content_.ReadBytes("icon.webp"), "icon.webp"));
        audio_ = audio.get();
        if (!audio_) {
            Log::Info("[Audio] No sound card can be used; the game is silent.");
            audio_ = std::make_unique<SilentAudio>();
        }
        hapticMotor_ = OpenHapticMotor();
    }
    if (options_.headless || options_.date) {
        auto clock = std::make_unique<ManualClock>(options_.date.value_or(SystemClock().UtcNow()));
        manualClock_ = clock.get();
        deviceClock_ = std::move(clock);
    } else {
        deviceClock_ = std::make_unique<SystemClock>();
    }
}

void Application::ConnectRemoteWorld() {
    StandIns::LocalServerSettings settings{.serverKey = QUARROW_SERVER_KEY,
                                           .appKey = QUARROW_APP_KEY,
                                           .file = PrivateFile(options_.dataFolder, "server.db"),
                                           .seed = options_.seed,
                                           .clock = deviceClock_.get()};
    // The ten best win something; what it is, the game's own tables say.
    settings.leaderboards = {
        {.name = "competition", .placeRewards = std::vector<std::string>(10, "{}"), .rivals = MakeRivals()}};
    if (options_.server) {
        network_ = std::make_unique<StandIns::ServerConnection>(*options_.server);
    } else if (!std::string_view(QUARROW_SERVER_HOST).ends_with(".invalid")) {
        network_ =
            std::make_unique<Internet>(InternetSettings{.certificateFile = QUARROW_SERVER_CERTIFICATE});
    } else {
        server_ = StartServer(settings);
        auto network = std::make_unique<LocalNetwork>(
            [this](const HttpRequest& request) { return Answer(request); },
            [this](std::string_view bytes) { return server_->AnswerTimeQuery(bytes); });
        localNetwork_ = network.get();
        network_ = std::move(network);
    }
    VelmoraServices::Instance().Initialize(
        {.appKey = QUARROW_APP_KEY,
         .appVersion = QUARROW_VERSION,
         .deviceId = Velmora::Services::LoadDeviceId(PrivateFile(options_.dataFolder, "device-id")),
         .getIdfa =
             [this] {
                 Scope* services = Services();
                 return services ? services->Resolve<Infrastructure::IPublisherSdk>().GetRuntimeInfo().idfa
                                 : std::string();
             },
         .getLevel =
             [this] {
                 Scope* services = Services();
                 return services ? services->Resolve<Features::Level::LevelService>().CurrentLevelNumber()
                                 : 0;
             },
         .network = network_.get(),
         .files = files_.get()});
}

LocalAnswer Application::Answer(const HttpRequest& request) const {
    if (request.url.starts_with(Infrastructure::CrossPromoService::Address))
        return StandIns::PromoServer(options_.configFolder.empty() ? "" : options_.configFolder + "/promo")
            .Handle(request);
    if (!request.url.starts_with(Infrastructure::RemoteContent::Address)) return server_->Handle(request);
    return StandIns::ContentServer(options_.configFolder.empty() ? "" : options_.configFolder + "/content")
        .Handle(request);
}

Application::~Application() {
    boot_.Clear();
    world_.Clear();
    VelmoraServices::Instance().Shutdown();
}

void Application::LoadBootScene() {
    boot_.Run(BootAsync());
}

Task<> Application::BootAsync() {
    try {
        Ref<SceneObject> scene = co_await world_.LoadSceneAsync(Infrastructure::SceneNames::Main, true);
        scene->Get<Infrastructure::SceneScope>().Build(nullptr);
    } catch (const OperationCancelled&) {
        throw;
    } catch (...) {
        GiveUp(std::current_exception());
    }
}

Scope* Application::Services() {
    const auto& running = Infrastructure::SceneScope::Running();
    return running.empty() ? nullptr : &running.front()->Services();
}

void Application::Push(InputEvent event) {
    if (nullDisplay_) nullDisplay_->Push(std::move(event));
}

void Application::SetSize(IVec2 size) {
    if (!nullDisplay_) return;
    nullDisplay_->SetSize(size);
    if (graphics_) graphics_->context->SetSize(size.x, size.y);
}

bool Application::RunFrame(float seconds) {
    if (failure_) std::rethrow_exception(std::exchange(failure_, nullptr));
    if (isClosing_) {
        // Leaving is an interruption first, or the last progress would be lost.
        if (!isPaused_) SetPaused(true);
        LetUploadsArrive();
        return false;
    }
    if (manualClock_) manualClock_->Advance(seconds);
    events_.clear();
    display_->Poll(events_);
    // In the background the game stands still. It learns how long it was away before any service hears of the
    // return: what is counted from then on must not count the absence.
    absence_ += seconds;
    if (!isPaused_ || Has(InputEvent::Kind::Resume))
        clock_.BeginFrame(static_cast<float>(std::exchange(absence_, 0)));
    HandleDeviceEvents();
    ui_.SetScreen(display_->Size(), display_->SafeArea());
    uiInput_.Process(events_);
    display_->SetTextInput(ui_.Focused() != nullptr);
    if (isPaused_) {
        // A desktop's window still shows where the game stands.
        if (Has(InputEvent::Kind::Uncovered)) {
            clock_.BeginFrame(0);
            ShowFrame();
        }
        return !isClosing_;
    }

    const auto& scopes = Infrastructure::SceneScope::Running();
    world_.StartNew();
    RunPhysicsSteps();
    tasks_.Tick();
    for (size_t i = 0; i < scopes.size(); ++i) scopes[i]->Entries().Tick();
    world_.Update();
    for (size_t i = 0; i < scopes.size(); ++i) scopes[i]->Entries().LateTick();
    ShowFrame();
    tasks_.EndFrame();
    world_.EndFrame();
    return !isClosing_;
}

void Application::ShowFrame() {
    renderWorld_.billboards.clear();
    world_.LateUpdate();
    ui_.Layout();
    if (nullDisplay_) return;
    Draw();
    graphics_->context->Present();
}

// The pause has sent the newest progress to the cloud. A server that doesn't take it is not waited for long.
void Application::LetUploadsArrive() {
    using namespace std::chrono_literals;
    display_->Hide();
    const auto latest = std::chrono::steady_clock::now() + 2500ms;
    while (network_->IsWriting() && std::chrono::steady_clock::now() < latest)
        std::this_thread::sleep_for(5ms);
}

void Application::SetPaused(bool isPaused) {
    isPaused_ = isPaused;
    audio_->SetSuspended(isPaused);
    world_.NotifyPause(isPaused);
    auto& backend = EngineEventsHandler::Instance();
    isPaused ? backend.Pause() : backend.Resume();
}

bool Application::Has(InputEvent::Kind kind) const {
    return std::ranges::find(events_, kind, &InputEvent::kind) != events_.end();
}

void Application::HandleDeviceEvents() {
    for (const InputEvent& event : events_) {
        switch (event.kind) {
            case InputEvent::Kind::Pause:
                SetPaused(true);
                break;
            case InputEvent::Kind::Resume:
                SetPaused(false);
                break;
            case InputEvent::Kind::FocusLost:
                world_.NotifyFocus(false);
                break;
            case InputEvent::Kind::FocusGained:
                world_.NotifyFocus(true);
                break;
            case InputEvent::Kind::Quit:
                Close();
                break;
            default:
                break;
        }
    }
}

void Application::RunPhysicsSteps() {
    const auto& scopes = Infrastructure::SceneScope::Running();
    while (clock_.BeginFixedStep()) {
        for (size_t i = 0; i < scopes.size(); ++i) scopes[i]->Entries().FixedTick();
        world_.PhysicsStep();
        physicsScene_.Step(FrameClock::FixedStep);
    }
}

void Application::Draw() {
    if (!graphics_) graphics_ = std::make_unique<Graphics>(*display_, models_);
    for (WorldImage* image : WorldImage::Shown()) image->Draw(graphics_->worldRenderer);
    graphics_->context->Begin(Color::Rgb(0x9B7DF2));
    if (!renderWorld_.Surfaces().empty()) {
        RenderView view = renderView_;
        if (nullDisplay_) view.resolution = 1;  // pictures are always as sharp as on a good machine
        graphics_->worldRenderer.Draw(renderWorld_, view, *graphics_->context);
    } else {
        graphics_->worldRenderer.ForgetFrame();
    }
    graphics_->paintDevice.Draw(ui_.Compose());
    graphics_->lastBuffers = GlSurface::BuffersInUse();
}

Picture Application::TakePicture() {
    Draw();
    return graphics_->context->ReadPicture();
}

}  // namespace App
