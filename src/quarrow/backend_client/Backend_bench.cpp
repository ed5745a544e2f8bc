// The client's own cost of a request whose answer holds 100 leaderboard records, beside that of the bare
// compression and JSON libraries for the same texts.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <nlohmann/json.hpp>

#include "engine/net/Encoding.h"
#include "engine/net/LocalNetwork.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/VelmoraServices.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace Velmora::Services {
namespace {

using namespace Requests::Http;
using Responses::GetLeaderboardRecordsResponse;

const std::string& PackedAnswer() {
    static const std::string packed = [] {
        std::string records;
        for (int i = 1; i <= 100; ++i) {
            records += fmt::format(
                R"({}{{"leaderboard_id":"weekly","owner_id":"3f0c1b9a-7d52-4c6e-9f3a-{:012}","username":"player{}","display_name":"Player {}",)"
                R"("avatar_url":"{{\"pa\":{{\"a\":\"avatar_{}\",\"f\":\"frame_1\",\"fnt\":\"font_1\"}}}}","score":"{}","subscore":"{}",)"
                R"("num_score":{},"max_num_score":1000000,"metadata":{{}},"create_time":"2026-12-22T18:40:27Z",)"
                R"("update_time":"2026-12-22T18:40:27Z","expiry_time":"2026-12-25T00:00:00Z","rank":"{}"}})",
                i == 1 ? "" : ",", i, i, i, i % 20, 9000 - i * 7, i * 1234567, i, i);
        }
        return Engine::GzipCompress(R"({"records":[)" + records + R"(],"owner_records":[]})");
    }();
    return packed;
}

constexpr const char* Body = R"({"operator":"NO_OVERRIDE","score":"5","subscore":"0"})";

// A request with a body and a long answer at once.
struct ListWithBodyRequest : HttpSessionRequest<GetLeaderboardRecordsResponse> {
    std::string leaderboardName;
    Text customBodyJson;
    static constexpr auto Parts() {
        using R = ListWithBodyRequest;
        return RequestParts(Post("/v2/leaderboard/{}"), Path("LeaderboardName", &R::leaderboardName),
                            TextBody(&R::customBodyJson));
    }
};
constexpr GameServer::Operation<ListWithBodyRequest> ListWithBody;

void RequestWithAnswerOf100Records(benchmark::State& state) {
    Engine::FrameClock clock;
    Engine::TaskLoop loop(clock);
    Engine::LocalNetwork network([](const auto&) {
        Engine::LocalAnswer answer;
        answer.status = 200;
        answer.headers = {{"Content-Type", "application/json"}, {"Content-Encoding", "gzip"}};
        answer.body = PackedAnswer();
        return answer;
    });
    VelmoraServices::Instance().Initialize({.appKey = "app", .deviceId = "device", .network = &network});
    GameServer::Client client{"https", "game.test", 443, "key"};
    GameServer::Session session;
    session.authToken = std::string(400, 'x');
    for (auto _ : state) {
        auto list = ListWithBody(client, session, {.leaderboardName = "weekly", .customBodyJson = Body});
        while (!list.IsDone()) {
            clock.BeginFrame(0.016f);
            loop.Tick();
        }
        benchmark::DoNotOptimize(list.Result());
    }
    VelmoraServices::Instance().Shutdown();
}
BENCHMARK(RequestWithAnswerOf100Records)->Unit(benchmark::kMicrosecond);

void RequestWithAnswerOf100Records_BareLibraries(benchmark::State& state) {
    std::vector<char> room(1 << 20);
    for (auto _ : state) {
        benchmark::DoNotOptimize(Engine::GzipCompress(Body));
        z_stream stream{};
        inflateInit2(&stream, 15 + 32);
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(PackedAnswer().data()));
        stream.avail_in = static_cast<uInt>(PackedAnswer().size());
        stream.next_out = reinterpret_cast<Bytef*>(room.data());
        stream.avail_out = static_cast<uInt>(room.size());
        inflate(&stream, Z_FINISH);
        inflateEnd(&stream);
        benchmark::DoNotOptimize(nlohmann::ordered_json::parse(room.data(), room.data() + stream.total_out));
    }
}
BENCHMARK(RequestWithAnswerOf100Records_BareLibraries)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Velmora::Services
