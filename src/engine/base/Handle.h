// Ref<T>: a reference to something that may be destroyed. It tests as false once the thing has gone, and
// using it then throws instead of reaching into freed memory. What is to be referred to derives from
// Referable.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/base/TypeName.h"

namespace Engine {

class GoneError : public std::runtime_error {
public:
    explicit GoneError(std::string_view type)
        : std::runtime_error("used a " + std::string(type) + " that has gone") {}
};

class Referable {
public:
    Referable() = default;
    // A copy is a new thing with references of its own.
    Referable(const Referable&) {}
    Referable& operator=(const Referable&) { return *this; }

protected:
    ~Referable() {
        MarkGone();
        Release(life_);
    }
    // Every reference, old or new, tests as gone from now on, before the destructor runs.
    void MarkGone() { Life()->alive = false; }

private:
    template <class T>
    friend class Ref;

    struct LifeToken {
        uint32_t users = 1;
        bool alive = true;
    };
    LifeToken* Life() const {
        if (!life_) life_ = new LifeToken;
        return life_;
    }
    static void Release(LifeToken* life) {
        if (life && --life->users == 0) delete life;
    }

    mutable LifeToken* life_ = nullptr;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target)
        : target_(target), life_(target ? static_cast<const Referable*>(target)->Life() : nullptr) {
        Share();
    }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : target_(other.target_), life_(other.life_) { Share(); }
    Ref(Ref&& other) noexcept
        : target_(std::exchange(other.target_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : target_(other.target_), life_(other.life_) {
        Share();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(target_, other.target_);
        std::swap(life_, other.life_);
        return *this;
    }
    ~Ref() { Referable::Release(life_); }

    // The target, or null when there is none or it has gone.
    T* Get() const { return life_ && life_->alive ? target_ : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = Get()) return *target;
        throw GoneError(ShortTypeName<T>());
    }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }

private:
    template <class U>
    friend class Ref;
    void Share() {
        if (life_) ++life_->users;
    }

    T* target_ = nullptr;
    Referable::LifeToken* life_ = nullptr;
};

}  // namespace Engine
