#include "quarrow/core/utilities/InternetConnectChecker.h"

#include "engine/net/Network.h"
#include "engine/tasks/TaskLoop.h"

namespace Infrastructure {

const std::string InternetConnectChecker::DefaultUrl = "https://connectivitycheck.gstatic.com/generate_204";

bool InternetConnectChecker::IsInternetReachable() const {
    return network_.IsReachable();
}

Engine::Task<bool> InternetConnectChecker::Have(std::string checkUrl, int timeoutMs,
                                                Engine::CancellationToken token) {
    if (!IsInternetReachable()) co_return false;
    co_await Engine::Until([this] { return IsReady(); }, token);
    struct Busy {
        explicit Busy(bool& flag) : flag(flag) { flag = true; }
        ~Busy() { flag = false; }
        bool& flag;
    } busy(isBusy_);
    try {
        auto answer = co_await network_.SendAsync(
            {.method = "HEAD", .url = checkUrl, .timeoutSeconds = timeoutMs / 1000.0}, token);
        co_return answer.status >= 200 && answer.status < 400;
    } catch (const Engine::OperationCancelled&) {
        throw;
    } catch (const std::exception&) {
        co_return false;
    }
}

}  // namespace Infrastructure
