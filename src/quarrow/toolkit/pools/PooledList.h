// A list for a moment: taken from a stack of used ones and given back at the end of the block, so that after
// the first times nothing is allocated.
//
//     PooledList<Completion> waits(2);
//     waits->push_back(OpenAsync());
//
// For the main thread.
//
// Nothing in the game uses this yet: it waits for code that makes a list in every frame.
#pragma once

#include <memory>
#include <vector>

namespace Infrastructure::Pool {

template <class T>
class PooledList {
public:
    // `capacity` counts only when a new list has to be made.
    explicit PooledList(size_t capacity = 2) {
        auto& free = Free();
        if (free.empty()) {
            list_.reserve(capacity);
        } else {
            list_ = std::move(free.back());
            free.pop_back();
        }
    }
    PooledList(PooledList&& other) noexcept
        : list_(std::move(other.list_)), isActive_(std::exchange(other.isActive_, false)) {}
    PooledList& operator=(PooledList&&) = delete;
    ~PooledList() {
        if (!isActive_) return;
        list_.clear();
        Free().push_back(std::move(list_));
    }

    std::vector<T>& operator*() { return list_; }
    std::vector<T>* operator->() { return &list_; }
    T& operator[](size_t index) { return list_[index]; }
    auto begin() { return list_.begin(); }
    auto end() { return list_.end(); }

private:
    static std::vector<std::vector<T>>& Free() {
        static std::vector<std::vector<T>> free;
        return free;
    }

    std::vector<T> list_;
    bool isActive_ = true;
};

}  // namespace Infrastructure::Pool
