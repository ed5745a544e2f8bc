#include "app/Driver.h"

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <iomanip>
#include <istream>
#include <sstream>
#include <thread>

#include "app/Application.h"
#include "engine/json/JsonWriter.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "stand_ins/player/Player.h"

namespace App {

using namespace Engine;
using Infrastructure::PopupState;
using Infrastructure::SceneScope;

namespace {

// A malformed command: it changes nothing.
struct CommandError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

double Number(const std::string& word, double lowest = -1e9, double highest = 1e9) {
    char* end = nullptr;
    double number = std::strtod(word.c_str(), &end);
    if (word.empty() || *end) throw CommandError("'" + word + "' is no number");
    // Written so that it also refuses what is not a number at all.
    if (!(number >= lowest && number <= highest)) throw CommandError("'" + word + "' is out of bounds");
    return number;
}

double Seconds(const std::string& word) {
    return Number(word, 0, 1e6);
}

void Require(bool holds, const char* usage) {
    if (!holds) throw CommandError(std::string("expected: ") + usage);
}

bool IsNumber(const std::string& word) {
    char* end = nullptr;
    std::strtod(word.c_str(), &end);
    return !word.empty() && !*end;
}

std::string Rest(const std::vector<std::string>& words, size_t first) {
    std::string text;
    for (size_t i = first; i < words.size(); ++i) text += (i > first ? " " : "") + words[i];
    return text;
}

void WriteTexts(const std::vector<std::string>& texts, JsonWriter& answer) {
    answer.BeginArray();
    for (const std::string& text : texts) answer.Value(text);
    answer.EndArray();
}

Scope* InnermostScope() {
    const auto& running = SceneScope::Running();
    return running.empty() ? nullptr : &running.back()->Services();
}

}  // namespace

const std::map<std::string_view, Driver::Command, std::less<>> Driver::Commands = {
    {"frames", &Driver::Frames},      {"until", &Driver::Until},   {"tap", &Driver::Tap},
    {"drag", &Driver::Drag},          {"stick", &Driver::Stick},   {"tree", &Driver::Tree},
    {"state", &Driver::State},        {"save", &Driver::Save},     {"events", &Driver::Events},
    {"log", &Driver::LogLines},       {"shot", &Driver::Shot},     {"clock", &Driver::Clock},
    {"pause", &Driver::Pause},        {"resume", &Driver::Resume}, {"superspeed", &Driver::SuperSpeed},
    {"level", &Driver::Level},        {"server", &Driver::Server}, {"store", &Driver::Store},
    {"native", &Driver::NativeCalls}, {"ads", &Driver::Ads},       {"play", &Driver::Play},
    {"coins", &Driver::Coins},        {"popup", &Driver::Popup},   {"cycle", &Driver::Cycle},
    {"size", &Driver::Size},
};

// What can be waited for with "until", and whether it is there.
const std::map<std::string_view, bool (Driver::*)(const std::string&) const, std::less<>> Driver::Conditions =
    {
        {"scene", &Driver::IsSceneRunning},
        {"popup", &Driver::IsPopupOpen},
        {"closed", &Driver::IsPopupClosed},
        {"text", &Driver::IsTextShown},
};

Driver::Driver(Application& application) : application_(application) {
    logBefore_ = Log::SetSink([this](LogLevel level, std::string_view text) {
        log_.emplace_back(text);
        logBefore_(level, text);
    });
    StandIns::Publisher& publisher = application.Publisher();
    publisher_ +=
        publisher.OnAnalytics.Subscribe([this](const std::string& event) { events_.push_back(event); });
    publisher_ +=
        publisher.OnCall.Subscribe([this](const std::string& call) { nativeCalls_.push_back(call); });
}

Driver::~Driver() {
    Log::SetSink(std::move(logBefore_));
}

void Driver::Run(std::istream& commands, std::ostream& answers) {
    for (std::string line; std::getline(commands, line);) {
        std::string answer = Answer(line);
        if (answer.empty()) return;
        answers << answer << std::endl;
    }
    Answer("quit");
}

std::string Driver::Answer(const std::string& command) {
    std::istringstream stream(command);
    Words words;
    for (std::string word; stream >> std::quoted(word);) words.push_back(word);
    JsonWriter answer;
    try {
        Require(!words.empty(), "a command");
        if (words[0] == "quit") {
            application_.Close();
            application_.RunFrame(0);
            return {};
        }
        auto found = Commands.find(words[0]);
        if (found == Commands.end()) throw CommandError("there is no command '" + words[0] + "'");
        (this->*found->second)(words, answer);
        return answer.Take();
    } catch (const std::exception& error) {
        JsonWriter failure;
        failure.BeginObject().Name("ok").Value(false).Name("error").Value(error.what()).EndObject();
        return failure.Take();
    }
}

void Driver::RunFrames(int count, float seconds) {
    for (int i = 0; i < count; ++i) {
        HoldStick();
        application_.RunFrame(seconds);
        if (application_.HasRunningServer())
            std::this_thread::sleep_for(std::chrono::duration<float>(std::min(seconds, 0.1f)));
    }
}

void Driver::HoldStick() {
    Scope* services = waitingStick_ ? application_.Services() : nullptr;
    if (!services) return;
    Joystick& joystick = services->Resolve<Infrastructure::InputService>().MovementJoystick();
    if (joystick.IsActiveAndEnabled()) joystick.Tilt(*std::exchange(waitingStick_, std::nullopt));
}

Scope& Driver::StartedGame() const {
    Scope* services = application_.Services();
    if (!services || !services->Resolve<Infrastructure::SaveStorage>().IsInitialized())
        throw CommandError("the game has not started yet");
    return *services;
}

void Driver::Frames(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2 || words.size() == 3, "frames N [SECONDS]");
    double count = Number(words[1], 0), seconds = words.size() > 2 ? Seconds(words[2]) : 1 / 60.0;
    Require(count == std::floor(count), "a whole number of frames");
    RunFrames(static_cast<int>(count), static_cast<float>(seconds));
    answer.BeginObject().Name("frame").Value(application_.Clock().Frame());
    answer.Name("time").Value(application_.Clock().UnscaledTime()).EndObject();
}

Vec2 Driver::Flip(Vec2 point) const {
    return {point.x, application_.GetUi().Screen().y - point.y};
}

SceneObject* Driver::FindVisible(const std::function<bool(const SceneObject&)>& matches) const {
    SceneObject* found = nullptr;
    std::function<void(SceneObject&)> search = [&](SceneObject& object) {
        if (found || !object.IsActive() || object.IsDestroyed()) return;
        if (auto* group = object.Find<CanvasGroup>(); group && group->Alpha() <= 0) return;
        if (object.RectOrNull() && matches(object)) {
            found = &object;
            return;
        }
        // What is drawn last lies on top.
        auto children = object.Children();
        for (size_t i = children.size(); i-- > 0;) search(*children[i]);
    };
    auto roots = application_.GetWorld().Roots();
    for (size_t i = roots.size(); i-- > 0;) search(*roots[i]);
    return found;
}

SceneObject& Driver::FindVisible(const std::string& name) const {
    SceneObject* found = FindVisible([&](const SceneObject& object) {
        auto* text = object.Find<Text>();
        return ("/" + object.Path()).ends_with("/" + name) || (text && text->Value() == name);
    });
    if (!found) throw CommandError("nothing visible is called '" + name + "'");
    return *found;
}

bool Driver::IsSceneRunning(const std::string& name) const {
    Scope* scope = InnermostScope();
    return scope && scope->Resolve<Infrastructure::SceneLoadController>().GetActiveSceneName() == name &&
           !scope->Resolve<Infrastructure::LoadScreenUI>().IsOpened();
}

PopupState Driver::StateOfPopup(const std::string& name) const {
    Scope* services = application_.Services();
    return services ? services->Resolve<Infrastructure::PopupService>().StateOf(name) : PopupState::None;
}

bool Driver::IsPopupOpen(const std::string& name) const {
    Scope* services = application_.Services();
    return services && services->Resolve<Infrastructure::PopupService>().TakesTaps(name);
}

bool Driver::IsPopupClosed(const std::string& name) const {
    PopupState state = StateOfPopup(name);
    return state == PopupState::None || state == PopupState::Closed;
}

bool Driver::IsTextShown(const std::string& words) const {
    return FindVisible([&](const SceneObject& object) {
        auto* text = object.Find<Text>();
        return text && text->Value() == words;
    });
}

void Driver::Until(const Words& words, JsonWriter& answer) {
    auto condition = words.size() < 3 ? Conditions.end() : Conditions.find(words[1]);
    Require(condition != Conditions.end(), "until scene|popup|closed|text NAME [SECONDS]");
    bool hasLimit = words.size() > 3 && IsNumber(words.back());
    double limit = hasLimit ? Seconds(words.back()) : 60;
    std::string name = Rest(hasLimit ? Words(words.begin(), words.end() - 1) : words, 2);

    auto isThere = [&] { return (this->*condition->second)(name); };
    for (double time = 0; !isThere() && time < limit; time += 1 / 60.0) RunFrames(1);
    answer.BeginObject().Name("ok").Value(isThere());
    if (!isThere())
        answer.Name("error").Value(fmt::format("'{}' is not there after {:g} seconds", name, limit));
    answer.Name("time").Value(application_.Clock().UnscaledTime()).EndObject();
}

void Driver::Touch(Vec2 from, Vec2 to, float seconds, JsonWriter& answer) {
    SceneObject* hit = application_.GetUi().HitTest(from);
    std::string path = hit ? hit->Path() : "";
    application_.Push({.kind = InputEvent::Kind::PointerDown, .position = from});
    RunFrames(1);
    int steps = std::max(1, static_cast<int>(seconds * 60));
    for (int i = 1; i <= steps && from != to; ++i) {
        Vec2 position = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(steps));
        application_.Push({.kind = InputEvent::Kind::PointerMove, .position = position});
        RunFrames(1);
    }
    application_.Push({.kind = InputEvent::Kind::PointerUp, .position = to});
    RunFrames(1);
    answer.BeginObject().Name("ok").Value(true).Name("hit").Value(path).EndObject();
}

Vec2 Driver::PointOf(const std::string& x, const std::string& y) const {
    return Flip({static_cast<float>(Number(x)), static_cast<float>(Number(y))});
}

void Driver::Tap(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 2, "tap NAME or tap X Y");
    bool isPoint = words.size() == 3 && IsNumber(words[1]) && IsNumber(words[2]);
    Vec2 point =
        isPoint ? PointOf(words[1], words[2]) : FindVisible(Rest(words, 1)).Rectangle().WorldRect().Center();
    Touch(point, point, 0, answer);
}

void Driver::Drag(const Words& words, JsonWriter& answer) {
    Require(words.size() == 5 || words.size() == 6, "drag X1 Y1 X2 Y2 [SECONDS]");
    double seconds = words.size() > 5 ? Seconds(words[5]) : 0.3;
    Touch(PointOf(words[1], words[2]), PointOf(words[3], words[4]), static_cast<float>(seconds), answer);
}

void Driver::Stick(const Words& words, JsonWriter& answer) {
    bool isOff = words.size() == 2 && words[1] == "off";
    Require(isOff || words.size() == 3, "stick X Y or stick off");
    waitingStick_.reset();
    if (isOff) {
        StartedGame().Resolve<Infrastructure::InputService>().MovementJoystick().Center();
    } else {
        waitingStick_ = {static_cast<float>(Number(words[1])), static_cast<float>(Number(words[2]))};
        HoldStick();
    }
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Play(const Words& words, JsonWriter& answer) {
    Require(words.size() <= 2, "play [SECONDS]");
    float longest = words.size() > 1 ? static_cast<float>(Seconds(words[1])) : 600;
    if (!IsSceneRunning(Infrastructure::SceneNames::Game)) throw CommandError("no level is open");
    auto runFrame = [this](float seconds) {
        RunFrames(1, seconds);
        if (!IsSceneRunning(Infrastructure::SceneNames::Game)) throw CommandError("the level was left");
    };
    StandIns::PlayedLevel played = StandIns::PlayLevel(*InnermostScope(), 1, longest, runFrame);
    if (!played.isDecided) throw CommandError(fmt::format("not decided after {:g} seconds", longest));
    answer.BeginObject().Name("ok").Value(true).Name("won").Value(played.isWon);
    answer.Name("seconds").Value(played.seconds).EndObject();
}

void Driver::SuperSpeed(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2 && (words[1] == "on" || words[1] == "off"), "superspeed on or superspeed off");
    auto& superSpeed = StartedGame().Resolve<Features::SuperSpeed::SuperSpeedController>();
    words[1] == "on" ? superSpeed.CheatMax() : superSpeed.CheatReset();
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Level(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2 && Number(words[1], 1) > 0, "level NUMBER");
    Scope& services = StartedGame();
    int index = static_cast<int>(Number(words[1])) - 1;
    auto& levels = services.Resolve<Features::Level::LevelService>();
    Task<> change = levels.SetCurrentLevelAsync(index, "", {});
    while (!change.IsDone()) RunFrames(1);  // it may have to be fetched
    change.Result();
    levels.OnLevelIncremented.Raise();  // features open with their level
    services.Resolve<Infrastructure::SceneLoadController>().LoadNextScene();
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::WriteTree(const SceneObject& object, JsonWriter& answer) const {
    answer.BeginObject().Name("name").Value(object.Name());
    answer.Name("type").BeginArray();
    for (const Component* component : object.Components()) answer.Value(ShortTypeName(typeid(*component)));
    answer.EndArray();
    if (auto* text = object.Find<Text>()) answer.Name("text").Value(text->Value());
    if (const RectTransform* rectangle = object.RectOrNull()) {
        Rect rect = rectangle->WorldRect();
        Vec2 topLeft = Flip({rect.min.x, rect.Max().y});
        answer.Name("rectangle")
            .BeginArray()
            .Value(topLeft.x)
            .Value(topLeft.y)
            .Value(rect.size.x)
            .Value(rect.size.y)
            .EndArray();
    }
    if (auto* control = object.Find<Selectable>())
        answer.Name("interactable").Value(control->Enabled() && control->IsInteractable());
    bool hasChildren = false;
    for (const SceneObject* child : object.Children()) {
        if (!child->IsActive() || child->IsDestroyed() || !child->RectOrNull()) continue;
        if (!std::exchange(hasChildren, true)) answer.Name("children").BeginArray();
        WriteTree(*child, answer);
    }
    if (hasChildren) answer.EndArray();
    answer.EndObject();
}

void Driver::Tree(const Words& words, JsonWriter& answer) {
    if (words.size() > 1) return WriteTree(FindVisible(Rest(words, 1)), answer);
    answer.BeginArray();
    std::function<void(const SceneObject&)> search = [&](const SceneObject& object) {
        if (!object.IsActive() || object.IsDestroyed()) return;
        if (object.RectOrNull()) return WriteTree(object, answer);
        for (const SceneObject* child : object.Children()) search(*child);
    };
    for (const SceneObject* root : application_.GetWorld().Roots()) search(*root);
    answer.EndArray();
}

void Driver::State(const Words&, JsonWriter& answer) {
    answer.BeginObject();
    if (Scope* scope = InnermostScope()) {
        std::string scene = scope->Resolve<Infrastructure::SceneLoadController>().GetActiveSceneName();
        if (!scene.empty()) answer.Name("scene").Value(scene);
        for (const Infrastructure::IStateReporter* reporter :
             scope->ResolveAll<Infrastructure::IStateReporter>()) {
            reporter->ReportState(answer);
        }
    }
    answer.EndObject();
}

void Driver::Save(const Words&, JsonWriter& answer) {
    Scope& services = StartedGame();
    Infrastructure::Progress& progress = services.Resolve<Infrastructure::SaveStorage>().GetProgress();
    services.Resolve<Infrastructure::SystemsRegistryGlobal>().PrepareSave(progress);
    answer.Raw(Infrastructure::ProgressToJson(progress));
}

void Driver::Events(const Words&, JsonWriter& answer) {
    answer.BeginArray();
    for (const std::string& event : std::exchange(events_, {})) answer.Raw(event);
    answer.EndArray();
}

void Driver::LogLines(const Words&, JsonWriter& answer) {
    WriteTexts(std::exchange(log_, {}), answer);
}

void Driver::NativeCalls(const Words&, JsonWriter& answer) {
    WriteTexts(std::exchange(nativeCalls_, {}), answer);
}

void Driver::Shot(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 2, "shot FILE");
    auto png = EncodePng(application_.TakePicture());
    std::ofstream file(Rest(words, 1), std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    if (!file.flush()) throw CommandError("can't write '" + Rest(words, 1) + "'");
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::MoveClock(double seconds) {
    application_.MovableClock()->Advance(seconds);
    if (Scope* services = application_.Services())
        services->Resolve<Infrastructure::DateTimeService>().SkipServerTime(seconds);
}

void Driver::Cycle(const Words& words, JsonWriter& answer) {
    const auto type =
        words.size() == 2 ? EnumFromName<Infrastructure::TimeCycleType>(words[1]) : std::nullopt;
    Require(type.has_value(), "cycle Daily|Weekly|Monthly|SuperDiscountWeekly|FreePaidOfferWeekly");
    auto* cycle = StartedGame().Resolve<Infrastructure::TimeCyclesService>().TryGetCycleItemReadable(*type);
    if (!cycle) throw CommandError("TimeCyclesConfig has no " + words[1]);
    // The player is away meanwhile. The cycle begins anew once the time servers have been asked.
    const DateTime end = cycle->NextResetDate();
    application_.Push({.kind = InputEvent::Kind::Pause});
    RunFrames(1);
    MoveClock(cycle->TimeRest() + 1);
    application_.Push({.kind = InputEvent::Kind::Resume});
    for (int i = 0; i < 600 && cycle->NextResetDate() == end; ++i) RunFrames(1);
    answer.BeginObject().Name("ok").Value(true);
    answer.Name("date").Value(application_.MovableClock()->UtcNow().ToIso8601()).EndObject();
}

void Driver::Coins(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2, "coins N");
    const int count = static_cast<int>(Number(words[1], 0));
    StartedGame().Resolve<Features::Economy::Wallet>().Set(Features::Economy::CurrencyType::Coins, count,
                                                           Features::Economy::Reason::In::Cheat);
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Popup(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2, "popup NAME");
    auto& popups = StartedGame().Resolve<Infrastructure::PopupService>();
    Task<Ref<Infrastructure::PopupBase>> opening = popups.OpenAsync<Infrastructure::PopupBase>(words[1]);
    for (int i = 0; i < 600 && !opening.IsDone(); ++i) RunFrames(1);
    if (!opening.IsDone()) throw CommandError("the popup did not open within 10 seconds");
    answer.BeginObject().Name("ok").Value(bool(opening.Result())).EndObject();
}

void Driver::Size(const Words& words, JsonWriter& answer) {
    Require(words.size() == 3, "size WIDTH HEIGHT");
    application_.SetSize(
        {static_cast<int>(Number(words[1], 1, 8192)), static_cast<int>(Number(words[2], 1, 8192))});
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Clock(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2, "clock SECONDS");
    MoveClock(Number(words[1]));
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Server(const Words& words, JsonWriter& answer) {
    using Mood = FarEnd::Mood;
    FarEnd farEnd;
    if (words.size() == 3 && words[1] == "delay") {
        farEnd.delaySeconds = Seconds(words[2]);
    } else {
        Require(words.size() == 2 && (words[1] == "down" || words[1] == "refuse" || words[1] == "up"),
                "server delay SECONDS, server down, server refuse or server up");
        farEnd.mood = words[1] == "down"     ? Mood::Silent
                      : words[1] == "refuse" ? Mood::Refuses
                                             : Mood::Answers;
    }
    if (!application_.WayToServer())
        throw CommandError("the game server is a program of its own; it takes commands itself");
    application_.WayToServer()->SetFarEnd(farEnd);
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Store(const Words& words, JsonWriter& answer) {
    StandIns::StandInStore& store = application_.Publisher().store;
    const bool isDelivery = words.size() == 2 && words[1] == "deliver";
    const auto mood = words.size() == 2 ? EnumFromName<StandIns::StoreMood>(words[1]) : std::nullopt;
    Require(isDelivery || mood,
            "store success|cancel|pending|error|network|late|twice|unconfirmed|silent or store deliver");
    isDelivery ? store.Deliver() : store.Meet(*mood);
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Ads(const Words& words, JsonWriter& answer) {
    const auto mood = words.size() == 2 ? EnumFromName<StandIns::AdMood>(words[1]) : std::nullopt;
    Require(mood.has_value(), "ads ready|none|closed|rewarded");
    application_.Publisher().ads = mood;
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Pause(const Words&, JsonWriter& answer) {
    application_.Push({.kind = InputEvent::Kind::Pause});
    RunFrames(1);
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Resume(const Words&, JsonWriter& answer) {
    application_.Push({.kind = InputEvent::Kind::Resume});
    RunFrames(1);
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

}  // namespace App
