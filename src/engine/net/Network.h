// Everything that leaves the machine goes through a Network, handed in at the start:
//
//   Internet       the real one (Internet.h)
//   LocalNetwork   answers from within the process; nothing leaves the machine (LocalNetwork.h)
//
//     HttpResponse answer = co_await network.SendAsync({.url = "https://example.org/"}, token);
//
// The work runs beside the main thread; only its result comes back, between two frames. Running out of time
// and the caller's own cancellation both end in OperationCancelled: look at your own token to tell them
// apart. A time limit of 0 ends at once. Any other failure is a NetworkError.
#pragma once

#include <string>
#include <vector>

#include "engine/net/HttpMessage.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {

class NetworkError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct Datagram {
    std::string address;  // who it is for, or who sent it
    int port = 0;
    std::string bytes;
};

class Network {
public:
    virtual ~Network() = default;

    // Ends with the answer, of any status.
    virtual Task<HttpResponse> SendAsync(HttpRequest request, CancellationToken token = {}) = 0;
    // The host's IPv4 addresses; none when it has no name of that kind.
    virtual Task<std::vector<std::string>> ResolveAsync(std::string host, CancellationToken token = {}) = 0;
    // Sends one datagram and waits for the first that comes back, from any address.
    virtual Task<Datagram> ExchangeAsync(Datagram datagram, float timeoutSeconds,
                                         CancellationToken token = {}) = 0;
    // Whether a request that changes something on the server is still on its way; ending now would lose it.
    virtual bool IsWriting() const { return false; }
    // Whether the device has a connection at all.
    virtual bool IsReachable() const = 0;
};

// Refuses what would turn into another request on the way: line ends and zero bytes in the method, the
// address or a header, and addresses that are none. Throws std::invalid_argument.
void CheckRequest(const HttpRequest& request);
// Undoes the answer's Content-Encoding, if it has one. Throws NetworkError.
void UnpackBody(HttpResponse& response);

}  // namespace Engine
