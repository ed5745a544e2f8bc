// Telling others that something happened.
//
//   Event<Args...>        an ordered list of handlers: `OnClosed.Raise(popup)`
//   ReactiveCommand<T>    an application-wide message: one class a message, `Execute(value)`
//   ReactiveProperty<T>   a value whose changes are told; a new subscriber hears the present value at once
//
// Subscribe returns a Subscription that ends with its holder; a class with several keeps them in a
// Subscriptions bag. Handlers run at once, in the order of subscribing. What one throws is logged: the others
// still hear of it, and whoever raised the event goes on. A handler may end any subscription, its own too, or
// destroy the event, while the event is being raised; one added meanwhile waits for the next time. An
// assignable slot, which is read, combined and written back, is a plain std::function.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/FailPoint.h"

namespace Engine {

class Subscription {
public:
    struct Source {
        virtual ~Source() = default;
        virtual void Remove(uint64_t id) = 0;
    };

    Subscription() = default;
    Subscription(std::weak_ptr<Source> source, uint64_t id) : source_(std::move(source)), id_(id) {}
    Subscription(Subscription&& other) noexcept
        : source_(std::move(other.source_)), id_(std::exchange(other.id_, 0)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            Dispose();
            source_ = std::move(other.source_);
            id_ = std::exchange(other.id_, 0);
        }
        return *this;
    }
    ~Subscription() { Dispose(); }

    void Dispose() {
        uint64_t id = std::exchange(id_, 0);
        if (id == 0) return;
        if (auto source = std::exchange(source_, {}).lock()) source->Remove(id);
    }
    explicit operator bool() const { return id_ != 0; }

private:
    std::weak_ptr<Source> source_;
    uint64_t id_ = 0;
};

class Subscriptions {
public:
    Subscriptions& operator+=(Subscription subscription) {
        items_.push_back(std::move(subscription));
        return *this;
    }
    void Clear() {
        auto items = std::exchange(items_, {});
        for (auto& item : items) item.Dispose();
    }

private:
    std::vector<Subscription> items_;
};

// Logs the exception in flight and whose handler threw it.
void ReportFailedHandler(const std::type_info& handler);

template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    [[nodiscard]] Subscription Subscribe(Handler handler) {
        if (FailPoint::IsAt(FailPoint::Place::Hearing, handler.target_type()))
            handler = [](Args...) { FailPoint::Fail(); };
        if (!list_) list_ = std::make_shared<List>();
        uint64_t id = ++list_->lastId;
        list_->slots.push_back(std::make_unique<Slot>(Slot{id, std::move(handler)}));
        return Subscription(list_, id);
    }

    void Raise(Args... args) const {
        if (!list_ || list_->slots.empty()) return;
        auto list = list_;
        Walk walk(*list);
        for (size_t i = 0, count = list->slots.size(); i < count; ++i) {
            const Slot& slot = *list->slots[i];
            if (slot.id == 0) continue;
            try {
                slot.handler(args...);
            } catch (...) {
                ReportFailedHandler(slot.handler.target_type());
            }
        }
    }

    bool HasSubscribers() const { return list_ && !list_->slots.empty(); }
    // Ends every subscription.
    void Clear() {
        if (!list_) return;
        for (auto& slot : list_->slots) slot->id = 0;
        list_->Tidy();
    }

private:
    struct Slot {
        uint64_t id;  // 0 once removed; the handler lives on until no call of it can still run
        Handler handler;
    };
    struct List final : Subscription::Source {
        std::vector<std::unique_ptr<Slot>> slots;
        uint64_t lastId = 0;
        int walks = 0;

        void Remove(uint64_t id) override {
            for (auto& slot : slots) {
                if (slot->id == id) slot->id = 0;
            }
            Tidy();
        }
        void Tidy() {
            if (walks > 0) return;
            // Handlers may end other subscriptions from their destructors, so they are let go last.
            std::vector<std::unique_ptr<Slot>> removed;
            std::erase_if(slots, [&](auto& slot) {
                if (slot->id != 0) return false;
                removed.push_back(std::move(slot));
                return true;
            });
        }
    };
    struct Walk {
        explicit Walk(List& list) : list(list) { ++list.walks; }
        ~Walk() {
            --list.walks;
            list.Tidy();
        }
        List& list;
    };

    std::shared_ptr<List> list_;
};

template <class T = void>
class ReactiveCommand {
public:
    [[nodiscard]] Subscription Subscribe(std::function<void(const T&)> handler) {
        return event_.Subscribe(std::move(handler));
    }
    void Execute(const T& value) const { event_.Raise(value); }

private:
    Event<const T&> event_;
};

template <>
class ReactiveCommand<void> {
public:
    [[nodiscard]] Subscription Subscribe(std::function<void()> handler) {
        return event_.Subscribe(std::move(handler));
    }
    void Execute() const { event_.Raise(); }

private:
    Event<> event_;
};

template <class T>
class ReactiveProperty {
public:
    ReactiveProperty() = default;
    explicit ReactiveProperty(T value) : value_(std::move(value)) {}

    const T& Value() const { return value_; }
    // Tells the subscribers only when the value differs.
    void SetValue(T value) {
        if (value_ == value) return;
        value_ = std::move(value);
        changed_.Raise(value_);
    }
    [[nodiscard]] Subscription Subscribe(std::function<void(const T&)> handler) const {
        handler(value_);
        return changed_.Subscribe(std::move(handler));
    }

private:
    T value_{};
    Event<const T&> changed_;
};

}  // namespace Engine
