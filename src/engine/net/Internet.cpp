#include "engine/net/Internet.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>

#include "engine/net/Encoding.h"
#include "engine/tasks/Beside.h"

namespace Engine {
namespace {

constexpr size_t LongestAnswer = 64 << 20;

struct Transfer : BesideResult<HttpResponse> {
    HttpRequest request;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    std::chrono::steady_clock::time_point lastPiece = std::chrono::steady_clock::now();

    // The library itself notices a standstill only after many seconds.
    bool StandsStill() const {
        std::chrono::duration<double> pause = std::chrono::steady_clock::now() - lastPiece;
        return request.isLimitForPauses && pause.count() > request.timeoutSeconds;
    }
};

size_t TakeBody(char* bytes, size_t, size_t count, void* transfer) {
    static_cast<Transfer*>(transfer)->lastPiece = std::chrono::steady_clock::now();
    std::string& body = static_cast<Transfer*>(transfer)->value.body;
    if (body.size() + count > LongestAnswer) return 0;  // ends the exchange
    body.append(bytes, count);
    return count;
}

size_t TakeHeader(char* bytes, size_t, size_t count, void* transfer) {
    HttpResponse& response = static_cast<Transfer*>(transfer)->value;
    std::string_view line(bytes, count);
    while (line.ends_with('\n') || line.ends_with('\r')) line.remove_suffix(1);
    if (line.starts_with("HTTP/")) {
        // A new answer begins, after a redirect or an interim one.
        response.headers.clear();
        response.body.clear();
        size_t space = line.find(' ', std::min(line.find(' '), line.size() - 1) + 1);
        response.reason = space == std::string_view::npos ? "" : line.substr(space + 1);
    } else if (size_t colon = line.find(':'); colon != std::string_view::npos) {
        size_t value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
        response.headers.push_back({std::string(line.substr(0, colon)), std::string(line.substr(value))});
    }
    return count;
}

}  // namespace

// The thread on which all HTTP exchanges run.
class Internet::Exchange {
public:
    explicit Exchange(InternetSettings settings) : settings_(std::move(settings)) {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (ready != CURLE_OK) throw NetworkError("the HTTP library does not start");
        multi_ = curl_multi_init();
        thread_ = std::thread([this] { Run(); });
    }
    ~Exchange() {
        leaving_ = true;
        Wake();
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void Begin(std::shared_ptr<Transfer> transfer) {
        if (IsWrite(*transfer)) ++writes_;
        {
            std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(transfer));
        }
        Wake();
    }
    void Wake() { curl_multi_wakeup(multi_); }
    bool IsWriting() const { return writes_ > 0; }

private:
    static bool IsWrite(const Transfer& transfer) {
        return transfer.request.method != "GET" && transfer.request.method != "HEAD";
    }

    void Run() {
        while (!leaving_) {
            TakeWaiting();
            int active = 0;
            curl_multi_perform(multi_, &active);
            int left = 0;
            while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            }
            std::erase_if(running_, [&](auto& transfer) {
                if (transfer->handle && transfer->StandsStill())
                    Finish(transfer->handle, CURLE_OPERATION_TIMEDOUT);
                if (transfer->abandoned && !transfer->done) Close(*transfer);
                return transfer->handle == nullptr;
            });
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        for (auto& transfer : running_) Close(*transfer);
    }

    void TakeWaiting() {
        std::vector<std::shared_ptr<Transfer>> waiting;
        {
            std::lock_guard lock(mutex_);
            waiting.swap(waiting_);
        }
        for (auto& transfer : waiting) {
            Prepare(*transfer);
            curl_multi_add_handle(multi_, transfer->handle);
            running_.push_back(std::move(transfer));
        }
    }

    void Prepare(Transfer& transfer) {
        const HttpRequest& request = transfer.request;
        CURL* curl = transfer.handle = curl_easy_init();
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
        curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, request.followRedirects ? 1L : 0L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(curl, CURLOPT_POSTREDIR, CURL_REDIR_POST_301 | CURL_REDIR_POST_302);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        if (!request.isLimitForPauses) {
            const auto limit = static_cast<long>(request.timeoutSeconds * 1000);
            curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, std::max(limit, 1L));
        }
        curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 1L);
        curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 2L);
        if (!settings_.usesProxy) curl_easy_setopt(curl, CURLOPT_PROXY, "");
        if (!settings_.certificateFile.empty()) {
            curl_easy_setopt(curl, CURLOPT_CAINFO, settings_.certificateFile.c_str());
        }
        const bool hasBody = !request.body.empty() || request.method == "POST" || request.method == "PUT" ||
                             request.method == "PATCH";
        if (hasBody) {
            curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
        }
        if (request.method == "HEAD") curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
        // Only where it is needed, or a redirect that asks for GET would be followed with the same method.
        if (request.method != (hasBody ? "POST" : "GET") && request.method != "HEAD")
            curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());

        for (const HttpHeader& header : request.headers) {
            // The library sends an empty header only when it ends with a semicolon.
            std::string line = header.value.empty() ? header.name + ";" : header.name + ": " + header.value;
            transfer.headers = curl_slist_append(transfer.headers, line.c_str());
        }
        // What the library would add on its own is taken out again.
        for (const char* name : {"Accept", "Content-Type", "Expect", "User-Agent"}) {
            if (FindHeader(request.headers, name)) continue;
            transfer.headers = curl_slist_append(transfer.headers, fmt::format("{}:", name).c_str());
        }
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer.headers);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
        curl_easy_setopt(curl, CURLOPT_HEADERDATA, &transfer);
    }

    void Finish(CURL* curl, CURLcode code) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(curl, CURLINFO_PRIVATE, &transfer);
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        transfer->value.status = static_cast<int>(status);
        try {
            if (code == CURLE_OPERATION_TIMEDOUT) throw OperationCancelled();
            if (code != CURLE_OK) throw NetworkError(curl_easy_strerror(code));
            UnpackBody(transfer->value);
        } catch (...) {
            transfer->error = std::current_exception();
        }
        Close(*transfer);
        transfer->done = true;
    }

    void Close(Transfer& transfer) {
        if (!transfer.handle) return;
        curl_multi_remove_handle(multi_, transfer.handle);
        curl_easy_cleanup(std::exchange(transfer.handle, nullptr));
        curl_slist_free_all(std::exchange(transfer.headers, nullptr));
        if (IsWrite(transfer)) --writes_;
    }

    InternetSettings settings_;
    CURLM* multi_ = nullptr;
    std::atomic<bool> leaving_ = false;
    std::atomic<int> writes_ = 0;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Transfer>> waiting_;
    std::vector<std::shared_ptr<Transfer>> running_;
    std::thread thread_;
};

Internet::Internet(InternetSettings settings) : exchange_(std::make_unique<Exchange>(std::move(settings))) {}
Internet::~Internet() = default;

Task<HttpResponse> Internet::SendAsync(HttpRequest request, CancellationToken token) {
    CheckRequest(request);
    token.ThrowIfCancelled();
    if (request.timeoutSeconds <= 0) throw OperationCancelled();
    auto transfer = std::make_shared<Transfer>();
    transfer->request = std::move(request);
    exchange_->Begin(transfer);
    AbandonOnExit abandon(*transfer);
    co_await Until([&] { return transfer->done.load(); }, token);
    if (transfer->error) std::rethrow_exception(transfer->error);
    co_return std::move(transfer->value);
}

Task<std::vector<std::string>> Internet::ResolveAsync(std::string host, CancellationToken token) {
    co_return co_await RunBeside<std::vector<std::string>>(
        [host = std::move(host)](const BesideWork&) {
            addrinfo wanted{};
            wanted.ai_family = AF_INET;
            wanted.ai_socktype = SOCK_DGRAM;
            addrinfo* found = nullptr;
            std::vector<std::string> addresses;
            if (int code = getaddrinfo(host.c_str(), nullptr, &wanted, &found); code != 0) {
                throw NetworkError(fmt::format("the host \"{}\" is not found: {}", host, gai_strerror(code)));
            }
            for (addrinfo* entry = found; entry; entry = entry->ai_next) {
                char text[INET_ADDRSTRLEN];
                auto* address = reinterpret_cast<const sockaddr_in*>(entry->ai_addr);
                addresses.emplace_back(inet_ntop(AF_INET, &address->sin_addr, text, sizeof text));
            }
            freeaddrinfo(found);
            return addresses;
        },
        token);
}

Task<Datagram> Internet::ExchangeAsync(Datagram datagram, float timeoutSeconds, CancellationToken token) {
    co_return co_await RunBeside<Datagram>(
        [datagram = std::move(datagram), timeoutSeconds](const BesideWork& work) {
            struct Socket {
                int number = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
                ~Socket() { ::close(number); }
            } socket;
            sockaddr_in address{};
            address.sin_family = AF_INET;
            address.sin_port = htons(static_cast<uint16_t>(datagram.port));
            if (inet_pton(AF_INET, datagram.address.c_str(), &address.sin_addr) != 1) {
                throw NetworkError("not an IPv4 address: " + datagram.address);
            }
            if (::sendto(socket.number, datagram.bytes.data(), datagram.bytes.size(), 0,
                         reinterpret_cast<sockaddr*>(&address), sizeof address) < 0) {
                throw NetworkError("the datagram cannot be sent to " + datagram.address);
            }
            pollfd wait{socket.number, POLLIN, 0};
            for (int left = static_cast<int>(timeoutSeconds * 1000); left > 0 && !work.abandoned;
                 left -= 50) {
                if (::poll(&wait, 1, std::min(left, 50)) <= 0) continue;
                char bytes[2048];
                socklen_t size = sizeof address;
                ssize_t count = ::recvfrom(socket.number, bytes, sizeof bytes, 0,
                                           reinterpret_cast<sockaddr*>(&address), &size);
                if (count < 0) throw NetworkError("no answer from " + datagram.address);
                char text[INET_ADDRSTRLEN];
                return Datagram{inet_ntop(AF_INET, &address.sin_addr, text, sizeof text),
                                ntohs(address.sin_port), std::string(bytes, static_cast<size_t>(count))};
            }
            throw OperationCancelled();
        },
        token);
}

bool Internet::IsWriting() const {
    return exchange_->IsWriting();
}

bool Internet::IsReachable() const {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;
    bool reachable = false;
    for (ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        bool up = (entry->ifa_flags & IFF_UP) && (entry->ifa_flags & IFF_RUNNING) &&
                  !(entry->ifa_flags & IFF_LOOPBACK);
        reachable |= up && entry->ifa_addr &&
                     (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
    }
    freeifaddrs(first);
    return reachable;
}

}  // namespace Engine
