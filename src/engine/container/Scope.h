// The dependency container. A scope knows how to make its services and hands each constructor what it names:
//
//     class Wallet { public: Wallet(WalletConfig& config, Random& random); };
//
//     Scope game([](ScopeBuilder& services) {
//         services.Register<WalletConfig>();
//         services.Register<Wallet>().As<ISavable>();
//         services.Instance(random);
//     });
//     game.Resolve<Wallet>();
//
// Constructors take references; a pointer is null when nothing of its type is there; `Collection<I>&` is
// everything registered under I, the parent scope's first, in registration order. A class with no constructor
// of its own to call, such as a scene component, receives the same through an operation `Construct(...)`.
// To register a service, include its own header; the types that its constructor names may be merely declared.
// Services are made when first asked for and destroyed in the reverse order with their scope.
//
// A service whose constructor throws is named in the log and is not there, as if nobody had registered it.
#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"

namespace Engine {

class Scope;

class ContainerError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

enum class Lifetime : uint8_t {
    Application,  // one, owned by the scope that registered it and shared with the scopes below
    Scoped,       // one for each scope that asks for it
};

// Everything registered under the interface I.
template <class I>
class Collection : public std::vector<I*> {
    using std::vector<I*>::vector;
};

template <class... I>
struct TypeList {};

// Where constructor arguments come from: a scope, and values given for one object alone.
class Injector {
public:
    using Extras = std::vector<std::pair<TypeKey, void*>>;

    explicit Injector(Scope& scope, const Extras* extras = nullptr) : scope_(scope), extras_(extras) {}
    Scope& GetScope() const { return scope_; }
    template <class T>
    T* Find() const;

    // Calls the constructor of T, or its Construct operation, with what it asks for.
    template <class T>
    std::unique_ptr<T> Make() const;
    template <class T>
    void Construct(T& object) const;

private:
    void* FindGiven(TypeKey type) const;
    void* FindService(TypeKey type) const;  // given or registered

    Scope& scope_;
    const Extras* extras_;
};

// A program registers hundreds of services: what doesn't depend on their class is compiled once, not for
// each of them.
namespace ContainerDetail {

[[noreturn]] void ThrowMissing(TypeKey type);
[[noreturn]] void ThrowMissing(TypeKey owner, TypeKey type);

// Stands for one argument of a call and turns into the type of the parameter.
template <class Owner>
struct Argument {
    const Injector* injector = nullptr;

    template <class T>
        requires(!std::is_same_v<std::remove_cv_t<T>, Owner> && !std::is_pointer_v<T>)
    operator T&() const {
        using Type = std::remove_cv_t<T>;
        if (Type* found = injector->Find<Type>()) return *found;
        ThrowMissing(KeyOf<Owner>, KeyOf<Type>);
    }
    template <class T>
        requires(!std::is_function_v<T>)
    operator T*() const {
        return injector->Find<std::remove_cv_t<T>>();
    }
};

template <class Owner, size_t>
using ArgumentAt = Argument<Owner>;

template <class T, size_t... I>
constexpr bool CanMake(std::index_sequence<I...>) {
    return std::is_constructible_v<T, ArgumentAt<T, I>...>;
}
template <class T, size_t... I>
constexpr bool CanConstruct(std::index_sequence<I...>) {
    return requires(T& object) { object.Construct(std::declval<ArgumentAt<T, I>>()...); };
}

constexpr size_t MostArguments = 32;

template <class T, size_t Count = 0>
constexpr size_t ConstructorArguments() {
    static_assert(Count <= MostArguments, "no public constructor takes only references and pointers");
    if constexpr (CanMake<T>(std::make_index_sequence<Count>())) {
        return Count;
    } else {
        return ConstructorArguments<T, Count + 1>();
    }
}
template <class T, size_t Count = 0>
constexpr size_t ConstructArguments() {
    static_assert(Count <= MostArguments, "Construct takes references and pointers");
    if constexpr (CanConstruct<T>(std::make_index_sequence<Count>())) {
        return Count;
    } else {
        return ConstructArguments<T, Count + 1>();
    }
}

template <class T>
struct IsCollection : std::false_type {};
template <class I>
struct IsCollection<Collection<I>> : std::true_type {
    using Item = I;
};

}  // namespace ContainerDetail

template <class T>
concept HasConstruct = requires { &T::Construct; };

// One line of a scope's list of services.
class Registration {
public:
    using Maker = std::function<std::shared_ptr<void>(const Injector&)>;
    struct Face {
        TypeKey type;
        void* (*cast)(void*);
    };

    void AddFace(TypeKey type, void* (*cast)(void*)) { faces.push_back({type, cast}); }
    std::shared_ptr<void> Make(const Injector& injector) const;

    TypeKey type = nullptr;
    Lifetime lifetime = Lifetime::Application;
    // By its constructor, or otherwise.
    void* (*construct)(const Injector&) = nullptr;
    void (*destroy)(void*) = nullptr;
    Maker make;
    std::vector<Face> faces;
    Injector::Extras extras;
    std::vector<std::shared_ptr<void>> owned;  // extras given by value
    std::function<void(Scope&)> whenBuilt;     // empty for those made when first asked for
};

template <class T>
class RegistrationOf {
public:
    explicit RegistrationOf(Registration& line) : line_(line) {}

    template <class... I>
    RegistrationOf& As() {
        (line_.AddFace(KeyOf<I>, [](void* self) -> void* { return static_cast<I*>(static_cast<T*>(self)); }),
         ...);
        return *this;
    }
    // As each interface of the list that T implements.
    template <class... I>
    RegistrationOf& AsImplemented(TypeList<I...>) {
        (
            [&] {
                if constexpr (std::is_base_of_v<I, T>) As<I>();
            }(),
            ...);
        return *this;
    }
    RegistrationOf& Scoped() {
        line_.lifetime = Lifetime::Scoped;
        return *this;
    }
    // A constructor argument for this service alone, matched by its type.
    template <class A>
    RegistrationOf& With(A& argument) {
        line_.extras.emplace_back(KeyOf<A>, const_cast<std::remove_const_t<A>*>(&argument));
        return *this;
    }
    template <class A>
    RegistrationOf& WithValue(A argument) {
        auto copy = std::make_shared<A>(std::move(argument));
        line_.extras.emplace_back(KeyOf<A>, copy.get());
        line_.owned.push_back(std::move(copy));
        return *this;
    }

private:
    Registration& line_;
};

class ScopeBuilder {
public:
    template <class T>
    RegistrationOf<T> Register() {
        Registration& line = AddLine(KeyOf<T>);
        line.construct = [](const Injector& injector) -> void* { return injector.Make<T>().release(); };
        line.destroy = [](void* made) { delete static_cast<T*>(made); };
        return RegistrationOf<T>(line).template As<T>();
    }
    // Made as soon as the scope is complete, then handed to `executeAfterResolving`. When it can't be made,
    // neither can the scope.
    // Nothing in the game uses this yet: it waits for a service that no other one needs.
    template <class T>
    RegistrationOf<T> RegisterNonLazy(std::function<void(T&)> executeAfterResolving = {});
    // Something that exists already and outlives the scope.
    template <class T>
    RegistrationOf<std::remove_const_t<T>> Instance(T& existing) {
        auto* instance = const_cast<std::remove_const_t<T>*>(&existing);
        return Add<std::remove_const_t<T>>(
            [instance](const Injector&) { return std::shared_ptr<void>(instance, [](void*) {}); });
    }
    // Something made by a function of its own.
    template <class T>
    RegistrationOf<T> Factory(std::function<std::unique_ptr<T>(Scope&)> make) {
        return Add<T>([make = std::move(make)](const Injector& injector) -> std::shared_ptr<void> {
            return make(injector.GetScope());
        });
    }

private:
    friend class Scope;
    template <class T>
    RegistrationOf<T> Add(Registration::Maker make) {
        Registration& line = AddLine(KeyOf<T>);
        line.make = std::move(make);
        return RegistrationOf<T>(line).template As<T>();
    }
    Registration& AddLine(TypeKey type);

    std::vector<std::unique_ptr<Registration>> lines_;
};

class Scope {
public:
    explicit Scope(const std::function<void(ScopeBuilder&)>& configure, Scope* parent = nullptr);
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    Scope* Parent() const { return parent_; }

    template <class T>
    T& Resolve() {
        if (T* found = TryResolve<T>()) return *found;
        ContainerDetail::ThrowMissing(KeyOf<T>);
    }
    // Null when there is no T.
    template <class T>
    T* TryResolve() {
        return static_cast<T*>(Find(KeyOf<T>));
    }
    // Everything registered under I here and in the scopes above, the topmost scope's first.
    template <class I>
    Collection<I>& ResolveAll() {
        std::shared_ptr<void>& known = collections_[KeyOf<I>];
        if (!known) {
            auto all = std::make_shared<Collection<I>>();
            VisitAll(KeyOf<I>, *this, [&](void* item) { all->push_back(static_cast<I*>(item)); });
            known = all;
        }
        return *static_cast<Collection<I>*>(known.get());
    }
    // Only what lives in this very scope: its own registrations, after its copies of the scoped ones above.
    template <class I>
    Collection<I> ResolveOwn() {
        Collection<I> own;
        auto add = [&](void* item) { own.push_back(static_cast<I*>(item)); };
        for (Scope* above = parent_; above; above = above->parent_) above->VisitScoped(KeyOf<I>, *this, add);
        VisitOwn(KeyOf<I>, *this, add);
        return own;
    }
    // A new object that is not registered; values among `extras` are matched to its parameters by type.
    template <class T, class... Extra>
    std::unique_ptr<T> Make(Extra&... extra) {
        Injector::Extras extras{{KeyOf<Extra>, const_cast<void*>(static_cast<const void*>(&extra))}...};
        return Injector(*this, &extras).Make<T>();
    }
    template <class T>
    void Inject(T& object) {
        Injector(*this).Construct(object);
    }

private:
    friend class Injector;
    struct Entry {
        Registration* line;
        const Registration::Face* face;
    };

    void* Find(TypeKey type);
    void VisitAll(TypeKey type, Scope& asker, const std::function<void(void*)>& visit);
    void VisitOwn(TypeKey type, Scope& asker, const std::function<void(void*)>& visit);
    void VisitScoped(TypeKey type, Scope& asker, const std::function<void(void*)>& visit);
    // Null when it can't be made.
    void* InstanceOf(Registration& line);
    std::shared_ptr<void> Make(Registration& line);

    Scope* parent_;
    std::vector<std::unique_ptr<Registration>> lines_;
    std::unordered_map<TypeKey, std::vector<Entry>> byType_;
    std::unordered_map<const Registration*, void*> instances_;
    std::unordered_map<TypeKey, std::shared_ptr<void>> collections_;
    std::vector<std::shared_ptr<void>> created_;
    std::vector<const Registration*> inProgress_;
};

template <class T>
RegistrationOf<T> ScopeBuilder::RegisterNonLazy(std::function<void(T&)> executeAfterResolving) {
    RegistrationOf<T> registration = Register<T>();
    lines_.back()->whenBuilt = [then = std::move(executeAfterResolving)](Scope& scope) {
        T& made = scope.Resolve<T>();
        if (then) then(made);
    };
    return registration;
}

template <class T>
T* Injector::Find() const {
    if constexpr (std::is_same_v<T, Scope>) {
        return &scope_;
    } else if constexpr (ContainerDetail::IsCollection<T>::value) {
        if (void* given = FindGiven(KeyOf<T>)) return static_cast<T*>(given);
        return &scope_.ResolveAll<typename ContainerDetail::IsCollection<T>::Item>();
    } else {
        return static_cast<T*>(FindService(KeyOf<T>));
    }
}

template <class T>
std::unique_ptr<T> Injector::Make() const {
    return [this]<size_t... I>(std::index_sequence<I...>) {
        return std::unique_ptr<T>(new T(ContainerDetail::ArgumentAt<T, I>{this}...));
    }(std::make_index_sequence<ContainerDetail::ConstructorArguments<T>()>());
}

template <class T>
void Injector::Construct(T& object) const {
    if constexpr (HasConstruct<T>) {
        [&]<size_t... I>(std::index_sequence<I...>) {
            object.Construct(ContainerDetail::ArgumentAt<T, I>{this}...);
        }(std::make_index_sequence<ContainerDetail::ConstructArguments<T>()>());
    }
}

}  // namespace Engine
