// What every request goes through: checks, retries, the cache, errors and what the log may hold.
#include "engine/net/Encoding.h"
#include "quarrow/backend_client/BackendFixture.h"
#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/base/StaticCache.h"
#include "quarrow/backend_client/game_server/RunOperation.h"
#include "quarrow/backend_client/middleware/Diagnostics.h"
#include "quarrow/backend_client/middleware/Middleware.h"
#include "quarrow/backend_client/responses/ParseResponse.h"

namespace Velmora::Services {
namespace {

using namespace GameServer;
using namespace testing;

TEST_F(BackendTest, AnErrorStatusWinsOverAnUnreadableBody) {
    Start();
    Session session = LogIn();
    int told = 0;
    auto telling = VelmoraServices::Instance().OnRequestException.Subscribe([&](const auto&) { ++told; });
    server.Answer({.path = "/v2/user", .status = 500, .body = "<html>"});
    server.Answer({.path = "/v2/user", .status = 200, .body = "<html>"});
    server.Answer({.path = "/v2/user", .status = 200, .body = ""});
    auto call = [&] { Await(GameServerMethodExecutor::GetUsersAsync(client, session)); };
    EXPECT_THAT(call, ThrowsMessage<ApiResponseException>(
                          "ApiResponseException(StatusCode=500, Message='<html>', GrpcStatusCode=-1)"));
    EXPECT_THROW(call(), Engine::JsonError);
    EXPECT_THROW(call(), Exceptions::VMRException);
    EXPECT_EQ(told, 2);
}

TEST_F(BackendTest, ARequestSaysHowItsAnswerIsRead) {
    Start();
    GetCustomGameConfigRequest<HttpResponseBase<Model::ResourceRequestConfig>> request{.id = "lives_config"};
    constexpr Operation<decltype(request)> GetConfig;
    server.Answer({.path = "/api/*", .times = 2, .status = 200, .body = R"({"requestTimeLimit":null})"});
    EXPECT_THROW(Await(GetConfig(client, request)), Engine::JsonError);
    request.jsonSerializerSettings.nullIsMissing = true;
    EXPECT_EQ(Await(GetConfig(client, request)).period, 0);
}

TEST_F(BackendTest, TimeAndCancellationEndInTheSameError) {
    Start();
    Session session = LogIn();
    server.Answer({.path = "/v2/user", .times = -1, .delaySeconds = 20});
    auto began = clock.UnscaledTime();
    EXPECT_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session)), Engine::OperationCancelled);
    EXPECT_NEAR(clock.UnscaledTime() - began, 15, 0.2);
    Client impatient = client;
    impatient.timeoutSeconds = 4;
    began = clock.UnscaledTime();
    EXPECT_THROW(Await(GameServerMethodExecutor::GetUsersAsync(impatient, session)),
                 Engine::OperationCancelled);
    EXPECT_NEAR(clock.UnscaledTime() - began, 4, 0.2);

    Engine::CancellationSource source;
    auto task = GameServerMethodExecutor::GetUsersAsync(client, session, {}, source.Token());
    source.Cancel();
    try {
        Await(std::move(task));
        FAIL();
    } catch (const Engine::OperationCancelled& cancelled) {
        EXPECT_EQ(cancelled.Token(), source.Token());
    }
}

TEST_F(BackendTest, RetriesWaitLongerEachTimeAndKeepAllErrors) {
    Start();
    Session session = LogIn();
    std::string waits;
    RetryConfiguration retry{
        .jitter = [](const auto&, int delay, auto&) { return delay; },
        .retryListener = [&](int, const Retry& next) { waits += std::to_string(next.jitterBackoff) + " "; }};
    server.Answer({.path = "/v2/user", .times = 3, .status = 503});
    EXPECT_NO_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session, {}, {{}, &retry})));
    EXPECT_EQ(waits, "500 1000 2000 ");

    server.Answer({.path = "/v2/user", .times = 4, .dropped = true});
    server.TakeRequests();
    try {
        Await(GameServerMethodExecutor::GetUsersAsync(client, session, {}, {{}, &retry}));
        FAIL();
    } catch (const Exceptions::RetryExceededException& error) {
        EXPECT_EQ(error.Errors().size(), 4u);
    }
    EXPECT_EQ(server.TakeRequests().size(), 4u);

    EXPECT_THROW(Await(GameServerMethodExecutor::DeleteGroupAsync(client, session, {}, {{}, &retry})),
                 Exceptions::ArgumentNullException);
    EXPECT_TRUE(server.TakeRequests().empty()) << "what misses something is neither sent nor tried again";
}

TEST_F(BackendTest, NamesInPathsStayOneSegment) {
    Start();
    Session session = LogIn();
    auto state = [&](std::string name) {
        Await(GameServerLeaderboardsExtensions::GetLeaderboardStateAsync(
            client, session, {.leaderboardName = std::move(name)}));
    };
    server.TakeRequests();
    EXPECT_THROW(state("../storage?x=ü"), ApiResponseException);
    EXPECT_THAT(server.TakeRequests().at(0).url,
                HasSubstr("/leaderboards/..%2Fstorage%3Fx%3D%C3%BC/owner_state"));
    EXPECT_THROW(state(".."), Exceptions::ArgumentException);
    EXPECT_THAT([&] { state(""); }, ThrowsMessage<Exceptions::ArgumentException>(StrEq("LeaderboardName")));
    EXPECT_TRUE(server.TakeRequests().empty());
}

TEST_F(BackendTest, TheLogNeverHoldsWhatOpensAnAccount) {
    auto log = std::make_shared<RecordingLogger>();
    Start(log);
    Session session = LogIn("secret-device");
    Await(client.WriteStorageObjectsAsync(session,
                                          {{.collection = "game", .key = "all", .value = R"({"coins":5})"}}));
    Await(GameServerMethodExecutor::GetAccountAsync(client, session));
    Await(GameServerMethodExecutor::LinkEmailAsync(client, session, {"a@b.test", "secret-word"}));
    Session forced =
        Await(GameServerAuthExtensions::ForceLinkAsync(client, session, "custom", "secret-service"));
    Await(GameServerMethodExecutor::SessionLogoutAsync(
        client, {.requestBody = {session.refreshToken, session.authToken}}));
    server.Answer({.path = "/v2/storage", .dropped = true});
    EXPECT_THROW(Await(client.WriteStorageObjectsAsync(session, {})), Engine::NetworkError);
    const RetryConfiguration retry{.baseDelayMs = 1, .maxAttempts = 2};
    for (const RetryConfiguration* tries : {static_cast<const RetryConfiguration*>(nullptr), &retry}) {
        server.Answer({.path = "/v2/account/authenticate/*",
                       .times = tries ? 2 : 1,
                       .status = 400,
                       .body = "secret-device is unknown"});
        EXPECT_THAT(
            [&] { Await(client.AuthenticateDeviceAsync("secret-device", {}, true, {}, {{}, tries})); },
            ThrowsMessage<std::exception>(Not(HasSubstr("secret-"))))
            << "whoever catches it logs it";
    }
    EXPECT_THAT(log->text, HasSubstr("Code 400"));
    server.Answer({.path = "/v2/user", .status = 418});
    EXPECT_ANY_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session)));
    EXPECT_THAT(log->text, HasSubstr("RECEIVED MESSAGE: (418)")) << "it has no phrase";
    EXPECT_THAT(log->text,
                AllOf(HasSubstr("Velmora.Services.Middleware.WebApiSendMiddleware: {"), HasSubstr("coins")));
    for (const std::string& secret :
         {std::string("secret-"), std::string("device-id"), settings.serverKey, session.authToken,
          session.refreshToken, forced.authToken, Engine::ToBase64(settings.serverKey + ":")}) {
        EXPECT_THAT(log->text, Not(HasSubstr(secret)));
    }
}

TEST_F(BackendTest, AChainOfOnesOwnRenewsSessionsThatEndSoon) {
    Start();
    using namespace Middleware;
    MiddlewarePipeline chain;
    chain.AddMiddleWare<SessionRefreshMiddleware>();
    chain.AddMiddleWare<WebApiSendMiddleware>(network);
    auto send = [&](Engine::DateTime end) {
        GameServerGetAccountRequest request;
        request.session = LogIn();
        request.session->expireTime = end;
        Util::SetGameServerCommonParameters(request, client, "", {});
        const std::string before = request.session->authToken;
        server.TakeRequests();
        EXPECT_EQ(Await(chain.Run({&request, &DescriptionOf<GameServerGetAccountRequest>()}))->message.status,
                  200);
        const auto sent = server.TakeRequests();
        const std::string& token = request.session->authToken;
        EXPECT_EQ(*Engine::FindHeader(sent.back().headers, "Authorization"), "Bearer " + token);
        EXPECT_EQ(sent.size(), token == before ? 1u : 2u);
        return token != before;
    };
    EXPECT_TRUE(send(Engine::SystemClock().UtcNow().AddSeconds(240)));
    EXPECT_FALSE(send(Engine::SystemClock().UtcNow().AddSeconds(360)));
}

class MemoryFiles final : public Engine::Files {
public:
    bool Exists(const std::string& path) const override { return files.contains(path); }
    std::vector<std::string> List(std::string_view) const override { return {}; }
    std::optional<std::string> Read(const std::string& path) const override {
        auto found = files.find(path);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
    void Write(const std::string& path, std::string_view text, const std::string&) override {
        if (isFull) throw std::runtime_error("the disk is full");
        files[path] = text;
    }
    void Delete(const std::string& path) override { files.erase(path); }
    std::map<std::string, std::string> files;
    bool isFull = false;
};

TEST_F(BackendTest, WhatTheServerKnowsToBeUnchangedComesFromTheCache) {
    MemoryFiles files;
    Start(nullptr, &files);
    Session session = LogIn();
    auto list = [&] {
        return Await(GameServerLeaderboardsExtensions::ListLeaderboardsAsync(client, session))
            .leaderboards.at(0)
            .name;
    };
    server.Answer({.path = "/api/*", .status = 304});
    EXPECT_THROW(list(), Exceptions::VMRException) << "there is nothing yet that could be unchanged";
    EXPECT_EQ(list(), "weekly");
    files.isFull = true;
    EXPECT_NO_THROW(EngineEventsHandler::Instance().Pause());
    files.isFull = false;
    EngineEventsHandler::Instance().Pause();
    ASSERT_EQ(files.files.size(), 1u);
    EXPECT_EQ(files.files.begin()->first,
              "VelmoraServices/Cache/game.test+%2Fapi%2Fquarrow%2Fv1%2Fstatic%2Fleaderboards");

    VelmoraServices::Instance().Shutdown();
    Start(nullptr, &files);
    server.TakeRequests();
    EXPECT_EQ(list(), "weekly");
    EXPECT_TRUE(Engine::FindHeader(server.TakeRequests().at(0).headers, "If-None-Match"));

    files.files.begin()->second = "null";
    VelmoraServices::Instance().Shutdown();
    Start(nullptr, &files);
    EXPECT_EQ(
        Await(GameServerLeaderboardsExtensions::ListLeaderboardsWithEtagAsync(client, session)).eTag.size(),
        34u);
}

TEST_F(BackendTest, DiagnosticsCountAndNeverDisturb) {
    Start();
    Session session = LogIn();
    IVMRDiagnostics& diagnostics = VelmoraServices::Instance().Diagnostics();
    int requests = diagnostics.HttpRequestsCount(), responses = diagnostics.HttpResponsesCount(),
        errors = diagnostics.HttpErrorsCount();
    LogIn();
    EXPECT_EQ(diagnostics.HttpRequestsCount(), requests) << "it is not switched on";
    diagnostics.enabled = true;
    auto throwing =
        diagnostics.HttpResponseReceived.Subscribe([](const auto&...) { throw std::runtime_error("no"); });
    server.Answer({.path = "/v2/user", .status = 500});
    server.Answer({.path = "/v2/user", .dropped = true});
    EXPECT_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session)), ApiResponseException);
    EXPECT_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session)), Engine::NetworkError);
    EXPECT_NO_THROW(Await(GameServerMethodExecutor::GetUsersAsync(client, session)));
    std::string heard;
    auto listening =
        diagnostics.SocketRequestSent.Subscribe([&](const std::string& address) { heard += address; });
    VMRDiagnostics::Instance().RegisterSocketRequest("wss://h");
    diagnostics.enabled = false;
    VMRDiagnostics::Instance().RegisterSocketRequest("wss://h");
    EXPECT_EQ(heard, "wss://h");
    EXPECT_EQ(diagnostics.HttpRequestsCount() - requests, 3);
    EXPECT_EQ(diagnostics.HttpResponsesCount() - responses, 2);
    EXPECT_EQ(diagnostics.HttpErrorsCount() - errors, 1);
}

}  // namespace
}  // namespace Velmora::Services
