#include "quarrow/backend_client/Diagnostics.h"

namespace Velmora::Services {

VMRDiagnostics& VMRDiagnostics::Instance() {
    static VMRDiagnostics instance;
    return instance;
}

}  // namespace Velmora::Services

namespace Nakama {

using Velmora::Services::VMRDiagnostics;

void NakamaSocketDiagnostics::RegisterSocketError(const std::string& address,
                                                  const std::exception_ptr& error) {
    VMRDiagnostics::Instance().RegisterSocketError(address, error);
}
void NakamaSocketDiagnostics::RegisterSocketRequest(const std::string& address) {
    VMRDiagnostics::Instance().RegisterSocketRequest(address);
}
void NakamaSocketDiagnostics::RegisterSocketResponse(const std::string& address) {
    VMRDiagnostics::Instance().RegisterSocketResponse(address);
}

}  // namespace Nakama
