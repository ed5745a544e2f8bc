// A backend client with a game server within the process, for tests.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/net/LocalNetwork.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/VelmoraServices.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "stand_ins/game_server/LocalServer.h"

namespace Velmora::Services {

// Keeps what the client writes.
class RecordingLogger final : public Logging::ILogger {
public:
    void LogDebug(const std::string& message) override { text += message + "\n"; }
    void LogInfo(const std::string& message) override { text += message + "\n"; }
    void LogWarning(const std::string& message) override { text += message + "\n"; }
    void LogError(const std::string& message) override { text += message + "\n"; }
    void LogException(const std::exception_ptr& error) override {
        text += Engine::DescribeException(error) + "\n";
    }
    std::string text;
};

class BackendTest : public testing::Test {
protected:
    ~BackendTest() override { VelmoraServices::Instance().Shutdown(); }

    void Start(std::shared_ptr<Logging::ILogger> logger = nullptr, Engine::Files* files = nullptr) {
        VelmoraServices::Instance().Initialize({.appKey = settings.appKey,
                                                .appVersion = "1.2",
                                                .deviceId = "device-id",
                                                .getLevel = [this] { return level; },
                                                .logger = std::move(logger),
                                                .network = &network,
                                                .files = files});
    }
    void Frame(float seconds = 0.1f) {
        clock.BeginFrame(seconds);
        loop.Tick();
        loop.EndFrame();
    }
    template <class T>
    T Await(Engine::Task<T> task) {
        for (int i = 0; i < 1000 && !task.IsDone(); ++i) Frame();
        if (!task.IsDone()) throw std::runtime_error("the task hangs");
        return task.Result();
    }
    GameServer::Session LogIn(const std::string& device = "device-id") {
        return Await(client.AuthenticateDeviceAsync(device));
    }

    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    StandIns::LocalServerSettings settings = [] {
        StandIns::LocalServerSettings chosen;
        chosen.leaderboards = {{"weekly", 7 * 86400, 50, {R"({"containerId":"gold"})"}}};
        return chosen;
    }();
    StandIns::LocalServer server{settings};
    Engine::LocalNetwork network{[this](const auto& request) { return server.Handle(request); }};
    GameServer::Client client{"https", "game.test", 443, settings.serverKey};
    int level = 12;
};

}  // namespace Velmora::Services
