// The few services that code outside the container must reach: `BroTweenService::I()->TryPlay(tween)`. The
// root scope registers the same instances, so they start, tick and end like all others.
//
//     class HapticService : public Singleton<HapticService>          made on first use, never destroyed
//     class AudioService : public SingletonComponent<AudioService>   lives on an object of the boot scene
#pragma once

#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace Infrastructure {

template <class T>
class Singleton {
public:
    static T& I() {
        static T* instance = new T;
        return *instance;
    }
    static bool Exists() { return exists_; }

protected:
    Singleton() { exists_ = true; }

private:
    inline static bool exists_ = false;
};

// The first component that is created is the instance until it is destroyed; the next one created then
// follows it.
template <class T>
class SingletonComponent : public Engine::Component {
public:
    SingletonComponent() { all_.push_back(this); }
    ~SingletonComponent() override { std::erase(all_, this); }

    // Also finds one that exists and was not created yet, as in a scene that is still being built.
    static const Engine::Ref<T>& I() {
        for (size_t i = 0; !instance_ && i < all_.size(); ++i) instance_ = static_cast<T*>(all_[i]);
        if (!instance_) {
            Engine::Log::Warning("[SingletonComponent] Returning null instance for component of type {}",
                                 Engine::FullTypeName<T>());
        }
        return instance_;
    }
    static bool Exists() { return static_cast<bool>(instance_); }

    // False when another one is the instance.
    bool SetInstance() {
        if (instance_ && instance_ != static_cast<T*>(this)) {
            Engine::Log::Warning("[SingletonComponent] Instance already set for type {}",
                                 Engine::FullTypeName<T>());
            return false;
        }
        instance_ = static_cast<T*>(this);
        return true;
    }
    void OnCreated() override { SetInstance(); }

private:
    inline static Engine::Ref<T> instance_;
    inline static std::vector<SingletonComponent*> all_;
};

}  // namespace Infrastructure
