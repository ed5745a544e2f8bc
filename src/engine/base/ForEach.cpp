#include "engine/base/ForEach.h"

#include <atomic>
#include <mutex>
#include <thread>

namespace Engine {

void ForEach(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::exception_ptr error;
    std::mutex errorMutex;
    auto run = [&] {
        for (size_t i; (i = next++) < count;) {
            try {
                work(i);
            } catch (...) {
                std::scoped_lock lock(errorMutex);
                if (!error) error = std::current_exception();
                next = count;
            }
        }
    };
    std::vector<std::jthread> threads;
    try {
        for (size_t i = 1; i < std::min({count, size_t{std::thread::hardware_concurrency()}, size_t{4}}); ++i)
            threads.emplace_back(run);
    } catch (const std::system_error&) {  // a phone short of memory has no room for one
    }
    run();
    threads.clear();
    if (error) std::rethrow_exception(error);
}

}  // namespace Engine
