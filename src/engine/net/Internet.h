// The real network. One thread carries all HTTP exchanges and keeps connections open for the next;
// certificates and host names are always checked.
#pragma once

#include <memory>

#include "engine/net/Network.h"

namespace Engine {

struct InternetSettings {
    // A file of certificates to trust instead of the system's, for tests.
    std::string certificateFile;
    // Off: straight to the host, even where the system names a proxy.
    bool usesProxy = true;
};

class Internet final : public Network {
public:
    explicit Internet(InternetSettings settings = {});
    ~Internet() override;

    Task<HttpResponse> SendAsync(HttpRequest request, CancellationToken token = {}) override;
    Task<std::vector<std::string>> ResolveAsync(std::string host, CancellationToken token = {}) override;
    Task<Datagram> ExchangeAsync(Datagram datagram, float timeoutSeconds,
                                 CancellationToken token = {}) override;
    bool IsWriting() const override;
    bool IsReachable() const override;

private:
    class Exchange;
    std::unique_ptr<Exchange> exchange_;
};

}  // namespace Engine
