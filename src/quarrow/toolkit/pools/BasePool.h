// A plain pool of things, driven by functions that it is given. T is a pointer or another cheap handle. When
// more than `maxSize` are out it says so in the log and hands them out all the same.
//
// Nothing in the game uses this yet: it waits for things that are no scene objects; those have
// ComponentPool.
#pragma once

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Infrastructure::Pool {

template <class T>
class BasePool {
public:
    struct Functions {
        std::function<T()> create;
        std::function<Engine::Task<T>(Engine::CancellationToken)> createAsync;
        // Optional: run for what is handed out, taken back and destroyed.
        std::function<void(const T&)> get;
        std::function<void(const T&)> release;
        std::function<void(const T&)> destroy;
    };

    BasePool(std::string poolKey, Functions functions, int preWarmCount, int maxSize)
        : poolKey_(std::move(poolKey)),
          functions_(std::move(functions)),
          preWarmCount_(preWarmCount),
          maxSize_(maxSize) {
        if (preWarmCount < 0) throw std::invalid_argument("maxSize: Default capacity must be greater than 0");
        if (maxSize <= 0) throw std::invalid_argument("maxSize: Max size must be greater than 1");
        if (!functions_.create) throw std::invalid_argument("create is missing");
        if (!functions_.createAsync) throw std::invalid_argument("createAsync is missing");
        active_.reserve(static_cast<size_t>(preWarmCount));
        inactive_.reserve(static_cast<size_t>(preWarmCount));
    }

    void PreWarm() {
        for (int i = 0; i < preWarmCount_; ++i) inactive_.push_back(functions_.create());
    }
    Engine::Task<> PreWarmAsync(Engine::CancellationToken token) {
        for (int i = 0; i < preWarmCount_; ++i) inactive_.push_back(co_await functions_.createAsync(token));
    }

    T Get() { return HandOut(inactive_.empty() ? functions_.create() : TakeWaiting()); }
    Engine::Task<T> GetAsync(Engine::CancellationToken token) {
        if (!inactive_.empty()) co_return HandOut(TakeWaiting());
        co_return HandOut(co_await functions_.createAsync(token));
    }

    // What is not out is left alone.
    void Release(const T& element) {
        auto found = std::find(active_.begin(), active_.end(), element);
        if (found == active_.end()) return;
        T released = std::move(*found);
        active_.erase(found);
        if (functions_.release) functions_.release(released);
        inactive_.push_back(std::move(released));
    }
    void ReleaseAll() {
        while (!active_.empty()) Release(T(active_.back()));
    }
    // Forgets an element; none of the functions is called.
    void Unregister(const T& element) {
        T forgotten = element;
        std::erase(active_, forgotten);
        std::erase(inactive_, forgotten);
    }
    void Destroy() {
        auto waiting = std::exchange(inactive_, {});
        auto out = std::exchange(active_, {});
        if (!functions_.destroy) return;
        for (const T& element : waiting) functions_.destroy(element);
        for (const T& element : out) functions_.destroy(element);
    }

private:
    T TakeWaiting() {
        T element = std::move(inactive_.back());
        inactive_.pop_back();
        return element;
    }
    T HandOut(T element) {
        active_.push_back(element);
        if (active_.size() > static_cast<size_t>(maxSize_)) {
            Engine::Log::Error("WARNING! {} pool limit is reached! Count = {}. Limit = {}", poolKey_,
                               active_.size(), maxSize_);
        }
        if (functions_.get) functions_.get(element);
        return element;
    }

    std::string poolKey_;
    Functions functions_;
    int preWarmCount_;
    int maxSize_;
    std::vector<T> active_;
    std::vector<T> inactive_;
};

}  // namespace Infrastructure::Pool
