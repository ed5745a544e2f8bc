/*
 * Makes the process's one diagnostics object on first use.
 */
#include "quarrow/backend_client/middleware/Diagnostics.h"

namespace Velmora::Services {

VMRDiagnostics& VMRDiagnostics::Instance() {
    static VMRDiagnostics instance;
    return instance;
}

}  // namespace Velmora::Services
