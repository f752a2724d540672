#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <utility>
#include <vector>

#include "Base/Cancellation.h"
#include "Base/Errors.h"
#include "Base/Handle.h"
#include "Base/Object.h"
#include "Base/Task.h"
#include "Base/TypeId.h"

namespace Base {

class ContainerBuilder;
class Resolver;

// Singleton: one, made at first use from what the registering scope offers. Scoped: one per scope that asks.
// Transient: a new one per request, which belongs to whoever asked; the scope neither keeps nor disposes it.
enum class Lifetime : std::uint8_t { Singleton, Scoped, Transient };

// A missing or circular dependency; the message tells the whole chain.
class ResolveError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "ResolveException"; }
};

// Registered As<IInitializable>(): initialized when its scope is built, after the OnBuilt callbacks.
class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;
};

// Registered As<IStartable>(): started when its scope is built, after all are initialized. The token ends with the
// scope.
class IStartable {
public:
    virtual ~IStartable() = default;
    virtual Task<> StartAsync(CancellationToken token) = 0;
};

// Keeps a registration out of plain look-ups: a text, or a type given as TypeIdOf<T>.
class ServiceKey {
public:
    template <std::convertible_to<std::string_view> TText>
    ServiceKey(const TText& text) : _text(std::string_view(text)) {}
    ServiceKey(TypeId type) : _type(type) {}
    bool operator==(const ServiceKey&) const = default;
    std::string Name() const { return _type ? _type->Name() : _text; }

private:
    std::string _text;
    TypeId _type = nullptr;
};

// A dependency that may be missing: an empty Ref then.
template <class T>
class Optional : public Ref<T> {
public:
    using Ref<T>::Ref;
    Optional() = default;
    Optional(Ref<T> value) : Ref<T>(std::move(value)) {}
};

// A dependency that is resolved at first use; breaks a circle. An object that the scope keeps is held weakly, or the
// two of a circle would never go. Used for the first time after the scope's disposal, this throws DisposedError.
template <class T>
class Lazy {
public:
    Lazy() = default;
    Lazy(Ref<T> value) : _value(value), _owned(std::move(value)) {}
    static Lazy From(Ref<Resolver> scope) {
        Lazy lazy;
        lazy._scope = std::move(scope);
        return lazy;
    }

    Ref<T> Get() const;
    // Holds the object during the call, which may dispose the scope.
    Ref<T> operator->() const { return Get(); }

private:
    mutable Weak<T> _value;
    mutable Ref<T> _owned;
    Ref<Resolver> _scope;
};

namespace Detail {

// What the container knows of a class: constant tables and function pointers, so that a registration compiles to one
// call.
struct Class {
    TypeId Type;
    // Null for instances that are registered ready made.
    Ref<void> (*Create)(Resolver& scope, void* state);
    // Runs Injected() and Created(); null for what a function made.
    void (*Finish)(void* object, Resolver& scope);
    Object* (*AsObject)(void* object);
};

using Cast = void* (*)(void* object);

// A type under which a registration is found.
struct Service {
    TypeId Type;
    Cast To;
    std::uint32_t Registration;
    // Whether this decorates a service of an ancestor, which lists then leave out.
    bool WrapsInherited = false;
    // The previous service of the same type, counted from 1; 0 if there is none.
    std::uint32_t Older = 0;
};

struct Registration {
    const Class* Type;
    Lifetime Life;
    std::unique_ptr<ServiceKey> Name;
    Ref<void> State;
    Ref<void> Instance;
};

// Most functions of installers capture nothing, and then need no state.
template <class TFunction>
Ref<void> StateOf(TFunction function) {
    if constexpr (std::is_empty_v<TFunction> && std::default_initializable<TFunction>) {
        return nullptr;
    } else {
        return std::make_shared<TFunction>(std::move(function));
    }
}

template <class TFunction, class TArgument>
decltype(auto) Call(void* state, TArgument& argument) {
    if constexpr (std::is_empty_v<TFunction> && std::default_initializable<TFunction>) {
        return TFunction()(argument);
    } else {
        return (*static_cast<TFunction*>(state))(argument);
    }
}

// A callback without the weight of std::function.
template <class TArgument>
class Callback {
public:
    Callback() = default;
    template <std::invocable<TArgument&> TFunction>
        requires(!std::same_as<TFunction, Callback>)
    Callback(TFunction function)
        : _state(StateOf(std::move(function))),
          _call([](void* state, TArgument& argument) { (void)Call<TFunction>(state, argument); }) {}
    explicit operator bool() const { return _call != nullptr; }
    void operator()(TArgument& argument) const { _call(_state.get(), argument); }

private:
    Ref<void> _state;
    void (*_call)(void* state, TArgument& argument) = nullptr;
};

}  // namespace Detail

// A scope: hands out what is registered in it and its ancestors. Constructors may ask for it as Ref<Resolver>. Whoever
// creates a scope disposes it; that disposes what it created, newest first, and never what it was given. Main thread
// only.
class Resolver : public Object {
public:
    template <class T>
    Ref<T> Resolve() {
        return std::static_pointer_cast<T>(Resolve(TypeIdOf<T>));
    }
    template <class T>
    Ref<T> Resolve(const ServiceKey& key) {
        return std::static_pointer_cast<T>(Resolve(TypeIdOf<T>, &key));
    }

    // Empty when nothing is registered. What is registered and fails still throws.
    template <class T>
    Ref<T> TryResolve() {
        return std::static_pointer_cast<T>(TryResolve(TypeIdOf<T>));
    }
    template <class T>
    Ref<T> TryResolve(const ServiceKey& key) {
        return std::static_pointer_cast<T>(TryResolve(TypeIdOf<T>, &key));
    }

    // Every registration without a key, in order, the ancestors' first.
    template <class T>
    std::vector<Ref<T>> ResolveAll() {
        return ListOf<T>(ResolveAll(TypeIdOf<T>, true));
    }
    // Returns only what is registered in this scope, not in its ancestors: for what runs once per scope.
    template <class T>
    std::vector<Ref<T>> ResolveOwn() {
        return ListOf<T>(ResolveAll(TypeIdOf<T>, false));
    }

    // A new T that needs no registration and belongs to the caller. Parameters of exactly the given types take the
    // given values, all others come from this scope.
    template <class T, class... TGiven>
    Ref<T> Create(TGiven&&... given);

    // A scope below this one. The installer is a function or an object with Install(ContainerBuilder&).
    template <class TInstaller>
    Ref<Resolver> CreateScope(TInstaller&& installer);

    // Runs the OnDispose callbacks while everything still works, then disposes. An error stops nothing and is thrown at
    // the end.
    void Dispose() override;
    bool IsDisposed() const { return _disposed; }

    // The templates in this file call these functions, which know types only by their ids.
    Ref<void> Resolve(TypeId type, const ServiceKey* key = nullptr);
    Ref<void> TryResolve(TypeId type, const ServiceKey* key = nullptr);
    std::vector<Ref<void>> ResolveAll(TypeId type, bool withAncestors);
    Ref<void> Create(const Detail::Class& type, void* state);
    // Whether a scope holds what is resolved: false for transients.
    bool Keeps(TypeId type);
    Ref<void> ResolveDecorated(void* decorated);

private:
    friend ContainerBuilder;
    struct Decorated;

    explicit Resolver(Ref<Resolver> parent) : _parent(std::move(parent)) {}

    template <class T>
    static std::vector<Ref<T>> ListOf(std::vector<Ref<void>> objects) {
        std::vector<Ref<T>> list;
        list.reserve(objects.size());
        for (auto& object : objects) {
            list.push_back(std::static_pointer_cast<T>(std::move(object)));
        }
        return list;
    }

    void BuildIndex();
    std::uint32_t& Newest(TypeId type);
    const Detail::Service* Find(TypeId type, const ServiceKey* key);
    Ref<void> InstanceOf(Resolver& owner, const Detail::Service& service);
    Ref<void>& InstanceIn(Resolver& owner, Detail::Registration& registration);
    Ref<void> Make(Resolver& owner, Detail::Registration& registration);
    void ThrowIfDisposed() const;
    void Release(std::vector<std::exception_ptr>& errors);

    Ref<Resolver> _parent;
    std::vector<Detail::Registration> _registrations;
    std::vector<Detail::Service> _services;
    std::vector<std::uint32_t> _index;  // a hash table of each type's newest service, counted from 1
    std::unordered_map<const Detail::Registration*, Ref<void>> _inherited;  // instances of the ancestors' scoped ones
    std::vector<Ref<Object>> _created;
    std::vector<Detail::Callback<Resolver>> _onDispose;
    std::optional<CancellationSource> _lifetime;
    bool _disposing = false;
    bool _disposed = false;
};

namespace Detail {

// Stands in for a constructor's parameters: it converts to whatever the container can provide.
class Argument {
public:
    explicit Argument(Resolver& scope) : _scope(scope) {}

    template <class T>
    operator Ref<T>() const {
        return _scope.Resolve<T>();
    }
    template <class T>
    operator Optional<T>() const {
        return _scope.TryResolve<T>();
    }
    template <class T>
    operator Lazy<T>() const {
        return Lazy<T>::From(Self(&_scope));
    }
    template <class T>
    operator std::vector<Ref<T>>() const {
        return _scope.ResolveAll<T>();
    }

private:
    Resolver& _scope;
};

template <class T>
struct GivenArgument {
    operator T() const {
        IsTaken = true;
        return std::move(Value);
    }
    mutable T Value;
    mutable bool IsTaken = false;
};

[[noreturn]] void ThrowNotTaken(TypeId type, TypeId given);

template <class... TGiven>
struct Arguments : Argument, GivenArgument<TGiven>... {
    template <class... TValues>
    explicit Arguments(Resolver& scope, TValues&&... values)
        : Argument(scope), GivenArgument<TGiven>{std::forward<TValues>(values)}... {}

    // Without this check, the scope's own value would silently replace a given one that no parameter takes.
    void CheckTaken(TypeId type) const {
        ((GivenArgument<TGiven>::IsTaken ? void() : ThrowNotTaken(type, TypeIdOf<TGiven>)), ...);
    }
};

template <class... T>
struct TypeList {};

// All argument lists of up to 24 stand-ins. They are made only once, because each class is tried with all of them.
template <class TArgument, class... T>
constexpr auto ListsUpTo24() {
    if constexpr (sizeof...(T) == 24) {
        return TypeList<TypeList<T...>>();
    } else {
        return []<class... TLists>(TypeList<TLists...>) {
            return TypeList<TypeList<T...>, TLists...>();
        }(ListsUpTo24<TArgument, TArgument, T...>());
    }
}
template <class TArgument>
using ArgumentLists = decltype(ListsUpTo24<const TArgument&>());

template <class T, class TList>
inline constexpr int CountIfTaken = -1;
template <class T, class... TArguments>
    requires(__is_constructible(T, TArguments...))
inline constexpr int CountIfTaken<T, TypeList<TArguments...>> = sizeof...(TArguments);

template <class T, class... TLists>
constexpr int LongestTaken(TypeList<TLists...>) {
    int longest = -1;
    ((longest = CountIfTaken<T, TLists> > longest ? CountIfTaken<T, TLists> : longest), ...);
    return longest;
}

// The length of the longest argument list that a constructor takes, or -1 if none fits. If the shortest one counted, a
// default constructor would be chosen silently.
template <class T, class TArguments>
inline constexpr int ArgumentCount = LongestTaken<T>(ArgumentLists<TArguments>());

template <class T, class TArguments, std::size_t... I>
Ref<void> New(const TArguments& arguments, std::index_sequence<I...>) {
    if constexpr (std::is_base_of_v<Object, T>) {
        // Owned as an Object: make_shared would compile its whole machinery anew for every class.
        auto* object = new T(((void)I, arguments)...);
        return Ref<void>(Ref<Object>(static_cast<Object*>(object)), object);
    } else {
        return std::make_shared<T>(((void)I, arguments)...);
    }
}

template <class T, class TArguments>
Ref<void> Construct(const TArguments& arguments) {
    constexpr int count = ArgumentCount<T, TArguments>;
    static_assert(
        count >= 0,
        "The container finds no public constructor with at most 24 parameters that are all a Ref, Lazy, Optional or a "
        "vector of Ref. Other values are given by a factory, or to Create().");
    if constexpr (count >= 0) {
        return New<T>(arguments, std::make_index_sequence<count>());
    }
}

struct HasInjected {
    int Injected;
};
template <class T>
struct InjectedProbe : T, HasInjected {};

template <class T>
void Inject(void* object, Resolver& scope) {
    if constexpr (requires(T& target) { target.Injected(scope); }) {
        static_cast<T*>(object)->Injected(scope);
    } else if constexpr (!std::is_final_v<T>) {
        // If T has an Injected() that can't be called from here, the name is ambiguous in the probe.
        static_assert(
            requires { &InjectedProbe<T>::Injected; }, "Injected(Resolver&) must be public, or is never run.");
    }
}

template <class T>
void Finish(void* object, Resolver& scope) {
    Inject<T>(object, scope);
    if constexpr (std::is_base_of_v<Object, T>) {
        static_cast<Object*>(static_cast<T*>(object))->Created();
    }
}

template <class T>
Object* AsObject(void* object) {
    if constexpr (std::derived_from<T, Object>) {
        return static_cast<T*>(object);
    } else if constexpr (std::is_polymorphic_v<T>) {
        return dynamic_cast<Object*>(static_cast<T*>(object));
    } else {
        return nullptr;
    }
}

template <class T>
inline constexpr Class InjectedClass{TypeIdOf<T>, [](Resolver& scope, void*) { return Construct<T>(Argument(scope)); },
                                     Finish<T>, AsObject<T>};

template <class T, class TFunction>
inline constexpr Class FactoryClass{
    TypeIdOf<T>, [](Resolver& scope, void* state) -> Ref<void> { return Ref<T>(Call<TFunction>(state, scope)); },
    nullptr, AsObject<T>};

template <class T>
inline constexpr Class GivenClass{TypeIdOf<T>, nullptr, nullptr, nullptr};

// Scene components are made by their scene, and get their scope when that is built.
template <class T>
inline constexpr Class ComponentClass{TypeIdOf<T>, nullptr, Inject<T>, nullptr};

template <class I, class TDecorator>
inline constexpr Class DecoratorClass{TypeIdOf<TDecorator>,
                                      [](Resolver& scope, void* state) {
                                          Arguments<Ref<I>> arguments(
                                              scope, std::static_pointer_cast<I>(scope.ResolveDecorated(state)));
                                          auto object = Construct<TDecorator>(arguments);
                                          arguments.CheckTaken(TypeIdOf<TDecorator>);
                                          return object;
                                      },
                                      Finish<TDecorator>, AsObject<TDecorator>};

template <class I, class T>
void* CastTo(void* object) {
    return static_cast<I*>(static_cast<T*>(object));
}

}  // namespace Detail

// Adds details to a registration. Every class is also registered as itself.
template <class T>
class Registering {
public:
    Registering(ContainerBuilder& builder, std::uint32_t registration)
        : _builder(builder), _registration(registration) {}

    // Also registers the same instance under these types.
    template <class... I>
    Registering& As();
    Registering& Keyed(const ServiceKey& key);

private:
    ContainerBuilder& _builder;
    std::uint32_t _registration;
};

// Collects what a scope offers. The last registration of a type wins, a list sees all.
class ContainerBuilder {
public:
    ContainerBuilder() : ContainerBuilder(nullptr) {}
    explicit ContainerBuilder(Ref<Resolver> parent);
    ~ContainerBuilder();

    template <class T>
    Registering<T> Register(Lifetime lifetime) {
        return {*this, Add(Detail::InjectedClass<T>, lifetime)};
    }

    // The function gets the Resolver and makes objects with its Create(), or with Make(). One that only hands on what
    // lives elsewhere is Transient: the scope disposes what the others return.
    template <class T, std::invocable<Resolver&> TFunction>
    Registering<T> RegisterFactory(TFunction function, Lifetime lifetime = Lifetime::Singleton) {
        return {*this, Add(Detail::FactoryClass<T, TFunction>, lifetime, Detail::StateOf(std::move(function)))};
    }

    // Constructors ask for the instance as a Ref, for a function as the Ref of a std::function, and for something that
    // nobody may change, such as an asset, as a Ref<const T>.
    template <class T>
    auto RegisterInstance(Ref<T> instance) {
        using Value = std::remove_const_t<T>;
        return Registering<Value>(
            *this, AddInstance(Detail::GivenClass<Value>, std::const_pointer_cast<Value>(std::move(instance))));
    }
    template <class T>
    Registering<T> RegisterInstance(const Handle<T>& component) {
        return {*this, AddInstance(Detail::ComponentClass<T>, Self(component.Get()))};
    }
    template <class T>
    auto RegisterInstance(T value) {
        static_assert(!std::is_pointer_v<T>, "Register a Ref, a Handle or a value (a text as std::string).");
        if constexpr (requires { std::function(value); }) {
            return RegisterInstance(std::make_shared<decltype(std::function(value))>(std::move(value)));
        } else {
            return RegisterInstance(std::make_shared<T>(std::move(value)));
        }
    }

    // Wraps the service that I stands for so far, in this scope or an ancestor, and takes over its lifetime. The
    // decorator's constructor takes a Ref<I>.
    template <class I, class TDecorator>
    void Decorate() {
        Decorate(TypeIdOf<I>, Detail::DecoratorClass<I, TDecorator>, Detail::CastTo<I, TDecorator>);
    }

    // Run in order when the scope is built; one that fails fails the build.
    void OnBuilt(Detail::Callback<Resolver> callback) { _onBuilt.push_back(std::move(callback)); }
    // Run in order when the scope is disposed, while everything still works.
    void OnDispose(Detail::Callback<Resolver> callback);
    // Gets the failures of IInitializable and IStartable, never cancellations. Without it they go to ReportUnhandled.
    void OnError(Detail::Callback<const std::exception_ptr> handler) { _onError = std::move(handler); }

    // An object with Install(ContainerBuilder&), or a function.
    template <class TInstaller>
    void Install(TInstaller&& installer) {
        if constexpr (requires { installer.Install(*this); }) {
            installer.Install(*this);
        } else {
            installer(*this);
        }
    }
    template <class TInstaller>
    void Install() {
        TInstaller().Install(*this);
    }

    // May be called once.
    Ref<Resolver> Build();

    // The templates of this class call Add(), AddInstance(), AddService() and SetKey(), which know types only by their
    // ids.
    std::uint32_t Add(const Detail::Class& type, Lifetime lifetime, Ref<void> state = nullptr);
    std::uint32_t AddInstance(const Detail::Class& type, Ref<void> instance);
    void AddService(std::uint32_t registration, TypeId type, Detail::Cast cast, bool wrapsInherited = false);
    void SetKey(std::uint32_t registration, const ServiceKey& key);

private:
    void Decorate(TypeId type, const Detail::Class& decorator, Detail::Cast cast);
    void Start(Resolver& scope);

    Ref<Resolver> _scope;
    std::vector<Detail::Callback<Resolver>> _onBuilt;
    Detail::Callback<const std::exception_ptr> _onError;
};

template <class T>
Ref<T> Lazy<T>::Get() const {
    auto value = _value.lock();
    if (!value && _scope) {
        auto isKept = _scope->Keeps(TypeIdOf<T>);
        value = _scope->template Resolve<T>();
        _value = value;
        _owned = isKept ? nullptr : value;
    }
    return value;
}

template <class T, class... TGiven>
Ref<T> Resolver::Create(TGiven&&... given) {
    if constexpr (sizeof...(TGiven) == 0) {
        return std::static_pointer_cast<T>(Create(Detail::InjectedClass<T>, nullptr));
    } else {
        using Arguments = Detail::Arguments<std::decay_t<TGiven>...>;
        static constexpr Detail::Class type{TypeIdOf<T>,
                                            [](Resolver&, void* state) {
                                                const auto& arguments = *static_cast<Arguments*>(state);
                                                auto object = Detail::Construct<T>(arguments);
                                                arguments.CheckTaken(TypeIdOf<T>);
                                                return object;
                                            },
                                            Detail::Finish<T>, Detail::AsObject<T>};
        Arguments arguments(*this, std::forward<TGiven>(given)...);
        return std::static_pointer_cast<T>(Create(type, &arguments));
    }
}

template <class TInstaller>
Ref<Resolver> Resolver::CreateScope(TInstaller&& installer) {
    ContainerBuilder builder(Self(this));
    builder.Install(installer);
    return builder.Build();
}

template <class T>
template <class... I>
Registering<T>& Registering<T>::As() {
    static_assert((std::convertible_to<T*, I*> && ...), "The class does not derive from that interface.");
    (_builder.AddService(_registration, TypeIdOf<I>, Detail::CastTo<I, T>), ...);
    return *this;
}

template <class T>
Registering<T>& Registering<T>::Keyed(const ServiceKey& key) {
    _builder.SetKey(_registration, key);
    return *this;
}

}  // namespace Base
