// What the whole backend client reads of the application: who it is (VelmoraAppInfo, filled once by the
// facade at start-up) and when it goes to the background (EngineEventsHandler, told by the application).
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "quarrow/backend_client/base/Logging.h"

namespace Velmora::Services {

// The key itself. Throws when it is empty.
const std::string& RequireAppKey(const std::string& appKey);

class VelmoraAppInfo {
public:
    static VelmoraAppInfo& Instance();

    struct Values {
        std::string appKey;
        std::string appVersion;
        std::string deviceId;
        std::function<std::string()> getIdfa;  // the advertising id; empty when there is none
        std::function<int()> getLevel;
        std::function<int()> getPlayingTime;
        std::shared_ptr<Logging::ILogger> logger;
    };
    void SetAppInfo(Values values) { values_ = std::move(values); }

    const std::string& AppKey() const { return values_.appKey; }
    const std::string& AppVersion() const { return values_.appVersion; }
    const std::string& DeviceId() const { return values_.deviceId; }
    std::string Idfa() const;
    int GetLevel() const { return values_.getLevel ? values_.getLevel() : 0; }
    int GetPlayingTime() const { return values_.getPlayingTime ? values_.getPlayingTime() : 0; }
    std::shared_ptr<Logging::ILogger> Logger() const { return values_.logger; }
    const std::string& GetRequiredAppKey() const { return RequireAppKey(values_.appKey); }
    static constexpr const char* SDKVersion = "1.1.53";

private:
    Values values_;
};

class EngineEventsHandler {
public:
    static EngineEventsHandler& Instance();

    // Called by the application when it leaves the foreground and comes back.
    void Pause() { AppPause.Raise(); }
    void Resume() { AppResume.Raise(); }

    Engine::Event<> AppPause;
    Engine::Event<> AppResume;
};

}  // namespace Velmora::Services
