#include "engine/base/Event.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"

namespace Engine {

void ReportFailedHandler(const std::type_info& handler) {
    Log::Exception(fmt::format("[Event] the handler of {} failed", FullTypeName(handler)),
                   std::current_exception());
}

}  // namespace Engine
