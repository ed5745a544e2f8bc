/*
 * Serves a LocalServer over a TCP and a UDP port. One thread polls both, answers time queries
 * itself and gives each accepted connection a detached thread, which reads requests one after
 * another, hands them to the server and writes the answers back. Over TLS, a WebSocket upgrade
 * hands the connection to a RealtimeConnection until it closes. Shutting down relies on a flag,
 * the set of open sockets and a count of serving threads: the destructor breaks the sockets off
 * and waits for the count to reach zero, since those threads still use the object.
 */
#include "stand_ins/game_server/Listener.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

namespace StandIns {
namespace {

namespace beast = boost::beast;
namespace http = beast::http;
namespace asio = boost::asio;
using boost::system::error_code;

// Eight MiB. A longer body makes the read fail, and the connection closes without an answer.
constexpr size_t LongestRequest = 8 << 20;
// The longest the accepting thread sleeps before it looks at leaving_ again, and so about the
// longest the destructor waits for it.
constexpr int LookAroundMilliseconds = 100;

// The caller owns the returned descriptor and has to close it. The address must be a numeric IPv4
// one, as no names are resolved; port 0 lets the system choose, and PortOf tells what it chose.
int OpenPort(int kind, const std::string& address, int port) {
    int number = ::socket(AF_INET, kind | SOCK_CLOEXEC, 0);
    int yes = 1;
    // Lets a restarted server take its TCP port again while old connections linger. For UDP the
    // option could let two sockets share one port, so a taken port would go unnoticed.
    if (kind == SOCK_STREAM) setsockopt(number, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(port));
    bool open = inet_pton(AF_INET, address.c_str(), &place.sin_addr) == 1 &&
                ::bind(number, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0 &&
                (kind != SOCK_STREAM || ::listen(number, 64) == 0);
    if (!open) {
        ::close(number);
        throw std::runtime_error(fmt::format("The game server can't listen on {}:{}.", address, port));
    }
    return number;
}

int PortOf(int number) {
    sockaddr_in place{};
    socklen_t size = sizeof place;
    getsockname(number, reinterpret_cast<sockaddr*>(&place), &size);
    return ntohs(place.sin_port);
}

Engine::HttpRequest ToRequest(const http::request<http::string_body>& message) {
    Engine::HttpRequest request;
    request.method = std::string(message.method_string());
    request.url = "http://server" + std::string(message.target());
    for (const auto& field : message) {
        request.headers.push_back({std::string(field.name_string()), std::string(field.value())});
    }
    request.body = message.body();
    return request;
}

http::response<http::string_body> ToMessage(const Engine::LocalAnswer& answer, bool keepAlive) {
    http::response<http::string_body> message;
    message.version(11);
    message.result(static_cast<unsigned>(answer.status));
    message.reason(answer.reason);
    // Inserting keeps several headers of the same name, where setting would replace the earlier
    // ones.
    for (const Engine::HttpHeader& header : answer.headers) message.insert(header.name, header.value);
    message.keep_alive(keepAlive);
    message.body() = answer.body;
    // Works out the Content-Length from the body, so it has to come after the body is set.
    message.prepare_payload();
    return message;
}

// Talks to one peer after the upgrade. Everything happens on the connection's own thread; what others send to
// the peer is posted there.
template <class Stream>
class RealtimeConnection {
public:
    RealtimeConnection(asio::io_context& context, Stream& stream) : context_(context), socket_(stream) {}

    void Run(LocalServer& server, const http::request<http::string_body>& upgrade) {
        Engine::LocalAnswer refusal;
        session_ = server.Connect(
            ToRequest(upgrade),
            [this](std::string text) {
                // The server may call this from another connection's thread, and neither the queue
                // nor the socket has a lock. The text is moved along because the handler runs
                // after this call has returned.
                asio::post(context_, [this, text = std::move(text)] { Send(text); });
            },
            refusal);
        error_code error;
        if (!session_) {
            // The WebSocket handshake has not been accepted yet, so the refusal goes out as a
            // plain HTTP answer on the layer below.
            http::write(socket_.next_layer(), ToMessage(refusal, false), error);
            return;
        }
        socket_.accept(upgrade, error);
        if (!error) {
            Read();
            // Returns once no work is left, which is after a read has failed and no write is under
            // way. Texts posted before this point wait in the context until now.
            context_.run();
        }
        // Ends the session while the context and the socket, which its callback uses, still exist.
        session_.reset();
    }

private:
    // The next read starts only after the message has been handled, so messages are received one
    // at a time and in order. The buffer is emptied because a read appends to it.
    void Read() {
        socket_.async_read(buffer_, [this](error_code error, size_t) {
            if (error) return;
            session_->Receive(beast::buffers_to_string(buffer_.data()));
            buffer_.clear();
            Read();
        });
    }
    // A WebSocket stream allows one asynchronous write at a time. Only a text that finds the queue
    // empty starts writing; the others are sent by the handler in Write.
    void Send(const std::string& text) {
        waiting_.push_back(text);
        if (waiting_.size() == 1) Write();
    }
    void Write() {
        socket_.text(true);
        // The write refers to the text's own bytes, so it stays at the front until it is done.
        // After an error it stays for good, and Send then starts no further write.
        socket_.async_write(asio::buffer(waiting_.front()), [this](error_code error, size_t) {
            if (error) return;
            waiting_.pop_front();
            if (!waiting_.empty()) Write();
        });
    }

    asio::io_context& context_;
    beast::websocket::stream<Stream&> socket_;
    beast::flat_buffer buffer_;
    std::deque<std::string> waiting_;
    std::unique_ptr<RealtimeSession> session_;
};

}  // namespace

// One thread accepts, and each connection has a thread of its own: a handful of players at most come here.
class Listener::Connections {
public:
    // listening_ is declared before time_, so its port is already known when the UDP socket asks
    // for the same number. The thread starts last, when all it uses is ready.
    Connections(LocalServer& server, const ListenerSettings& settings)
        : server_(server),
          listening_(OpenPort(SOCK_STREAM, settings.address, settings.port)),
          time_(OpenPort(SOCK_DGRAM, settings.address,
                         settings.timePort < 0 ? PortOf(listening_) : settings.timePort)) {
        if (!settings.certificate.empty()) {
            tls_.emplace(asio::ssl::context::tls_server);
            tls_->use_certificate_chain(asio::buffer(settings.certificate));
            tls_->use_private_key(asio::buffer(settings.privateKey), asio::ssl::context::pem);
        }
        accepting_ = std::thread([this] { Accept(); });
    }

    ~Connections() {
        {
            // Setting the flag and shutting the sockets down under one lock leaves no gap for
            // Accept to add a connection that nobody breaks off. The shutdown wakes threads
            // blocked on a socket, and the notification those waiting out a delay; the wait then
            // frees the lock so they can finish.
            std::unique_lock lock(mutex_);
            leaving_ = true;
            for (int socket : open_) ::shutdown(socket, SHUT_RDWR);
            changed_.notify_all();
            changed_.wait(lock, [this] { return serving_ == 0; });
        }
        // Accept polls both sockets, so they are closed only after its thread has ended.
        accepting_.join();
        ::close(listening_);
        ::close(time_);
    }

    int Port() const { return PortOf(listening_); }
    int TimePort() const { return PortOf(time_); }

private:
    void Accept() {
        pollfd waits[] = {{listening_, POLLIN, 0}, {time_, POLLIN, 0}};
        while (!leaving_) {
            if (::poll(waits, 2, LookAroundMilliseconds) <= 0) continue;
            if (waits[1].revents & POLLIN) AnswerTime();
            if (!(waits[0].revents & POLLIN)) continue;
            int socket = ::accept4(listening_, nullptr, nullptr, SOCK_CLOEXEC);
            if (socket < 0) continue;
            std::lock_guard lock(mutex_);
            // The destructor may have gone through the open sockets since the loop looked at the
            // flag, so it is checked again under the lock.
            if (leaving_) {
                ::close(socket);
                continue;
            }
            open_.insert(socket);
            // Counted before the thread starts; a detached thread can't be joined, and the
            // destructor would otherwise miss it.
            ++serving_;
            std::thread([this, socket] { Serve(socket); }).detach();
        }
    }

    void AnswerTime() {
        char bytes[512];
        sockaddr_in asker{};
        socklen_t size = sizeof asker;
        ssize_t count = ::recvfrom(time_, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&asker), &size);
        if (count < 0) return;
        std::string answer = server_.AnswerTimeQuery({bytes, static_cast<size_t>(count)});
        // An empty answer means that the datagram was no valid question, and the asker hears
        // nothing.
        if (answer.empty()) return;
        ::sendto(time_, answer.data(), answer.size(), 0, reinterpret_cast<sockaddr*>(&asker), size);
    }

    void Serve(int number) {
        {
            // This block destroys everything built on the socket before the count goes down and
            // the destructor may go on.
            asio::io_context context(1);
            asio::ip::tcp::socket socket(context, asio::ip::tcp::v4(), number);
            error_code error;
            socket.set_option(asio::ip::tcp::no_delay(true), error);
            if (tls_) {
                asio::ssl::stream<asio::ip::tcp::socket&> secured(socket, *tls_);
                secured.handshake(asio::ssl::stream_base::server, error);
                if (!error) Answer(context, secured);
            } else {
                Answer(context, socket);
            }
            // The number may be given to the next connection as soon as it is closed.
            std::lock_guard lock(mutex_);
            open_.erase(number);
            socket.close(error);
        }
        // Notifying under the lock keeps the destructor from finishing between the count and the
        // notification.
        std::lock_guard lock(mutex_);
        --serving_;
        changed_.notify_all();
    }

    template <class Stream>
    void Answer(asio::io_context& context, Stream& stream) {
        // Kept across requests, because a read may already have taken in the beginning of the next
        // one.
        beast::flat_buffer buffer;
        error_code error;
        while (!leaving_) {
            http::request_parser<http::string_body> parser;
            parser.body_limit(LongestRequest);
            http::read(stream, buffer, parser, error);
            if (error) return;
            const auto& message = parser.get();
            if constexpr (!std::is_same_v<Stream,
                                          asio::ip::tcp::socket>) {  // the realtime socket is always secured
                if (beast::websocket::is_upgrade(message)) {
                    RealtimeConnection<Stream>(context, stream).Run(server_, message);
                    return;
                }
            }
            Engine::LocalAnswer answer = server_.Handle(ToRequest(message));
            {
                std::unique_lock lock(mutex_);
                // Waits out the answer's delay but ends early when the server closes, so a long
                // delay doesn't hold up the destructor.
                changed_.wait_for(lock, std::chrono::duration<double>(answer.delaySeconds),
                                  [this] { return leaving_.load(); });
            }
            if (leaving_ || answer.dropped) return;
            http::write(stream, ToMessage(answer, message.keep_alive()), error);
            if (error || !message.keep_alive()) return;
        }
    }

    LocalServer& server_;
    int listening_;
    int time_;
    std::optional<asio::ssl::context> tls_;
    std::atomic<bool> leaving_ = false;
    std::mutex mutex_;
    std::condition_variable changed_;
    std::set<int> open_;
    int serving_ = 0;  // threads that still use this object
    std::thread accepting_;
};

Listener::Listener(LocalServer& server, ListenerSettings settings)
    : connections_(std::make_unique<Connections>(server, settings)) {}
// Defined here because the header only declares Connections, and the unique_ptr needs the whole
// class to delete it.
Listener::~Listener() = default;

int Listener::Port() const {
    return connections_->Port();
}
int Listener::TimePort() const {
    return connections_->TimePort();
}

}  // namespace StandIns
