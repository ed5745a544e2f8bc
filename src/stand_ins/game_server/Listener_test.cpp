/*
 * Tests the Listener and the engine's network classes against each other over real loopback
 * sockets. The fixture holds a server and a task loop; a test usually opens a Listener on a free
 * port, prepares answers with server.Answer, runs the client's task with Await and looks at what
 * arrived through TakeRequests. The slow download uses a hand-written server instead, because it
 * has to control when each byte goes out, and the last test checks requests without any socket.
 */
#include "stand_ins/game_server/Listener.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <boost/asio.hpp>
#include <chrono>
#include <fstream>
#include <thread>

#include "engine/net/Encoding.h"
#include "engine/net/Internet.h"
#include "engine/net/WebSocket.h"
#include "engine/tasks/TaskLoop.h"
#include "stand_ins/game_server/ServerConnection.h"
#include "stand_ins/game_server/TestCertificate.h"

namespace StandIns {
namespace {

using Engine::HttpRequest;
using Engine::HttpResponse;

class OverSockets : public testing::Test {
protected:
    // Runs frames until the task has ended.
    template <class T>
    T Await(Engine::Task<T> task) {
        // Each round sleeps at least a millisecond, so a task that hangs is given up after five
        // seconds or a little more.
        for (int i = 0; i < 5000 && !task.IsDone(); ++i) {
            // The frame clock moves 2 ms a round, however long the round really took.
            clock.BeginFrame(0.002f);
            loop.Tick();
            loop.EndFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // This is neither of the error types the tests expect, so a hanging task can't pass for an
        // expected failure.
        if (!task.IsDone()) throw std::runtime_error("the task hangs");
        return task.Result();
    }
    // Uses the name and not the number, which matters for the certificate test: there only the
    // name is accepted.
    std::string Url(const Listener& listener, const std::string& target, const std::string& scheme = "http") {
        return fmt::format("{}://localhost:{}{}", scheme, listener.Port(), target);
    }

    // Declared before the loop, which is built with it.
    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    LocalServer server{LocalServerSettings{}};
};

TEST_F(OverSockets, RequestsArriveAsTheyWereBuiltAndAnswersComeUnpacked) {
    Listener listener(server);
    Engine::Internet internet;
    server.Answer(
        {.path = "/a/../b%2Fc", .times = -1, .status = 302, .body = "hello", .encoding = "deflate"});
    // The test packs the body itself and says so in a header; the server records it unpacked,
    // which is why "body" is expected below.
    HttpRequest request{"DELETE",
                        Url(listener, "/a/../b%2Fc?x=1"),
                        {{"X-One", "1"}, {"X-Empty", ""}, {"Content-Encoding", "gzip"}},
                        Engine::GzipCompress("body")};
    HttpResponse answer = Await(internet.SendAsync(request));
    EXPECT_EQ(answer.status, 302) << "nothing is followed unasked";
    EXPECT_EQ(answer.reason, "Found");
    EXPECT_EQ(answer.body, "hello");

    HttpRequest arrived = server.TakeRequests().at(0);
    EXPECT_EQ(arrived.method, "DELETE");
    EXPECT_THAT(arrived.url, testing::EndsWith("/a/../b%2Fc?x=1")) << "no path is folded";
    EXPECT_EQ(arrived.body, "body");
    std::string names;
    // Nine characters are just "localhost", which cuts off the port that changes from run to run.
    for (auto& header : arrived.headers) names += header.name + "=" + header.value.substr(0, 9) + ";";
    // The whole list is compared, so a header the client added unasked would show up. The length
    // of 24 is that of the packed body: 10 bytes of gzip header, 6 of data and 8 of trailer.
    EXPECT_EQ(names, "Host=localhost;X-One=1;X-Empty=;Content-Encoding=gzip;Content-Length=24;");
}

TEST_F(OverSockets, WhatHasMovedGetsTheWholeRequest) {
    Listener listener(server);
    Engine::Internet internet;
    // Only 303 turns the POST into a GET without a body. The other three have to repeat method and
    // body, although many clients also change to GET after a 301 or 302.
    for (auto [status, method, body] :
         {std::tuple{301, "POST", "body"}, {302, "POST", "body"}, {307, "POST", "body"}, {303, "GET", ""}}) {
        SCOPED_TRACE(status);
        server.Answer({.path = "/old", .status = status, .location = "/new"});
        Await(internet.SendAsync({.method = "POST",
                                  .url = Url(listener, "/old"),
                                  .headers = {{"Content-Encoding", "gzip"}},
                                  .body = Engine::GzipCompress("body"),
                                  .followRedirects = true}));
        // The first request went to the old path and the second followed the redirect. Taking the
        // requests empties the list, so the index is the same in every round.
        const HttpRequest arrived = server.TakeRequests().at(1);
        EXPECT_THAT(arrived.url, testing::EndsWith("/new"));
        EXPECT_EQ(arrived.method, method);
        EXPECT_EQ(arrived.body, body);
    }
}

TEST_F(OverSockets, AServerThatHangsOrDropsHoldsNoFrame) {
    Listener listener(server);
    Engine::Internet internet;
    // Far longer than the test may last. Closing the Listener breaks the delay off, so the test
    // doesn't sit through it at the end.
    server.Answer({.path = "/slow", .times = -1, .status = 200, .delaySeconds = 30});
    server.Answer({.path = "/drop", .times = -1, .status = 200, .dropped = true});
    EXPECT_THROW(Await(internet.SendAsync({.url = Url(listener, "/slow"), .timeoutSeconds = 0.1})),
                 Engine::OperationCancelled);
    // A dropped connection is a network error, unlike the timeout above, which counts as a
    // cancellation.
    EXPECT_THROW(Await(internet.SendAsync({.url = Url(listener, "/drop")})), Engine::NetworkError);
    EXPECT_THROW(Await(internet.SendAsync({.url = "http://localhost:1/"})), Engine::NetworkError);

    Engine::CancellationSource source;
    auto started = std::chrono::steady_clock::now();
    auto task = internet.SendAsync({.url = Url(listener, "/slow")}, source.Token());
    // Cancelled before the loop has run a single frame, so this also covers a request that has
    // barely begun.
    source.Cancel();
    try {
        Await(std::move(task));
        FAIL();
    } catch (const Engine::OperationCancelled& cancelled) {
        // A timeout throws the same type; the token shows that it was the caller who cancelled.
        EXPECT_EQ(cancelled.Token(), source.Token());
    }
    EXPECT_LT(std::chrono::steady_clock::now() - started, std::chrono::seconds(1));
}

TEST_F(OverSockets, ALargeFileMayTakeItsTimeButNotStop) {
    namespace asio = boost::asio;
    // Written with plain sockets because the pauses between single bytes matter here, and a
    // LocalServer answer can only be delayed as a whole.
    asio::io_context context;
    asio::ip::tcp::acceptor acceptor(context, {asio::ip::address_v4::loopback(), 0});
    // Five letters come slowly; the second time a sixth is promised.
    std::thread dripping([&] {
        for (int length : {5, 6}) {
            asio::ip::tcp::socket socket = acceptor.accept();
            boost::system::error_code gone;
            char request[1000];
            socket.read_some(asio::buffer(request), gone);
            std::string head =
                fmt::format("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: {}\r\n\r\n", length);
            asio::write(socket, asio::buffer(head), gone);
            // Five pauses of 250 ms make 1.25 s in all, more than the limit of one second, though
            // no single pause comes near it.
            for (int i = 0; i < 5; ++i) {
                std::this_thread::sleep_for(std::chrono::milliseconds(250));
                asio::write(socket, asio::buffer("x", 1), gone);
            }
            while (length == 6 && !gone) socket.read_some(asio::buffer(request), gone);
        }
    });
    Engine::Internet internet;
    // The limit applies to each pause and not to the whole transfer. The first download therefore
    // succeeds, while the second waits in vain for its sixth letter and is cancelled.
    HttpRequest request{.url = fmt::format("http://127.0.0.1:{}/", acceptor.local_endpoint().port()),
                        .timeoutSeconds = 1,
                        .isLimitForPauses = true};
    EXPECT_EQ(Await(internet.SendAsync(request)).body, "xxxxx");
    EXPECT_THROW(Await(internet.SendAsync(request)), Engine::OperationCancelled);
    // The thread ends by itself, since the cancelled client closes its connection and the server's
    // read fails. It uses the acceptor, so it has to end before that is destroyed.
    dripping.join();
    // Zero means no time at all, not a missing limit. Nobody accepts connections any more at this
    // point, so no answer could come.
    request.timeoutSeconds = 0;
    EXPECT_THROW(Await(internet.SendAsync(request)), Engine::OperationCancelled) << "no time at all";
}

TEST_F(OverSockets, OnlyTrustedCertificatesWithTheRightNameAreSpokenTo) {
    ListenerSettings settings = MakeCertificate();
    Listener listener(server, settings);
    // The process number keeps test runs that go on side by side from sharing a file.
    std::string file = testing::TempDir() + "certificate_" + std::to_string(::getpid());
    std::ofstream(file) << settings.certificate;
    // The first client knows nothing of the certificate and has to turn the server down; the
    // second is told to trust it.
    Engine::Internet internet, trusting({.certificateFile = file});
    std::string url = Url(listener, "/connectivity", "https");
    std::string byNumber = fmt::format("https://127.0.0.1:{}/connectivity", listener.Port());
    EXPECT_THROW(Await(internet.SendAsync({.url = url})), Engine::NetworkError);
    // The certificate is trusted here, so what fails is the name: the same server is accepted as
    // localhost in the next line.
    EXPECT_THROW(Await(trusting.SendAsync({.url = byNumber})), Engine::NetworkError);
    EXPECT_EQ(Await(trusting.SendAsync({.url = url})).status, 204);

    Engine::WebSocket socket;
    std::string realtime = Url(listener, "/ws", "wss");
    EXPECT_THROW(Await(socket.ConnectAsync(realtime)), Engine::NetworkError);
    // A failed TLS handshake throws the same type, so the text is needed to show that it was the
    // server's refusal that came back.
    EXPECT_THAT([&] { Await(socket.ConnectAsync(realtime, {.certificateFile = file})); },
                testing::ThrowsMessage<Engine::NetworkError>(testing::HasSubstr("declined")))
        << "the handshake goes through, the request without a token does not";
    ::unlink(file.c_str());
}

TEST_F(OverSockets, AGameWithAServerOfItsOwnAsksNobodyElse) {
    Listener listener(server);
    // The connection is given the listener's address, so the request below reaches it although its
    // URL names another host. The proxy setting points to a port where no server is expected; a
    // client that obeyed it would fail.
    ServerConnection connection({"127.0.0.1", listener.Port()});
    ::setenv("http_proxy", "http://127.0.0.1:1", 1);
    auto answer = connection.SendAsync({.url = "https://game.test/connectivity"}, {});
    EXPECT_EQ(Await(std::move(answer)).status, 204);
    ::unsetenv("http_proxy");
}

TEST_F(OverSockets, AnswersTimeQueries) {
    Listener listener(server);
    Engine::Internet internet;
    // The question is as long as the answer expected below, 48 bytes.
    std::string question(48, '\0');
    question[0] = 0x1b;
    std::string address = Await(internet.ResolveAsync("localhost")).at(0);
    Engine::Datagram answer = Await(internet.ExchangeAsync({address, listener.TimePort(), question}, 2));
    EXPECT_EQ(answer.address, "127.0.0.1");
    EXPECT_EQ(answer.bytes.size(), 48u);
    // The server stays silent on a malformed question, so the exchange ends by running out of
    // time.
    EXPECT_THROW(Await(internet.ExchangeAsync({address, listener.TimePort(), "noise"}, 0.1f)),
                 Engine::OperationCancelled);
}

TEST(CheckRequest, RefusesWhatWouldBecomeAnotherRequest) {
    auto check = [](HttpRequest request) { Engine::CheckRequest(request); };
    EXPECT_NO_THROW(check({"GET", "https://host/", {{"A", "b"}}}));
    // Written out as it is, the line break would end this header and begin another one.
    EXPECT_THROW(check({"GET", "https://host/", {{"A", "b\r\nC: d"}}}), std::invalid_argument);
    // The length is given because a plain literal would end at the zero byte, and the check would
    // never see it.
    EXPECT_THROW(check({"GET", "https://host/", {{"A", std::string("b\0", 2)}}}), std::invalid_argument);
    // A colon in the name would move the boundary between name and value, and the receiver would
    // read a header called A.
    EXPECT_THROW(check({"GET", "https://host/", {{"A: x", "b"}}}), std::invalid_argument);
    EXPECT_THROW(check({"GET", "https://host/\n", {}}), std::invalid_argument);
    EXPECT_THROW(check({"GET", "file:///etc/passwd", {}}), std::invalid_argument);
}

}  // namespace
}  // namespace StandIns
