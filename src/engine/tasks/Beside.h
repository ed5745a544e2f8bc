// Work that can only block, or that takes longer than a frame may, on a thread of its own:
//
//     int sum = co_await RunBeside<int>([=](const BesideWork&) { return Count(words); }, token);
//
// It gets copies or shared things only, for it may outlive the task that waits: that one's end shows in
// `abandoned`, and the result is dropped.
#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>

#include "engine/tasks/TaskLoop.h"

namespace Engine {

struct BesideWork {
    std::atomic<bool> done = false;
    std::atomic<bool> abandoned = false;
    std::exception_ptr error;
};

template <class T>
struct BesideResult : BesideWork {
    T value{};
};

class AbandonOnExit {
public:
    explicit AbandonOnExit(BesideWork& work) : work_(work) {}
    ~AbandonOnExit() { work_.abandoned = true; }

private:
    BesideWork& work_;
};

void StartThread(std::function<void()> run);

template <class T>
Task<T> RunBeside(std::function<T(const BesideWork&)> work, CancellationToken token = {}) {
    token.ThrowIfCancelled();
    auto result = std::make_shared<BesideResult<T>>();
    StartThread([result, work = std::move(work)] {
        try {
            result->value = work(*result);
        } catch (...) {
            result->error = std::current_exception();
        }
        result->done = true;
    });
    AbandonOnExit abandon(*result);
    co_await Until([&] { return result->done.load(); }, token);
    if (result->error) std::rethrow_exception(result->error);
    co_return std::move(result->value);
}

}  // namespace Engine
