/*
 * Runs the realtime client against a listener in this process, over TLS with a certificate made
 * for the test. The tests log players in through the fixture, open sockets for them and run frames
 * by hand until an answer or an event has come. What the handlers hear is gathered in local
 * strings and counters, which are compared at the end. Much of the testing is about lifetimes:
 * connections that end while requests wait, and clients destroyed by their own handlers. The
 * adapter's test needs no server and raises its messages directly.
 */
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "quarrow/backend_client/BackendFixture.h"
#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/realtime/GameServerSocketClient.h"
#include "quarrow/backend_client/realtime/WebSocketChannelAdapter.h"
#include "stand_ins/game_server/TestCertificate.h"

namespace Velmora::Services::WebSockets {
namespace {

using namespace testing;
using Model::ChannelMessage;
using Model::ChannelType;

// Each test gets its own listener and certificate. The members at the end are initialised before
// the constructor's body runs, so the certificate is there when the body writes it to the file.
class Realtime : public BackendTest {
protected:
    Realtime() {
        // The stream is a temporary and closes at the end of the statement, so the file is
        // complete before a client reads it.
        std::ofstream(certificateFile) << certificate.certificate;
        Start();
    }
    ~Realtime() override { ::unlink(certificateFile.c_str()); }

    // As Await, at the pace of a real connection.
    template <class T>
    T Wait(Engine::Task<T> task) {
        // Result() throws what the task failed with, so a failed call surfaces here and
        // EXPECT_THROW can be put around Wait.
        WaitUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    void WaitUntil(const std::function<bool()>& condition) {
        // At most 5000 rounds of at least 1 ms each, so it gives up after five seconds or more.
        // The frames are needed because the client does its work on the main thread, and the sleep
        // gives the network real time to answer.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            Frame(0.001f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asked once more, so that a condition met by the very last frame still counts.
        if (!condition()) throw std::runtime_error("nothing happens");
    }
    std::unique_ptr<GameServerSocketClient> Open(const GameServer::Session& session) {
        Requests::Http::ServerCredentials credentials{"https", "localhost", listener.Port(),
                                                      settings.serverKey};
        // The client gets the file that the constructor wrote, as it has to check the listener's
        // home-made certificate against something.
        auto socket = std::make_unique<GameServerSocketClient>(
            credentials, Engine::WebSocketSettings{.certificateFile = certificateFile});
        Wait(socket->ConnectAsync(session));
        return socket;
    }

    // The process id keeps test processes that run side by side from overwriting each other's
    // certificate.
    std::string certificateFile = TempDir() + "realtime_" + std::to_string(::getpid());
    StandIns::ListenerSettings certificate = StandIns::MakeCertificate();
    // Must stay below certificate: members are initialised in the order of their declaration, and
    // the listener takes the certificate.
    StandIns::Listener listener{server, certificate};
};

TEST_F(Realtime, PlayersTalkInAChannel) {
    GameServer::Session ann = LogIn("ann"), bob = LogIn("bob");
    auto annSocket = Open(ann), bobSocket = Open(bob);
    auto annChannel = Wait(annSocket->JoinChatAsync("lobby", ChannelType::Room));
    std::string heard;
    // Both handlers write into one string, so the final comparison checks the order across the two
    // events as well: "+" for a join, "-" for a leave, and code and content for a message.
    auto presence =
        annChannel->ReceivedChannelPresence.Subscribe([&](const Model::ChannelPresenceEvent& event) {
            for (const auto& presence : event.joins) heard += "+" + presence.username;
            for (const auto& presence : event.leaves) heard += "-" + presence.username;
        });
    auto messages = annChannel->ReceivedChannelMessage.Subscribe(
        [&](const ChannelMessage& message) { heard += fmt::format("{}{}", message.code, message.content); });
    auto bobChannel = Wait(bobSocket->JoinChatAsync("lobby", ChannelType::Room));
    // Ann was there already, and the list in Bob's answer counts Bob too.
    EXPECT_EQ(bobChannel->ChannelInfo().presences.size(), 2u);

    auto acknowledgement = Wait(bobChannel->WriteMessageAsync(R"({"t":"hi"})"));
    Wait(bobChannel->UpdateMessageAsync(acknowledgement.messageId, R"({"t":"ho"})"));
    // Bob's acknowledgements do not show that Ann has heard anything, since the news reaches her
    // over another connection.
    WaitUntil([&] { return heard.ends_with(R"("ho"})"); });
    EXPECT_EQ(heard, "+" + bob.username + R"(0{"t":"hi"}1{"t":"ho"})");
    EXPECT_THROW(Wait(annChannel->RemoveMessageAsync(acknowledgement.messageId)), Exceptions::VMRException)
        << "it is Bob's";
    // Bob never leaves the channel. The end of his connection alone must make the server report
    // him gone.
    bobSocket.reset();
    WaitUntil([&] { return heard.ends_with("-" + bob.username); });

    // The client now holds the new object for this channel in place of annChannel. The old one can
    // still write and leave, but its events stay silent. Because both stand for the same channel,
    // leaving through the old object also closes it for the new one.
    auto again = Wait(annSocket->JoinChatAsync("lobby", ChannelType::Room));
    EXPECT_THAT(annSocket->OpenChannels(), ElementsAre(again));
    heard.clear();
    Wait(annChannel->WriteMessageAsync("{}"));
    Wait(annChannel->LeaveAsync());
    EXPECT_EQ(heard, "") << "the later object took its place";
    EXPECT_TRUE(annSocket->OpenChannels().empty());
    EXPECT_THROW(Wait(again->WriteMessageAsync("{}")), Exceptions::VMRException) << "the channel is left";
    annSocket.reset();
    // The channel object outlives its client here, and its call has to fail with an error of its
    // own instead of reaching a destroyed client.
    EXPECT_THROW(Wait(again->WriteMessageAsync("{}")), Engine::GoneError);
}

TEST_F(Realtime, LongMessagesComeInPieces) {
    auto socket = Open(LogIn());
    auto channel = Wait(socket->JoinChatAsync("lobby", ChannelType::Room));
    size_t length = 0;
    int unreadable = 0;
    auto messages = channel->ReceivedChannelMessage.Subscribe(
        [&](const ChannelMessage& message) { length = message.content.size(); });
    auto errors = socket->ReceivedError.Subscribe([&](const auto&) { ++unreadable; });
    // The doubled braces are fmt's escape for single ones. The text is six characters before the
    // filling and two after it, so 250,000 + 8 = 250,008 are expected back.
    Wait(channel->WriteMessageAsync(fmt::format(R"({{"t":"{}"}})", std::string(250'000, 'x'))));
    WaitUntil([&] { return length > 0; });
    EXPECT_EQ(length, 250'008u) << "fragments are joined";
    // Now 300,008 characters, too many to be read. The write itself still succeeds, and
    // ReceivedError comes twice.
    Wait(channel->WriteMessageAsync(fmt::format(R"({{"t":"{}"}})", std::string(300'000, 'x'))));
    WaitUntil([&] { return unreadable == 2; });
}

// Both joins are under way before either is waited for, and the second is collected first. This
// works only if answers are matched by correlation id. The counter shows that neither answer ended
// up as an error or an unknown message.
TEST_F(Realtime, EachAnswerReachesItsOwnRequest) {
    auto socket = Open(LogIn());
    int heard = 0;
    auto errors = socket->ReceivedError.Subscribe([&](const auto&) { ++heard; });
    auto unknown = socket->ReceivedUnknownMessage.Subscribe([&](const auto&) { ++heard; });
    auto first = socket->JoinChatAsync("one", ChannelType::Room);
    auto second = socket->JoinChatAsync("two", ChannelType::Room);
    EXPECT_EQ(Wait(std::move(second))->ChannelInfo().roomName, "two");
    EXPECT_EQ(Wait(std::move(first))->ChannelInfo().roomName, "one");
    EXPECT_EQ(socket->OpenChannels().size(), 2u);
    EXPECT_EQ(heard, 0);
}

TEST_F(Realtime, WaitingRequestsFailWhenTheConnectionEnds) {
    GameServer::Session session = LogIn();
    auto socket = Open(session);
    int closed = 0, errors = 0;
    auto closing = socket->Closed.Subscribe([&](int, const std::string&) { ++closed; });
    auto failing = socket->ReceivedError.Subscribe([&](const auto&) { ++errors; });
    Wait(socket->DisconnectAsync());
    WaitUntil([&] { return closed == 1; });
    EXPECT_EQ(errors, 0) << "a goodbye is no error";
    auto join = socket->JoinChatAsync("lobby", ChannelType::Room);
    // Result() is asked without running a frame: on a closed socket the call has failed by the
    // time it returns.
    EXPECT_THAT([&] { join.Result(); }, ThrowsMessage<std::logic_error>(StrEq("Socket is not connected.")));

    Engine::CancellationSource leaving;
    Wait(socket->ConnectAsync(session, leaving.Token()));
    // The token given to ConnectAsync lives on after connecting. Cancelling it ends the connection
    // with an error, unlike DisconnectAsync above, and Closed is raised in both cases.
    leaving.Cancel();
    WaitUntil([&] { return closed == 2; });
    EXPECT_EQ(errors, 1);
    EXPECT_NE(socket->SocketState(), Engine::WebSocketState::Open) << "its events would be lost";

    Wait(socket->ConnectAsync(session));
    auto waiting = socket->JoinChatAsync("lobby", ChannelType::Room);
    // The waiting task outlives the client, and must end with an error instead of waiting forever.
    socket.reset();
    EXPECT_THROW(Wait(std::move(waiting)), Engine::NetworkError);
}

TEST_F(Realtime, ANewConnectionOutlivesTheEndOfTheOneBefore) {
    GameServer::Session session = LogIn();
    auto socket = Open(session);
    // Lets no frame pass: the old connection's end is noticed only when the new one stands.
    auto sleepUntilOpen = [&](bool open) {
        // Goes on while the state differs from the one wanted. The state can change without a
        // frame because it is read from the socket itself.
        for (int i = 0; i < 5000 && (socket->SocketState() == Engine::WebSocketState::Open) != open; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    };
    auto leaving = socket->DisconnectAsync();
    sleepUntilOpen(false);
    auto connecting = socket->ConnectAsync(session);
    sleepUntilOpen(true);
    // These are the first frames since DisconnectAsync, so the old connection's end is handled
    // while this request waits on the new one, and it must not fail the request.
    EXPECT_EQ(Wait(socket->JoinChatAsync("lobby", ChannelType::Room))->ChannelInfo().roomName, "lobby");
}

TEST_F(Realtime, WhoeverHearsSomethingMayCloseTheClient) {
    GameServer::Session session = LogIn();
    std::unique_ptr<GameServerSocketClient> socket;
    Engine::Subscriptions subscriptions;
    // The five extra frames let anything that the destroyed client left behind run, so that a late
    // use of it would show here.
    auto expectGone = [&] {
        WaitUntil([&] { return !socket; });
        for (int i = 0; i < 5; ++i) Frame();
    };
    socket = std::make_unique<GameServerSocketClient>(
        Requests::Http::ServerCredentials{"https", "localhost", listener.Port(), settings.serverKey},
        Engine::WebSocketSettings{.certificateFile = certificateFile});
    subscriptions += socket->Connected.Subscribe([&] { socket.reset(); });
    Wait(socket->ConnectAsync(session));
    expectGone();

    socket = Open(session);
    auto channel = Wait(socket->JoinChatAsync("lobby", ChannelType::Room));
    subscriptions += channel->ReceivedChannelMessage.Subscribe([&](const auto&) { socket.reset(); });
    // The client goes when its own message comes back, before the acknowledgement has been taken,
    // so the write fails.
    auto message = channel->WriteMessageAsync("{}");
    expectGone();
    EXPECT_THROW(Wait(std::move(message)), Engine::NetworkError);

    socket = Open(session);
    subscriptions += socket->ReceivedError.Subscribe([&](const auto&) { socket.reset(); });
    Engine::CancellationSource leaving;
    Wait(socket->DisconnectAsync());
    Wait(socket->ConnectAsync(session, leaving.Token()));
    leaving.Cancel();
    expectGone();

    socket = Open(session);
    // Diagnostics are shared between sockets, so an answer to other can destroy socket as well.
    // Resetting it a second time does nothing.
    auto other = Open(session);
    Wait(socket->JoinChatAsync("lobby", ChannelType::Room));
    auto lobby = Wait(other->JoinChatAsync("lobby", ChannelType::Room));
    IVMRDiagnostics& traffic = VelmoraServices::Instance().Diagnostics();
    traffic.enabled = true;
    subscriptions += traffic.SocketResponseReceived.Subscribe([&](const auto&) { socket.reset(); });
    Wait(lobby->WriteMessageAsync("{}"));
    expectGone();

    // The next message is there before the first has been heard.
    subscriptions.Clear();
    socket = Open(session);
    channel = Wait(socket->JoinChatAsync("lobby", ChannelType::Room));
    subscriptions += channel->ReceivedChannelMessage.Subscribe([&](const auto&) { socket.reset(); });
    auto one = lobby->WriteMessageAsync("{}"), two = lobby->WriteMessageAsync("{}");
    // No frame runs during the sleep, so both messages can arrive before the first is handled.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    expectGone();
    // Put back because the diagnostics belong to the shared instance and not to this test.
    traffic.enabled = false;
}

TEST_F(Realtime, AWatcherSeesTheTrafficButNoToken) {
    auto socket = Open(LogIn());
    IVMRDiagnostics& traffic = VelmoraServices::Instance().Diagnostics();
    std::string seen;
    auto sent = traffic.SocketRequestSent.Subscribe([&](const auto& address) { seen += ">" + address; });
    auto received =
        traffic.SocketResponseReceived.Subscribe([&](const auto& address) { seen += "<" + address; });
    Wait(socket->JoinChatAsync("one", ChannelType::Room));
    traffic.enabled = true;
    Wait(socket->JoinChatAsync("two", ChannelType::Room));
    traffic.enabled = false;
    // The address appears once sent and once received, for the second join only, as watching was
    // off during the first.
    EXPECT_EQ(seen, fmt::format(">{0}<{0}", fmt::format("wss://localhost:{}/ws", listener.Port())));
}

TEST(WebSocketChannelAdapter, TellsNewsByTheirCode) {
    Engine::Event<const ChannelMessage&> messages;
    WebSocketChannelAdapter adapter(messages);
    std::string heard;
    Engine::Subscriptions subscriptions;
    subscriptions += adapter.ReceivedGroupUserPromoted.Subscribe([&](const auto&) { heard += "up "; });
    subscriptions += adapter.ReceivedGroupUserBanned.Subscribe([&](const auto&) { heard += "banned "; });
    subscriptions += adapter.ReceivedUnknownChannelUpdate.Subscribe(
        [&](const auto& message) { heard += fmt::format("?{} ", message.code); });
    subscriptions += adapter.ReceivedGroupRatingUpdate.Subscribe(
        [&](const auto&, const auto& update) { heard += std::to_string(update.rating); });
    auto send = [&](int code, std::string content) {
        ChannelMessage message;
        message.code = code;
        message.content = std::move(content);
        messages.Raise(message);
    };
    // 7 and 8 have events of their own. The other four, a gap in the codes at 10 and 12 and values
    // outside them, go to the unknown event with their code.
    for (int code : {7, 8, 10, 12, -1, 20}) send(code, "{}");
    send(13, "not read without a listener");
    send(11, R"({"delta":5,"rating":120})");
    Engine::LogRecorder log;
    // Reading "[" throws inside the handler. Raise does not pass that on to the sender: the error
    // is found in the log, and the rating heard stays 120.
    send(11, "[");
    EXPECT_TRUE(log.Contains("JsonError")) << log.Take();
    EXPECT_EQ(heard, "up banned ?10 ?12 ?-1 ?20 120");
}

}  // namespace
}  // namespace Velmora::Services::WebSockets
