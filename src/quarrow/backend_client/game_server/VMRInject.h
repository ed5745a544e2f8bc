// What the backend client lends the game-server client when it starts, and takes back when it ends
// (VelmoraServices.cpp). A test may put something of its own in these places.
#pragma once

#include <exception>
#include <memory>
#include <string>

namespace Nakama {

// Which application plays, on which device, and how far its player is.
class IVelmoraServices {
public:
    virtual ~IVelmoraServices() = default;
    virtual const std::string& AppKey() const = 0;
    virtual const std::string& AppVersion() const = 0;
    virtual const std::string& DeviceId() const = 0;
    virtual const std::string& Idfa() const = 0;
    virtual int GetPlayingTime() const = 0;
    virtual int GetLevel() const = 0;
};

// Told of each message on a realtime connection, by the connection's address.
class INakamaSocketDiagnostics {
public:
    virtual ~INakamaSocketDiagnostics() = default;
    virtual void RegisterSocketError(const std::string& address, const std::exception_ptr& error) = 0;
    virtual void RegisterSocketRequest(const std::string& address) = 0;
    virtual void RegisterSocketResponse(const std::string& address) = 0;
};

class IVMRMethodExecutor;

struct VMRInject {
    static inline IVelmoraServices* Services = nullptr;
    static inline IVMRMethodExecutor* MethodExecutor = nullptr;
    static inline std::unique_ptr<INakamaSocketDiagnostics> SocketsDiagnostics;
};

}  // namespace Nakama
