// Counts the client's traffic and raises an event for each piece of it. These events hold keys and tokens:
// who has them can play as the player, so never write them down. Off until it is switched on. An exception in
// a handler never reaches the call that was watched.
//
//     IVMRDiagnostics& traffic = VelmoraServices::Instance().Diagnostics();
//     traffic.enabled = true;
//     auto watching = traffic.HttpErrorReceived.Subscribe([](const std::string& id, auto error) { ... });
#pragma once

#include <exception>
#include <string>

#include "engine/base/Event.h"
#include "quarrow/backend_client/requests/RequestDescription.h"

namespace Velmora::Services {

struct DiagHttpResponseMessage {
    int code = 0;
    const std::string& content;
};

// What a tool that watches sees.
class IVMRDiagnostics {
public:
    bool enabled = false;

    int HttpRequestsCount() const { return httpRequests_; }
    int HttpResponsesCount() const { return httpResponses_; }
    int HttpErrorsCount() const { return httpErrors_; }
    int SocketRequestsCount() const { return socketRequests_; }
    int SocketResponsesCount() const { return socketResponses_; }
    int SocketErrorsCount() const { return socketErrors_; }

    // Each begins with the request's id or the connection's address. Messages are whole.
    Engine::Event<const std::string&, const Requests::Http::HttpRequestMessage&> HttpRequestSent;
    Engine::Event<const std::string&, const DiagHttpResponseMessage&> HttpResponseReceived;
    Engine::Event<const std::string&, std::exception_ptr> HttpErrorReceived;
    Engine::Event<const std::string&> SocketRequestSent;
    Engine::Event<const std::string&> SocketResponseReceived;
    Engine::Event<const std::string&, std::exception_ptr> SocketErrorReceived;

protected:
    IVMRDiagnostics() = default;
    ~IVMRDiagnostics() = default;

    int httpRequests_ = 0;
    int httpResponses_ = 0;
    int httpErrors_ = 0;
    int socketRequests_ = 0;
    int socketResponses_ = 0;
    int socketErrors_ = 0;
};

// What the client itself reports to.
class VMRDiagnostics final : public IVMRDiagnostics {
public:
    static VMRDiagnostics& Instance();

    void RegisterHttpRequest(const std::string& id, const Requests::Http::HttpRequestMessage& message) {
        Register(httpRequests_, HttpRequestSent, id, message);
    }
    void RegisterHttpResponse(const std::string& id, int status, const std::string& body) {
        Register(httpResponses_, HttpResponseReceived, id, DiagHttpResponseMessage{status, body});
    }
    void RegisterHttpError(const std::string& id, const std::exception_ptr& error) {
        Register(httpErrors_, HttpErrorReceived, id, error);
    }
    // Addresses by value: a handler may destroy the client that has them.
    void RegisterSocketRequest(std::string address) { Register(socketRequests_, SocketRequestSent, address); }
    void RegisterSocketResponse(std::string address) {
        Register(socketResponses_, SocketResponseReceived, address);
    }
    void RegisterSocketError(std::string address, const std::exception_ptr& error) {
        Register(socketErrors_, SocketErrorReceived, address, error);
    }

private:
    template <class EventType, class... Args>
    void Register(int& count, const EventType& event, const Args&... args) {
        if (!enabled) return;
        ++count;
        event.Raise(args...);
    }
};

}  // namespace Velmora::Services
