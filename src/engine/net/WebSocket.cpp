#include "engine/net/WebSocket.h"

#include <atomic>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/net/Encoding.h"
#include "engine/net/Network.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {
namespace {

namespace beast = boost::beast;
namespace asio = boost::asio;
using boost::system::error_code;

struct Outgoing {
    std::string bytes;
    WebSocketMessageType type{};
    int closeCode = 0;
    std::atomic<bool> done = false;
    std::string problem;
};

}  // namespace

// What the main thread sees of a connection. The thread that runs it holds it as well, so that neither has to
// wait for the other at the end.
class WebSocket::Connection {
public:
    virtual ~Connection() = default;
    virtual void Run() = 0;
    virtual void Send(std::shared_ptr<Outgoing> message) = 0;
    // All that still wait for something find the connection lost.
    void Leave() {
        context.stop();
        state = WebSocketState::Aborted;
    }

    bool HasEnded() const { return state == WebSocketState::Aborted || state == WebSocketState::Closed; }
    // False when the connection has been left meanwhile, which it stays.
    bool Advance(WebSocketState from, WebSocketState to) { return state.compare_exchange_strong(from, to); }

    void Arrive(WebSocketMessage message) {
        std::lock_guard lock(mutex);
        arrived.push_back(std::move(message));
    }
    void Lose(const std::string& why) {
        std::lock_guard lock(mutex);
        problem = why;
        state = WebSocketState::Aborted;
    }
    std::string Problem() {
        std::lock_guard lock(mutex);
        return problem;
    }

    asio::io_context context{1};
    std::atomic<WebSocketState> state = WebSocketState::Connecting;
    std::mutex mutex;
    std::deque<WebSocketMessage> arrived;
    std::string problem;
};

namespace {

// The executor is named, since one of any kind makes this file build three times as long.
using Executor = asio::io_context::executor_type;
using Secured = asio::ssl::stream<asio::basic_stream_socket<asio::ip::tcp, Executor>>;

}  // namespace

class WebSocket::Line final : public WebSocket::Connection {
public:
    Line(UrlParts url, WebSocketSettings settings)
        : url_(std::move(url)),
          settings_(std::move(settings)),
          resolver_(context),
          socket_(context, MakeTls()) {}

    void Run() override {
        resolver_.async_resolve(url_.host, std::to_string(url_.port), [this](error_code error, auto places) {
            if (error) return Lose(error.message());
            asio::async_connect(
                beast::get_lowest_layer(socket_), places, [this](error_code problem, const auto&) {
                    if (problem) return Lose(problem.message());
                    SSL_set_tlsext_host_name(socket_.next_layer().native_handle(), url_.host.c_str());
                    socket_.next_layer().async_handshake(asio::ssl::stream_base::client,
                                                         [this](error_code refused) {
                                                             if (refused) return Lose(refused.message());
                                                             Upgrade();
                                                         });
                });
        });
        context.run();
    }

    void Send(std::shared_ptr<Outgoing> message) override {
        asio::post(context, [this, message = std::move(message)] {
            waiting_.push_back(message);
            if (waiting_.size() == 1) Write();
        });
    }

private:
    asio::ssl::context& MakeTls() {
        if (settings_.certificateFile.empty()) {
            tls_.set_default_verify_paths();
        } else {
            tls_.load_verify_file(settings_.certificateFile);
        }
        tls_.set_verify_mode(asio::ssl::verify_peer);
        tls_.set_verify_callback(asio::ssl::host_name_verification(url_.host));
        return tls_;
    }

    void Upgrade() {
        using namespace std::chrono;
        auto quiet = duration_cast<steady_clock::duration>(duration<float>(2 * settings_.keepAliveSeconds));
        socket_.set_option(beast::websocket::stream_base::timeout{seconds(30), quiet, true});
        socket_.set_option(
            beast::websocket::stream_base::decorator([this](beast::websocket::request_type& request) {
                for (const HttpHeader& header : settings_.headers) request.insert(header.name, header.value);
            }));
        std::string target = url_.path + (url_.query.empty() ? "" : "?" + url_.query);
        std::string host = url_.host + ":" + std::to_string(url_.port);
        socket_.async_handshake(host, target, [this](error_code error) {
            if (error) return Lose(error.message());
            if (Advance(WebSocketState::Connecting, WebSocketState::Open)) Read();
        });
    }

    void Read() {
        size_t room = settings_.longestMessage - buffer_.size();
        socket_.async_read_some(buffer_, room, [this](error_code error, size_t) {
            // The other side's close message; one that answers ours ends the reading instead.
            bool answered = error == asio::error::operation_aborted && state == WebSocketState::CloseSent;
            if (answered || error == beast::websocket::error::closed) {
                auto reason = socket_.reason();
                Arrive({WebSocketMessageType::Close, std::string(reason.reason.data(), reason.reason.size()),
                        reason.code});
                state = WebSocketState::Closed;
                return;
            }
            if (error) return Lose(error.message());
            if (socket_.is_message_done() || buffer_.size() >= settings_.longestMessage) {
                auto type = socket_.got_text() ? WebSocketMessageType::Text : WebSocketMessageType::Binary;
                Arrive({type, beast::buffers_to_string(buffer_.data())});
                buffer_.clear();
            }
            Read();
        });
    }

    void Write() {
        auto finish = [this](error_code error) {
            waiting_.front()->problem = error ? error.message() : "";
            waiting_.front()->done = true;
            waiting_.pop_front();
            if (!waiting_.empty()) Write();
        };
        Outgoing& message = *waiting_.front();
        if (message.type == WebSocketMessageType::Close) {
            // The other side may have closed first.
            if (!Advance(WebSocketState::Open, WebSocketState::CloseSent)) return finish({});
            socket_.async_close(static_cast<uint16_t>(message.closeCode), finish);
        } else {
            socket_.binary(message.type == WebSocketMessageType::Binary);
            socket_.async_write(asio::buffer(message.bytes),
                                [finish](error_code error, size_t) { finish(error); });
        }
    }

    UrlParts url_;
    WebSocketSettings settings_;
    asio::ssl::context tls_{asio::ssl::context::tls_client};
    asio::ip::basic_resolver<asio::ip::tcp, Executor> resolver_;
    beast::websocket::stream<Secured> socket_;
    beast::flat_buffer buffer_;
    std::deque<std::shared_ptr<Outgoing>> waiting_;
};

WebSocket::WebSocket() = default;
WebSocket::~WebSocket() {
    if (connection_) connection_->Leave();
}

WebSocketState WebSocket::State() const {
    return connection_ ? connection_->state.load() : WebSocketState::None;
}

Task<> WebSocket::ConnectAsync(std::string url, WebSocketSettings settings, CancellationToken token) {
    token.ThrowIfCancelled();
    auto parts = SplitUrl(url);
    if (!parts || parts->scheme != "wss") throw std::invalid_argument("not a secured WebSocket address");
    HttpRequest upgrade{"GET", "https://" + parts->host + parts->path + "?" + parts->query, settings.headers};
    CheckRequest(upgrade);

    if (connection_) connection_->Leave();
    std::shared_ptr<Connection> connection = std::make_shared<Line>(*parts, std::move(settings));
    connection_ = connection;
    std::thread([connection] { connection->Run(); }).detach();

    struct LeaveUnlessOpen {
        std::shared_ptr<Connection> connection;
        ~LeaveUnlessOpen() {
            if (connection->state == WebSocketState::Connecting) connection->Leave();
        }
    } leave{connection};
    co_await Until([&] { return connection->state != WebSocketState::Connecting; }, token);
    if (connection->state == WebSocketState::Aborted)
        throw NetworkError("no connection: " + connection->Problem());
}

Task<WebSocketMessage> WebSocket::ReceiveAsync(CancellationToken token) {
    auto connection = connection_;
    if (!connection) throw NetworkError("not connected");
    std::optional<WebSocketMessage> message;
    co_await Until(
        [&] {
            std::lock_guard lock(connection->mutex);
            if (connection->arrived.empty()) return connection->HasEnded();
            message = std::move(connection->arrived.front());
            connection->arrived.pop_front();
            return true;
        },
        token);
    if (!message) throw NetworkError("the connection is lost: " + connection->Problem());
    co_return std::move(*message);
}

Task<> WebSocket::SendAsync(std::string bytes, WebSocketMessageType type, CancellationToken token) {
    if (State() != WebSocketState::Open) throw NetworkError("not connected");
    auto connection = connection_;
    auto message = std::make_shared<Outgoing>();
    message->bytes = std::move(bytes);
    message->type = type;
    connection->Send(message);
    co_await Until([&] { return message->done || connection->HasEnded(); }, token);
    if (!message->done || !message->problem.empty())
        throw NetworkError("the message was not sent: " + message->problem);
}

Task<> WebSocket::CloseAsync(int code, CancellationToken token) {
    if (State() != WebSocketState::Open) co_return;
    auto connection = connection_;
    auto message = std::make_shared<Outgoing>();
    message->type = WebSocketMessageType::Close;
    message->closeCode = code;
    connection->Send(message);
    co_await Until([&] { return connection->HasEnded(); }, token);
}

}  // namespace Engine
