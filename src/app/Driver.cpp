#include "app/Driver.h"

#include <cstdlib>
#include <fstream>
#include <sstream>

#include "app/Application.h"
#include "engine/json/JsonWriter.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/core/device/InputService.h"
#include "quarrow/core/lifecycle/SystemsRegistry.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenUI.h"
#include "quarrow/core/scenes/SceneLoadController.h"

namespace App {

using namespace Engine;
using Infrastructure::SceneScope;

namespace {

// A malformed command: it changes nothing.
struct CommandError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

float Number(const std::string& word) {
    char* end = nullptr;
    float number = std::strtof(word.c_str(), &end);
    if (word.empty() || *end || !std::isfinite(number)) throw CommandError("'" + word + "' is no number");
    return number;
}

void Require(bool holds, const char* usage) {
    if (!holds) throw CommandError(std::string("expected: ") + usage);
}

std::string Rest(const std::vector<std::string>& words, size_t first) {
    std::string text;
    for (size_t i = first; i < words.size(); ++i) text += (i > first ? " " : "") + words[i];
    return text;
}

Scope* InnermostScope() {
    const auto& running = SceneScope::Running();
    return running.empty() ? nullptr : &running.back()->Services();
}

}  // namespace

const std::map<std::string_view, Driver::Command, std::less<>> Driver::Commands = {
    {"frames", &Driver::Frames}, {"until", &Driver::Until}, {"tap", &Driver::Tap},     {"drag", &Driver::Drag},
    {"tree", &Driver::Tree},     {"state", &Driver::State}, {"save", &Driver::Save},   {"log", &Driver::LogLines},
    {"stick", &Driver::Stick},   {"shot", &Driver::Shot},   {"clock", &Driver::Clock}, {"pause", &Driver::Pause}, {"resume", &Driver::Resume},
};

Driver::Driver(Application& application) : application_(application) {
    logBefore_ = Log::SetSink([this](LogLevel level, std::string_view text) {
        log_.emplace_back(text);
        logBefore_(level, text);
    });
}

Driver::~Driver() { Log::SetSink(std::move(logBefore_)); }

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
    application_.RunFrame(0);
}

std::string Driver::Answer(const std::string& command) {
    std::istringstream stream(command);
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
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
    for (int i = 0; i < count; ++i) application_.RunFrame(seconds);
}

void Driver::Frames(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 2 && words.size() <= 3, "frames N [SECONDS]");
    float count = Number(words[1]), seconds = words.size() > 2 ? Number(words[2]) : 1 / 60.0f;
    Require(count >= 0 && count <= 1e7f && seconds >= 0, "frames N [SECONDS]");
    RunFrames(static_cast<int>(count), seconds);
    answer.BeginObject().Name("frame").Value(application_.Clock().Frame());
    answer.Name("time").Value(application_.Clock().UnscaledTime()).EndObject();
}

Vec2 Driver::Flip(Vec2 point) const { return {point.x, application_.GetUi().Screen().y - point.y}; }

SceneObject* Driver::FindVisible(std::string_view name) const {
    SceneObject* found = nullptr;
    std::function<void(const SceneObject&)> search = [&](const SceneObject& object) {
        if (found || !object.IsActive() || object.IsDestroyed()) return;
        if (auto* group = object.Find<CanvasGroup>(); group && group->Alpha() <= 0) return;
        std::string path = object.Path();
        auto* text = object.Find<Text>();
        bool isPathEnd = path.size() > name.size() && path.ends_with(name) && path[path.size() - name.size() - 1] == '/';
        if (object.RectOrNull() && (path == name || isPathEnd || (text && text->Value() == name))) {
            found = const_cast<SceneObject*>(&object);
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

bool Driver::IsThere(std::string_view what, std::string_view name) const {
    Scope* scope = InnermostScope();
    if (!scope) return false;
    if (what == "text") return FindVisible(name) != nullptr;
    if (what == "scene") {
        return scope->Resolve<Infrastructure::SceneLoadController>().GetActiveSceneName() == name &&
               !scope->Resolve<Infrastructure::LoadScreenUI>().IsOpened();
    }
    throw CommandError("expected: until scene|popup|closed|text NAME [SECONDS]");
}

void Driver::Until(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 3, "until scene|popup|closed|text NAME [SECONDS]");
    float limit = 60;
    std::string name = Rest(words, 2);
    char* end = nullptr;
    float last = std::strtof(words.back().c_str(), &end);
    if (words.size() > 3 && !*end) {
        limit = last;
        name = name.substr(0, name.size() - words.back().size() - 1);
    }
    bool isThere = IsThere(words[1], name);
    for (float time = 0; !isThere && time < limit; time += 1 / 60.0f) {
        RunFrames(1);
        isThere = IsThere(words[1], name);
    }
    answer.BeginObject().Name("ok").Value(isThere);
    if (!isThere) answer.Name("error").Value("not there after " + fmt::format("{:g}", limit) + " seconds");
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

void Driver::Tap(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 2, "tap NAME or tap X Y");
    char* end = nullptr;
    std::strtof(words[1].c_str(), &end);
    if (words.size() == 3 && !*end) {
        Vec2 point = Flip({Number(words[1]), Number(words[2])});
        return Touch(point, point, 0, answer);
    }
    std::string name = Rest(words, 1);
    SceneObject* object = FindVisible(name);
    if (!object) throw CommandError("nothing visible is called '" + name + "'");
    Vec2 point = object->Rectangle().WorldRect().Center();
    Touch(point, point, 0, answer);
}

void Driver::Drag(const Words& words, JsonWriter& answer) {
    Require(words.size() == 5 || words.size() == 6, "drag X1 Y1 X2 Y2 [SECONDS]");
    Touch(Flip({Number(words[1]), Number(words[2])}), Flip({Number(words[3]), Number(words[4])}),
          words.size() > 5 ? Number(words[5]) : 0.3f, answer);
}

void Driver::Stick(const Words& words, JsonWriter& answer) {
    bool isOff = words.size() == 2 && words[1] == "off";
    Require(isOff || words.size() == 3, "stick X Y or stick off");
    Scope* services = application_.Services();
    if (!services) throw CommandError("the game has not started yet");
    Joystick& joystick = services->Resolve<Infrastructure::InputService>().MovementJoystick();
    if (isOff) {
        joystick.Center();
    } else {
        joystick.Tilt({Number(words[1]), Number(words[2])});
    }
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
        answer.Name("rectangle").BeginArray().Value(topLeft.x).Value(topLeft.y).Value(rect.size.x).Value(rect.size.y).EndArray();
    }
    if (auto* control = object.Find<Selectable>()) answer.Name("interactable").Value(control->Enabled() && control->IsInteractable());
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
    if (words.size() > 1) {
        SceneObject* object = FindVisible(Rest(words, 1));
        if (!object) throw CommandError("nothing visible is called '" + Rest(words, 1) + "'");
        return WriteTree(*object, answer);
    }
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
        for (const Infrastructure::IStateReporter* reporter : scope->ResolveAll<Infrastructure::IStateReporter>()) {
            reporter->ReportState(answer);
        }
    }
    answer.EndObject();
}

void Driver::Save(const Words&, JsonWriter& answer) {
    Scope* scope = application_.Services();
    if (!scope) throw CommandError("the game has not started yet");
    Infrastructure::Progress& progress = scope->Resolve<Infrastructure::SaveStorage>().GetProgress();
    scope->Resolve<Infrastructure::SystemsRegistryGlobal>().PrepareSave(progress);
    answer.Raw(Infrastructure::ProgressToJson(progress));
}

void Driver::LogLines(const Words&, JsonWriter& answer) {
    answer.BeginArray();
    for (const std::string& line : std::exchange(log_, {})) answer.Value(line);
    answer.EndArray();
}

void Driver::Shot(const Words& words, JsonWriter& answer) {
    Require(words.size() >= 2, "shot FILE");
    auto png = EncodePng(application_.TakePicture());
    std::ofstream file(Rest(words, 1), std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    if (!file.flush()) throw CommandError("can't write '" + Rest(words, 1) + "'");
    answer.BeginObject().Name("ok").Value(true).EndObject();
}

void Driver::Clock(const Words& words, JsonWriter& answer) {
    Require(words.size() == 2, "clock SECONDS");
    application_.MovableClock()->Advance(Number(words[1]));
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
