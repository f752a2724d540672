/*
 * Finds registered services by type and key, makes their objects on demand, keeps them per scope
 * and disposes them with it. A look-up climbs from the asking scope through its parents until
 * Find() has a match; InstanceOf() then picks the scope that keeps the object, and Make()
 * constructs it if there is none yet. The builder fills the lists of a new scope, and Build() has
 * to index them before anything is started, because look-ups go through the index. Objects under
 * construction form a thread-local chain of steps. Disposal lets look-ups work until the last
 * created object is gone, and only then empties the lists.
 */
#include "Base/Injection.h"

#include <bit>

#include "Base/ThreadChecks.h"

namespace Base {

namespace {

// An object that is being made on this stack. Errors show the chain of these steps, and circles are found by it.
struct Step {
    Step(TypeId type, const void* registration, const Resolver* scope);
    ~Step();

    TypeId Type;
    // Null for Resolver::Create(), which has no registration. Such a step appears in error chains
    // but never counts as a circle.
    const void* Registration;
    // One scoped registration may be under construction for two scopes at once, which is no
    // circle, so the scope is compared too.
    const Resolver* Scope;
    Step* Outer;
    // False when the constructor has returned: what Created() starts may ask for the object itself.
    bool IsConstructing = true;
};

constinit thread_local Step* innermost = nullptr;

Step::Step(TypeId type, const void* registration, const Resolver* scope)
    : Type(type), Registration(registration), Scope(scope), Outer(std::exchange(innermost, this)) {}

// Steps are locals and end in reverse order, also when an exception unwinds the stack, so the
// outer step is the innermost again.
Step::~Step() {
    innermost = Outer;
}

// Builds the chain from the inside out: with A making B and last being C, it grows from "C" to "B
// -> C" to "A -> B -> C".
[[noreturn]] void ThrowResolveError(const std::string& message, TypeId last) {
    std::string chain = last->Name();
    for (auto* step = innermost; step; step = step->Outer) {
        chain = step->Type->Name() + " -> " + chain;
    }
    throw ResolveError(message + " (" + chain + ").");
}

// If A needs B and B needs A, the second request for A meets A's own step, and the error shows "A
// -> B -> A".
void ThrowIfCircular(TypeId type, const void* registration, const Resolver* scope) {
    for (auto* step = innermost; step; step = step->Outer) {
        if (step->IsConstructing && step->Registration == registration && step->Scope == scope) {
            ThrowResolveError(type->Name() + " depends on itself", type);
        }
    }
}

void Report(const Detail::Callback<const std::exception_ptr>& handler, const std::exception_ptr& error) noexcept {
    if (IsCancellation(error)) {
        return;
    }
    try {
        if (handler) {
            handler(error);
        } else {
            ReportUnhandled(error);
        }
    } catch (...) {
        // An exception from the handler must not leave this noexcept function, or the program
        // would terminate.
        ReportUnhandled(std::current_exception());
    }
}

// Disposes an object that nobody holds yet. Its errors are only reported.
void DisposeQuietly(Object* object) noexcept {
    try {
        // AsObject() gives null for a class that isn't an Object.
        if (object) {
            object->Dispose();
        }
    } catch (...) {
        Report({}, std::current_exception());
    }
}

Ref<void> Construct(const Detail::Class& type, Resolver& scope, void* state) {
    auto object = type.Create(scope, state);
    // A factory may return an empty Ref. It is refused here, so an empty result of TryResolve()
    // means that nothing is registered.
    if (!object) {
        ThrowResolveError("The factory returned nothing", type.Type);
    }
    return object;
}

void Finish(const Detail::Class& type, const Ref<void>& object, Resolver& scope) {
    // Null for factories: what a function made gets neither Injected() nor Created().
    if (type.Finish) {
        try {
            type.Finish(object.get(), scope);
        } catch (...) {
            // The caller never receives the object after a failure, so it is disposed here before
            // the original error goes on.
            DisposeQuietly(type.AsObject(object.get()));
            throw;
        }
    }
}

// Takes both parameters by value, so that they live in the coroutine's frame: Start() doesn't wait
// for the result.
Task<> ReportFailure(Task<> start, Detail::Callback<const std::exception_ptr> handler) {
    auto outcome = co_await Settled(std::move(start));
    if (outcome.IsFailed()) {
        Report(handler, outcome.Error());
    }
}

}  // namespace

void Detail::ThrowNotTaken(TypeId type, TypeId given) {
    throw ResolveError("The constructor of " + type->Name() + " has no parameter for the given " + given->Name() + ".");
}

// What a decorator wraps: a service of the same scope, or what the scope above has for the type.
struct Resolver::Decorated {
    // A plain pointer, because this state belongs to a registration of that very scope; a Ref
    // would keep the scope alive in a circle.
    Resolver* Owner;
    // A copy, because the decorator overwrites the original entry in the list. For an inherited
    // service only the type is used.
    Detail::Service Service;
    bool IsInherited;
};

void Resolver::ThrowIfDisposed() const {
    // Tests _disposed, not _disposing: OnDispose callbacks and services that are being disposed
    // may still resolve.
    if (_disposed) [[unlikely]] {
        throw DisposedError("The scope is disposed.");
    }
}

void Resolver::BuildIndex() {
    // A power of two, so that a mask can replace the modulo, and at most half full, so that
    // probing always ends at an empty slot: 3 services get 8 slots, 5 get 16.
    _index.assign(_services.empty() ? 0 : std::bit_ceil(_services.size() * 2), 0);
    for (std::uint32_t i = 0; i < _services.size(); i++) {
        auto& newest = Newest(_services[i].Type);
        // Links services of one type from new to old. With a type at positions 0 and 2, its slot
        // holds 1 and then 3, and the service at position 2 gets Older = 1.
        _services[i].Older = std::exchange(newest, i + 1);
    }
}

// Returns the slot of the type, or the empty slot where it belongs, which BuildIndex() fills
// through the reference. The index must not be empty, or the mask would be no bound.
std::uint32_t& Resolver::Newest(TypeId type) {
    auto mask = _index.size() - 1;
    auto hash = reinterpret_cast<std::uintptr_t>(type) / sizeof(Detail::TypeEntry);
    for (auto at = (hash ^ (hash >> 9)) & mask;; at = (at + 1) & mask) {
        auto& newest = _index[at];
        if (newest == 0 || _services[newest - 1].Type == type) {
            return newest;
        }
    }
}

const Detail::Service* Resolver::Find(TypeId type, const ServiceKey* key) {
    ThrowIfDisposed();
    if (_index.empty()) {
        return nullptr;
    }
    // Goes from the newest to the oldest, so the last registration that matches wins.
    for (auto at = Newest(type); at != 0; at = _services[at - 1].Older) {
        const auto& service = _services[at - 1];
        const auto& name = _registrations[service.Registration].Name;
        // A look-up without a key passes over keyed registrations, and one with a key needs an
        // equal key.
        if (key ? name && *name == *key : !name) {
            return &service;
        }
    }
    return nullptr;
}

Ref<void> Resolver::TryResolve(TypeId type, const ServiceKey* key) {
    ThrowOnOtherThreads();
    // A scope is its own Resolver without being registered; a keyed request still goes through the
    // look-up.
    if (type == TypeIdOf<Resolver> && !key) {
        ThrowIfDisposed();
        return Self(this);
    }
    for (auto* owner = this; owner; owner = owner->_parent.get()) {
        if (const auto* service = owner->Find(type, key)) {
            // Called on the asking scope, not on the owner, so that a scoped service is made and
            // kept where it was asked for.
            return InstanceOf(*owner, *service);
        }
    }
    return nullptr;
}

Ref<void> Resolver::Resolve(TypeId type, const ServiceKey* key) {
    auto object = TryResolve(type, key);
    if (!object) [[unlikely]] {
        ThrowResolveError(type->Name() + (key ? " with the key '" + key->Name() + "'" : "") + " is not registered",
                          type);
    }
    return object;
}

// Climbs like TryResolve(), so that Lazy learns the lifetime of the same registration that it
// resolves next.
bool Resolver::Keeps(TypeId type) {
    for (auto* owner = this; owner; owner = owner->_parent.get()) {
        if (const auto* service = owner->Find(type, nullptr)) {
            return owner->_registrations[service->Registration].Life != Lifetime::Transient;
        }
    }
    return false;
}

std::vector<Ref<void>> Resolver::ResolveAll(TypeId type, bool withAncestors) {
    ThrowOnOtherThreads();
    // Newest first. The services are copied, because making one may dispose a scope.
    std::vector<std::pair<Resolver*, Detail::Service>> found;
    // Declared outside the loop, because the wrapped service lies in a scope further up than its
    // decorator.
    bool isNextWrapped = false;
    for (auto* owner = this; owner; owner = withAncestors ? owner->_parent.get() : nullptr) {
        owner->ThrowIfDisposed();
        for (auto at = owner->_index.empty() ? 0 : owner->Newest(type); at != 0; at = owner->_services[at - 1].Older) {
            const auto& service = owner->_services[at - 1];
            const auto& registration = owner->_registrations[service.Registration];
            // Reads whether the previous entry wraps this one and notes whether this one wraps the
            // next. If this scope has a wrapping D and then S2, and its parent S0 and then S1, the
            // walk takes S2 and D, skips S1 and takes S0; the result is S0, D, S2.
            if (!registration.Name && !std::exchange(isNextWrapped, service.WrapsInherited)) {
                found.emplace_back(owner, service);
            }
        }
    }
    std::vector<Ref<void>> objects;
    objects.reserve(found.size());
    for (auto each = found.rbegin(); each != found.rend(); ++each) {
        objects.push_back(InstanceOf(*each->first, each->second));
    }
    return objects;
}

Ref<void>& Resolver::InstanceIn(Resolver& owner, Detail::Registration& registration) {
    // The address of a registration serves as the key; it stays the same because the list no
    // longer grows once the scope is built. The first request creates an empty entry.
    return this == &owner ? registration.Instance : _inherited[&registration];
}

Ref<void> Resolver::InstanceOf(Resolver& owner, const Detail::Service& service) {
    owner.ThrowIfDisposed();
    // Copied before Make(), which may dispose the owner and clear the list that the service lies
    // in.
    auto cast = service.To;
    auto& registration = owner._registrations[service.Registration];
    // A singleton is made by the scope that registered it and takes its dependencies from there.
    // If a child asks for a parent's scoped service, the child makes it and keeps it in
    // _inherited.
    auto& keeper = registration.Life == Lifetime::Singleton ? owner : *this;
    Ref<void> object;
    if (registration.Life != Lifetime::Transient) {
        object = keeper.InstanceIn(owner, registration);
    }
    if (!object) {
        object = keeper.Make(owner, registration);
    }
    if (cast) {
        auto* target = cast(object.get());
        // Shares ownership of the whole object but points to the requested base, whose address may
        // differ from the object's.
        return Ref<void>(std::move(object), target);
    }
    return object;
}

// Once the constructor runs, anything may happen here, even the disposal of the scope. The registration may be gone
// then.
Ref<void> Resolver::Make(Resolver& owner, Detail::Registration& registration) {
    const auto& type = *registration.Type;
    // Has to run before the step is added, or the step would find itself.
    ThrowIfCircular(type.Type, &registration, this);
    Step step(type.Type, &registration, this);
    auto isKept = registration.Life != Lifetime::Transient;
    // Holds the factory or decorator state during the call, even if the registration goes away
    // meanwhile.
    auto state = registration.State;
    auto object = Construct(type, *this, state.get());
    step.IsConstructing = false;
    if (!isKept) {
        Finish(type, object, *this);
        return object;
    }

    // Stored before Finish(), so that Created() and what it starts find this object instead of
    // making a second one. After a disposal the registration is gone and must not be touched.
    if (!_disposed && !owner._disposed) {
        InstanceIn(owner, registration) = object;
    }
    try {
        Finish(type, object, *this);
    } catch (...) {
        if (!_disposed && !owner._disposed) {
            // Finish() has disposed the object, so it is forgotten and the next request makes a
            // new one.
            InstanceIn(owner, registration) = nullptr;
        }
        throw;
    }
    if (auto* disposable = type.AsObject(object.get())) {
        // The disposal is already over and would miss this object. While it is still running, the
        // object joins _created and Release() gets to it.
        if (_disposed) {
            DisposeQuietly(disposable);
        } else {
            // Added after Finish(), behind the dependencies that were made meanwhile; disposing
            // from the back therefore ends this object before them.
            _created.emplace_back(object, disposable);
        }
    }
    return object;
}

Ref<void> Resolver::Create(const Detail::Class& type, void* state) {
    ThrowOnOtherThreads();
    ThrowIfDisposed();
    Step step(type.Type, nullptr, this);
    auto object = Construct(type, *this, state);
    step.IsConstructing = false;
    Finish(type, object, *this);
    return object;
}

Ref<void> Resolver::ResolveDecorated(void* decorated) {
    const auto& inner = *static_cast<Decorated*>(decorated);
    if (!inner.IsInherited) {
        // The copied service still leads to the wrapped registration, although a look-up by type
        // now finds the decorator.
        return InstanceOf(*inner.Owner, inner.Service);
    }
    // Needs no end condition: Decorate() found the service in an ancestor, and Find() throws if
    // that scope has been disposed since.
    for (auto* owner = inner.Owner->_parent.get();; owner = owner->_parent.get()) {
        if (const auto* service = owner->Find(inner.Service.Type, nullptr)) {
            return InstanceOf(*owner, *service);
        }
    }
}

void Resolver::Dispose() {
    // A second call, or one from within a callback or a service's Dispose(), returns at once.
    if (std::exchange(_disposing, true)) {
        return;
    }
    // Keeps the scope alive if a callback or a service drops the last Ref to it.
    auto self = Self(this);
    std::vector<std::exception_ptr> errors;
    auto callbacks = std::move(_onDispose);
    for (const auto& callback : callbacks) {
        try {
            callback(*this);
        } catch (...) {
            errors.push_back(std::current_exception());
        }
    }
    Release(errors);
    ThrowAll(std::move(errors));
}

void Resolver::Release(std::vector<std::exception_ptr>& errors) {
    // Build() comes here without Dispose() when starting fails, so the flag is set here as well.
    _disposing = true;
    if (_lifetime) {
        try {
            // Cancelled first, so that running startables are told to stop while the services they
            // use still exist.
            _lifetime->Cancel();
        } catch (...) {
            errors.push_back(std::current_exception());
        }
    }
    // A service that is being disposed may still ask for another one, which is then disposed, too.
    while (!_created.empty()) {
        auto newest = std::move(_created.back());
        // Taken off the list before Dispose() runs, because that may append new objects.
        _created.pop_back();
        try {
            newest->Dispose();
        } catch (...) {
            errors.push_back(std::current_exception());
        }
    }
    _disposed = true;
    // Services hold their scope, so the scope has to release them. They are moved out first, because their destructors
    // may use this scope.
    auto inherited = std::move(_inherited);
    auto registrations = std::move(_registrations);
    auto callbacks = std::move(_onDispose);
    _services.clear();
    _index.clear();
}

ContainerBuilder::ContainerBuilder(Ref<Resolver> parent) {
    if (parent) {
        parent->ThrowIfDisposed();
    }
    // The constructor is private and open to this friend, but not to std::make_shared.
    _scope = Ref<Resolver>(new Resolver(std::move(parent)));
}

ContainerBuilder::~ContainerBuilder() = default;

std::uint32_t ContainerBuilder::Add(const Detail::Class& type, Lifetime lifetime, Ref<void> state) {
    auto& registrations = _scope->_registrations;
    auto index = static_cast<std::uint32_t>(registrations.size());
    registrations.push_back({.Type = &type, .Life = lifetime, .State = std::move(state)});
    // No cast is needed under the class's own type, since the object pointer already has that
    // type.
    AddService(index, type.Type, nullptr);
    return index;
}

std::uint32_t ContainerBuilder::AddInstance(const Detail::Class& type, Ref<void> instance) {
    if (!instance) {
        throw ArgumentError("instance", "There is no " + type.Type->Name() + " to register.");
    }
    auto index = Add(type, Lifetime::Singleton);
    // With the instance in place, Make() never runs for it, so it doesn't enter _created and isn't
    // disposed with the scope.
    _scope->_registrations[index].Instance = std::move(instance);
    return index;
}

void ContainerBuilder::AddService(std::uint32_t registration, TypeId type, Detail::Cast cast, bool wrapsInherited) {
    _scope->_services.push_back({type, cast, registration, wrapsInherited});
}

void ContainerBuilder::SetKey(std::uint32_t registration, const ServiceKey& key) {
    // The key belongs to the registration, so it holds for all types given to As(), before or
    // after this call.
    _scope->_registrations[registration].Name = std::make_unique<ServiceKey>(key);
}

void ContainerBuilder::Decorate(TypeId type, const Detail::Class& decorator, Detail::Cast cast) {
    auto& services = _scope->_services;
    for (auto i = services.size(); i-- > 0;) {
        // A copy, because Add() appends to the same list and may move its elements.
        auto inner = services[i];
        const auto& wrapped = _scope->_registrations[inner.Registration];
        if (inner.Type == type && !wrapped.Name) {
            auto state = std::make_shared<Resolver::Decorated>(_scope.get(), inner, false);
            auto registration = Add(decorator, wrapped.Life, std::move(state));
            // The decorator takes the service's place, so that lists keep their order.
            services[i] = {type, cast, registration};
            return;
        }
    }
    for (auto* owner = _scope->_parent.get(); owner; owner = owner->_parent.get()) {
        if (const auto* inner = owner->Find(type, nullptr)) {
            auto state = std::make_shared<Resolver::Decorated>(_scope.get(), *inner, true);
            // The decorator is registered in this scope, so even for an ancestor's singleton there
            // is one decorator per decorating scope, and the ancestor goes on handing out the bare
            // service.
            auto registration = Add(decorator, owner->_registrations[inner->Registration].Life, std::move(state));
            AddService(registration, type, cast, true);
            return;
        }
    }
    throw ResolveError("There is no " + type->Name() + " for " + decorator.Type->Name() + " to decorate.");
}

void ContainerBuilder::OnDispose(Detail::Callback<Resolver> callback) {
    _scope->_onDispose.push_back(std::move(callback));
}

Ref<Resolver> ContainerBuilder::Build() {
    // Leaves the builder without a scope, by which a second call is recognized.
    auto scope = std::exchange(_scope, nullptr);
    if (!scope) {
        throw InvalidOperationError("A container is built once.");
    }
    scope->BuildIndex();
    try {
        Start(*scope);
    } catch (...) {
        std::vector<std::exception_ptr> errors;
        // Disposes what was already made, but drops the OnDispose callbacks without running them.
        scope->Release(errors);
        for (const auto& error : errors) {
            // Only reported, because the error that stopped the start is the one to be thrown.
            Report({}, error);
        }
        throw;
    }
    return scope;
}

// What is started here may dispose the scope at once, as a popup does that has nothing to show. The rest isn't started
// then.
void ContainerBuilder::Start(Resolver& scope) {
    // Counts by index and asks for the size each time, because a component may dispose the scope
    // and so empty the list.
    for (std::size_t i = 0; i < scope._registrations.size(); i++) {
        const auto& registration = scope._registrations[i];
        // Holds just for scene components: they come ready made but still want Injected().
        if (!registration.Type->Create && registration.Type->Finish) {
            // Keeps the component alive during the call, even if its registration goes away.
            auto component = registration.Instance;
            registration.Type->Finish(component.get(), scope);
        }
    }
    for (const auto& callback : _onBuilt) {
        if (!scope._disposing) {
            callback(scope);
        }
    }
    if (scope._disposing) {
        return;
    }
    // Takes only this scope's own services, as those of the ancestors ran when their scopes were
    // built. Failing to make one fails the build, while a failing Initialize() is reported and the
    // next one runs.
    for (const auto& initializable : scope.ResolveOwn<IInitializable>()) {
        if (scope._disposing) {
            return;
        }
        try {
            initializable->Initialize();
        } catch (...) {
            Report(_onError, std::current_exception());
        }
    }
    if (scope._disposing) {
        return;
    }
    auto startables = scope.ResolveOwn<IStartable>();
    if (!startables.empty()) {
        // Created only if something is started; otherwise Release() has nothing to cancel.
        scope._lifetime.emplace();
    }
    for (const auto& startable : startables) {
        if (scope._disposing) {
            return;
        }
        try {
            (void)ReportFailure(startable->StartAsync(scope._lifetime->Token()), _onError);
        } catch (...) {
            // Catches what StartAsync() throws before it returns a task; later failures arrive
            // through ReportFailure().
            Report(_onError, std::current_exception());
        }
    }
}

}  // namespace Base
