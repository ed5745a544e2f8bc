/*
 * Holds the process's one shared VMRDiagnostics, built at the first call.
 */
#include "quarrow/backend_client/Diagnostics.h"

namespace Velmora::Services {

VMRDiagnostics& VMRDiagnostics::Instance() {
    static VMRDiagnostics instance;
    return instance;
}

}  // namespace Velmora::Services
