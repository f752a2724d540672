/*
 * Tests the injection container through its public calls: what constructors receive, who shares an
 * instance, and what happens when building, resolving or disposing fails. The tests make scopes
 * with InjectionTest::Build, which remembers them. After each test the fixture disposes them and
 * compares the number of live objects with the one before, so a leaked reference fails even a test
 * that looks at something else. Test classes log their life in the global steps, and the tests
 * compare that log with the expected order.
 */
#include "Base/Injection.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace Base {

using namespace testing;

namespace {

// Shared by the whole program, so the fixture empties it before each test. Tests also clear it
// halfway to look at one phase alone.
std::vector<std::string> steps;

// Tells when it is disposed.
class Traced : public Object {
public:
    explicit Traced(std::string name) : _name(std::move(name)) {}
    void Dispose() override { steps.push_back("dispose " + _name); }

private:
    std::string _name;
};

class IWallet {
public:
    virtual ~IWallet() = default;
    virtual std::string Name() const { return "wallet"; }
};
class IStore {
public:
    virtual ~IStore() = default;
};
// Declared and never defined. It serves as a type that nobody registers and, through TypeIdOf, as
// a key.
class Unknown;

class Store : public Traced, public IStore {
public:
    Store() : Traced("store") {}
};

class Wallet : public Traced, public IWallet {
public:
    // The default argument doesn't keep the container from passing the scope. The lifetime test
    // compares Scope with the scope that made the wallet.
    explicit Wallet(Ref<IStore> store, Ref<Resolver> scope = nullptr)
        : Traced("wallet"), Store(std::move(store)), Scope(std::move(scope)) {}
    Ref<IStore> Store;
    Ref<Resolver> Scope;
};

class NamedWallet : public Object, public IWallet {
public:
    explicit NamedWallet(std::string name) : _name(std::move(name)) {}
    std::string Name() const override { return _name; }

private:
    std::string _name;
};

class Doubled : public Object, public IWallet {
public:
    // Takes an IWallet and is one, so it can be wrapped again: two of them around "b" are named "2
    // x 2 x b".
    explicit Doubled(Ref<IWallet> inner) : _inner(std::move(inner)) {}
    std::string Name() const override { return "2 x " + _inner->Name(); }

private:
    Ref<IWallet> _inner;
};

class InjectionTest : public Test {
protected:
    InjectionTest() { steps.clear(); }
    ~InjectionTest() override {
        // Goes from newest to oldest, because a child scope is built after its parent and has to
        // end before it. Scopes that a test has already disposed are met again here, so a second
        // Dispose has to do nothing.
        for (auto scope = _scopes.rbegin(); scope != _scopes.rend(); ++scope) {
            (*scope)->Dispose();
        }
        // The list's own references have to go before the count, or the scopes themselves would be
        // counted as alive.
        _scopes.clear();
        // Services hold their scope and the scope holds them: only a disposal that lets go of all frees them.
        EXPECT_EQ(Object::LiveCount(), _liveBefore);
    }

    template <class TInstaller>
    Ref<Resolver> Build(TInstaller installer, Ref<Resolver> parent = nullptr) {
        ContainerBuilder builder(std::move(parent));
        builder.Install(installer);
        // Returns a copy of the reference, as the element may move when the vector grows. If Build
        // throws, nothing is added to the list.
        return _scopes.emplace_back(builder.Build());
    }

private:
    // Taken when the fixture is constructed, before the test makes anything, so objects that
    // already existed don't count as leaks.
    std::size_t _liveBefore = Object::LiveCount();
    std::vector<Ref<Resolver>> _scopes;
};

std::vector<std::string> NamesOf(const std::vector<Ref<IWallet>>& wallets) {
    std::vector<std::string> names;
    for (const auto& wallet : wallets) {
        names.push_back(wallet->Name());
    }
    return names;
}

void InstallNamed(ContainerBuilder& builder, const std::string& name) {
    builder.RegisterInstance(Make<NamedWallet>(name)).As<IWallet>();
}

// Gives the text of the expected error, or "no error", which then fails the caller's matcher
// readably. An error of another type passes through and fails the test.
template <class TError, class TFunction>
std::string MessageOf(TFunction function) {
    try {
        function();
    } catch (const TError& error) {
        return error.what();
    }
    return "no error";
}

TEST_F(InjectionTest, ConstructorsGetWhatTheyAskFor) {
    struct Asking : Object {
        // Each parameter asks in another form: a plain reference, the class behind the interface,
        // a list, a lazy one, optional ones and the scope itself. The checks run in the
        // constructor, so resolving Asking is what performs them.
        Asking(const Ref<IWallet>& wallet, Ref<Wallet> same, std::vector<Ref<IWallet>> all, Lazy<IStore> lazy,
               Optional<IStore> present, Optional<Unknown> missing, std::vector<Ref<Unknown>> none, Ref<Resolver> scope)
            : Wallets(all) {
            // As adds the interface and keeps the class itself resolvable, so both requests end at
            // the same singleton.
            EXPECT_EQ(wallet, same);
            EXPECT_EQ(all, std::vector{wallet});
            EXPECT_EQ(lazy.Get(), present);
            // What is not registered leaves an Optional empty and a list without items, where a
            // plain Ref would be an error.
            EXPECT_FALSE(missing);
            EXPECT_TRUE(none.empty());
            EXPECT_EQ(scope->Resolve<IWallet>(), wallet);
        }
        std::vector<Ref<IWallet>> Wallets;
    };
    auto scope = Build([](ContainerBuilder& builder) {
        builder.Register<Store>(Lifetime::Singleton).As<IStore>();
        builder.Register<Wallet>(Lifetime::Singleton).As<IWallet>();
        builder.Register<Asking>(Lifetime::Transient);
    });
    // Shows that the constructor with the checks above did run, and that the list had the one
    // wallet.
    EXPECT_EQ(scope->Resolve<Asking>()->Wallets.size(), 1);
}

TEST_F(InjectionTest, LifetimesDecideWhoSharesAnInstanceAndWhereItsDependenciesComeFrom) {
    // The wallet is registered in the parent and resolved through the child, so each lifetime
    // shows which of the two scopes owns the instance.
    for (auto lifetime : {Lifetime::Singleton, Lifetime::Scoped, Lifetime::Transient}) {
        auto parent = Build([&](ContainerBuilder& builder) {
            builder.Register<Store>(Lifetime::Singleton).As<IStore>();
            builder.Register<Wallet>(lifetime).As<IWallet>();
        });
        // The child has a store of its own. Which store the wallet holds then tells which scope
        // its dependencies came from.
        auto child =
            Build([](ContainerBuilder& builder) { builder.Register<Store>(Lifetime::Singleton).As<IStore>(); }, parent);

        auto first = child->Resolve<Wallet>();
        auto isSingleton = lifetime == Lifetime::Singleton;
        // A singleton is made by the scope that registered it and can't see the child's store.
        // Scoped and transient ones are made by the scope that was asked.
        EXPECT_EQ(first->Scope, isSingleton ? parent : child);
        EXPECT_EQ(first->Store, (isSingleton ? parent : child)->Resolve<IStore>());
        // Only a singleton is the same object in both scopes. A scoped wallet exists once in the
        // parent and once in the child.
        EXPECT_EQ(first == parent->Resolve<Wallet>(), isSingleton);
        // Asks the same scope twice, by class and by interface: a transient one is new each time,
        // the others are shared.
        EXPECT_EQ(first == child->Resolve<IWallet>(), lifetime != Lifetime::Transient);
    }
}

TEST_F(InjectionTest, TheLastRegistrationWinsAndAListSeesAllWithoutAKey) {
    auto parent = Build([](ContainerBuilder& builder) {
        InstallNamed(builder, "first");
        InstallNamed(builder, "second");
        builder.RegisterInstance(Make<NamedWallet>("by text")).As<IWallet>().Keyed("main");
        // Keyed and As may come in either order, as this line and the one before show.
        builder.RegisterInstance(Make<NamedWallet>("by type")).Keyed(TypeIdOf<Unknown>).As<IWallet>();
    });
    auto child = Build([](ContainerBuilder& builder) { InstallNamed(builder, "third"); }, parent);

    // The two keyed wallets were registered later, yet they don't win, because a request without a
    // key passes them over.
    EXPECT_EQ(parent->Resolve<IWallet>()->Name(), "second");
    EXPECT_EQ(child->Resolve<IWallet>()->Name(), "third");
    // The list starts with the parent's registrations and goes on with the child's, each in the
    // order of registration.
    EXPECT_THAT(NamesOf(child->ResolveAll<IWallet>()), ElementsAre("first", "second", "third"));
    // ResolveOwn leaves the ancestors out.
    EXPECT_THAT(NamesOf(child->ResolveOwn<IWallet>()), ElementsAre("third"));
    EXPECT_EQ(child->Resolve<IWallet>(std::string("main"))->Name(), "by text");
    EXPECT_EQ(child->Resolve<IWallet>(TypeIdOf<Unknown>)->Name(), "by type");
    // An unknown key gives an empty result here, where Resolve would throw.
    EXPECT_FALSE(child->TryResolve<IWallet>("other"));
}

TEST_F(InjectionTest, ADecoratorTakesThePlaceOfWhatItWraps) {
    auto parent = Build([](ContainerBuilder& builder) {
        InstallNamed(builder, "a");
        InstallNamed(builder, "b");
        // Decorate wraps the registration that is last at this moment. Both calls hit "b", while
        // "a" before it and "c" after it stay bare.
        builder.Decorate<IWallet, Doubled>();
        builder.Decorate<IWallet, Doubled>();
        InstallNamed(builder, "c");
    });
    EXPECT_THAT(NamesOf(parent->ResolveAll<IWallet>()), ElementsAre("a", "2 x 2 x b", "c"));

    auto child = Build(
        [](ContainerBuilder& builder) {
            // The child has no wallet of its own yet, so this wraps the parent's last one, "c", as
            // the child sees it. The parent's own list stays as it was, which the second check
            // below confirms.
            builder.Decorate<IWallet, Doubled>();
            InstallNamed(builder, "d");
        },
        parent);
    EXPECT_THAT(NamesOf(child->ResolveAll<IWallet>()), ElementsAre("a", "2 x 2 x b", "2 x c", "d"));
    EXPECT_THAT(NamesOf(parent->ResolveAll<IWallet>()), ElementsAre("a", "2 x 2 x b", "c"));

    ContainerBuilder empty;
    // With nothing to wrap, the call itself throws and doesn't wait for the build. The inner
    // parentheses keep the comma between the template arguments from splitting the macro's
    // argument.
    EXPECT_THROW((empty.Decorate<IWallet, Doubled>()), ResolveError);
}

// As components are: owned by the scene, seen through a handle.
class Component : public Object, public IWallet {
public:
    const Ref<LifeMark>& Life() const { return _life; }
    // The scope comes as a plain reference. Self makes a Ref of it that can be kept.
    void Injected(Resolver& scope) { Scope = Self(&scope); }
    Ref<Resolver> Scope;

private:
    Ref<LifeMark> _life = std::make_shared<LifeMark>();
};

TEST_F(InjectionTest, InstancesAreGivenOutAsRefsAndNeverDisposed) {
    struct Settings {
        int Rounds = 0;
    };
    auto component = Make<Component>();
    auto own = Make<Component>();
    auto scope = Build([&](ContainerBuilder& builder) {
        builder.RegisterInstance(Handle<Component>(component.get())).As<IWallet>();
        builder.RegisterInstance(own).Keyed("own");
        builder.RegisterInstance(Settings{3});
        // A lambda is found again as the std::function of its signature, so the request below asks
        // for std::function<int(int)> and 1 gives 2.
        builder.RegisterInstance([](int value) { return value + 1; });
        // The const is part of the type, so it is resolved as const std::string.
        builder.RegisterInstance(std::make_shared<const std::string>("an asset"));
        // A Store logs its disposal. The empty steps after Dispose thus show that a given instance
        // is left alone.
        builder.RegisterInstance(Make<Store>());
        // A null reference is refused when it is registered, not when somebody resolves it.
        EXPECT_THROW(builder.RegisterInstance(Ref<Store>()), ArgumentError);
    });
    EXPECT_EQ(scope->Resolve<IWallet>(), component);
    EXPECT_EQ(component->Scope, scope) << "a scene component gets its scope when that is built";
    EXPECT_FALSE(own->Scope) << "other objects have theirs already";
    EXPECT_EQ(scope->Resolve<Settings>()->Rounds, 3);
    EXPECT_EQ((*scope->Resolve<std::function<int(int)>>())(1), 2);
    EXPECT_EQ(*scope->Resolve<const std::string>(), "an asset");
    scope->Dispose();
    EXPECT_THAT(steps, IsEmpty());
    // Nobody disposes a given instance, so the component would go on holding the scope. The test
    // lets go by hand.
    component->Scope = nullptr;
}

// As controllers are: nobody registers them.
class Popup : public Object {
public:
    // Mixes what the container knows, the store and perhaps the wallet, with a title that the
    // caller has to give.
    Popup(Ref<IStore> store, const std::string& title, Ref<IWallet> wallet)
        : Title(title), Wallet(std::move(wallet)), _store(std::move(store)) {}
    void Injected(Resolver& scope) {
        Scope = Self(&scope);
        steps.push_back("injected");
    }
    void Created() override { steps.push_back("created"); }
    void Dispose() override { steps.push_back("dispose popup"); }
    std::string Title;
    Ref<IWallet> Wallet;
    Ref<Resolver> Scope;

private:
    Ref<IStore> _store;
};

TEST_F(InjectionTest, CreatesWhatNobodyRegistered) {
    auto scope = Build([](ContainerBuilder& builder) {
        builder.Register<Store>(Lifetime::Singleton).As<IStore>();
        builder.Register<Wallet>(Lifetime::Singleton).As<IWallet>();
        // The factory passes only the title on, so Create takes the store and the wallet from the
        // resolver.
        builder.RegisterFactory<Popup>(
            [](Resolver& resolver) { return resolver.Create<Popup>(std::string("from a factory")); },
            Lifetime::Transient);
    });
    Ref<IWallet> given = Make<NamedWallet>("given");
    // Given arguments are matched by type, not by position: the wallet comes first here and is the
    // third parameter. It also wins over the registered IWallet, and the store is filled in by the
    // container.
    auto popup = scope->Create<Popup>(given, std::string("title"));
    EXPECT_EQ(popup->Wallet, given);
    EXPECT_EQ(popup->Title, "title");
    EXPECT_EQ(popup->Scope, scope);
    // The scope is handed over before Created runs, so Created may already use it.
    EXPECT_THAT(steps, ElementsAre("injected", "created"));
    // No wallet is given this time, so the registered singleton is made now. It is the one whose
    // disposal is expected at the end.
    EXPECT_EQ(scope->Resolve<Popup>()->Title, "from a factory");
    // An argument that fits no parameter is an error and isn't dropped silently.
    EXPECT_THAT(MessageOf<ResolveError>([&] { scope->Create<Popup>(std::string("title"), 5); }),
                HasSubstr("has no parameter for the given int"));
    steps.clear();
    scope->Dispose();
    EXPECT_THAT(steps, ElementsAre("dispose wallet", "dispose store")) << "popups belong to whoever asked";
}

class Entry : public Object, public IInitializable, public IStartable {
public:
    explicit Entry(std::string name) : _name(std::move(name)) {}
    void Initialize() override {
        steps.push_back("initialize " + _name);
        FailIf("bad");
    }
    // Runs at once up to the first wait, so "start" is logged while the scope is being built.
    Task<> StartAsync(CancellationToken token) override {
        steps.push_back("start " + _name);
        FailIf("bad");
        // The wait ends when the scope is disposed, which cancels the token.
        co_await UntilCancelled(token);
        steps.push_back("end " + _name);
        FailIf("late");
        // Ends "good" with a cancellation error. That one is expected at the end of a scope and
        // isn't reported to OnError.
        token.ThrowIfCancelled();
    }

private:
    void FailIf(const char* name) {
        if (_name == name) {
            throw InvalidOperationError(_name);
        }
    }
    std::string _name;
};

TEST_F(InjectionTest, BuildingRunsCallbacksThenEntryPoints) {
    auto scope = Build([](ContainerBuilder& builder) {
        for (const char* name : {"bad", "late", "good"}) {
            builder.RegisterInstance(Make<Entry>(name)).As<IInitializable, IStartable>();
        }
        builder.OnBuilt([](Resolver&) { steps.push_back("built 1"); });
        builder.OnBuilt([](Resolver&) { steps.push_back("built 2"); });
        builder.OnError([](const std::exception_ptr& error) { steps.push_back(Describe(error)); });
    });
    const char* bad = "InvalidOperationException : bad";
    // Both callbacks come first, then every Initialize, then every start. A failure is reported
    // and stops neither the others nor the entry itself: "bad" is still started after its
    // Initialize threw.
    EXPECT_THAT(steps, ElementsAre("built 1", "built 2", "initialize bad", bad, "initialize late", "initialize good",
                                   "start bad", bad, "start late", "start good"));
    steps.clear();
    Build([](ContainerBuilder&) {}, scope);
    EXPECT_THAT(steps, IsEmpty()) << "entry points run for their own scope only";
    scope->Dispose();
    // "late" fails only after the cancellation and is still reported. The order in which waiting
    // tasks end is left open.
    EXPECT_THAT(steps, UnorderedElementsAre("end late", "InvalidOperationException : late", "end good"));
}

TEST_F(InjectionTest, AFailedBuildDisposesWhatExists) {
    // A scoped store is made in the scope that asks. The wallet below gets one that belongs to the
    // failing child and ends with it.
    auto parent = Build([](ContainerBuilder& builder) { builder.Register<Store>(Lifetime::Scoped).As<IStore>(); });
    auto install = [](ContainerBuilder& builder) {
        builder.Register<Wallet>(Lifetime::Singleton);
        // Stays silent in the expected steps: a scope whose build failed doesn't run its OnDispose
        // callbacks.
        builder.OnDispose([](Resolver&) { steps.push_back("on dispose"); });
        builder.OnBuilt([](Resolver& scope) { scope.Resolve<Wallet>(); });
        // Comes after the wallet exists, so there is something to clean up, and keeps the next
        // callback from running.
        builder.OnBuilt([](Resolver&) { throw TimeoutError("too late"); });
        builder.OnBuilt([](Resolver&) { steps.push_back("never"); });
    };
    // The caller gets the error of the callback itself, not one wrapped around it.
    EXPECT_THROW(parent->CreateScope(install), TimeoutError);
    EXPECT_THAT(steps, ElementsAre("dispose wallet", "dispose store"));
}

TEST_F(InjectionTest, DisposesNewestFirstWhileErrorsStopNothing) {
    struct Failing : Object {
        // Needs the wallet, which needs the store. Resolving this one makes store, wallet and
        // Failing in that order, and they are disposed in reverse.
        explicit Failing(Ref<Wallet>) {}
        void Dispose() override { throw TimeoutError("failing"); }
    };
    auto scope = Build([](ContainerBuilder& builder) {
        builder.Register<Store>(Lifetime::Singleton).As<IStore>();
        builder.Register<Wallet>(Lifetime::Scoped);
        builder.Register<Failing>(Lifetime::Singleton);
        // The callback runs before any service is disposed, so it can still resolve the wallet.
        builder.OnDispose([](Resolver& resolver) {
            EXPECT_TRUE(resolver.Resolve<Wallet>());
            steps.push_back("on dispose");
            throw IoError("callback");
        });
    });
    scope->Resolve<Failing>();
    // Both errors are gathered and thrown together once everything is disposed. The steps below
    // show that neither kept the wallet and the store from their turn.
    auto message = MessageOf<AggregateError>([&] { scope->Dispose(); });
    EXPECT_THAT(message, AllOf(HasSubstr("callback"), HasSubstr("failing")));
    EXPECT_THAT(steps, ElementsAre("on dispose", "dispose wallet", "dispose store"));
    scope->Dispose();
    EXPECT_EQ(steps.size(), 3) << "once";
    // Once disposed, a scope refuses every kind of request. Even TryResolve throws and doesn't
    // answer with an empty result.
    EXPECT_THROW(scope->Resolve<IStore>(), DisposedError);
    EXPECT_THROW(scope->TryResolve<Unknown>(), DisposedError);
    EXPECT_THROW(scope->CreateScope([](ContainerBuilder&) {}), DisposedError);
}

// Closes the scope it lives in, at a moment of its life.
class Closing : public Traced {
public:
    Closing(Ref<Resolver> scope, Ref<std::string> when) : Traced("closing"), _scope(std::move(scope)), _when(when) {}
    void Created() override { CloseAt("created"); }
    // Acts only at the chosen moment, so a test can call it at several points and the scope is
    // closed at one of them.
    void CloseAt(const std::string& moment) {
        if (*_when == moment) {
            _scope->Dispose();
            // Reads a member after the scope was disposed, so the object has to outlive the
            // disposal that it started.
            steps.push_back("still here: " + *_when);
        }
    }

private:
    Ref<Resolver> _scope;
    Ref<std::string> _when;
};

TEST_F(InjectionTest, AServiceMayDisposeItsOwnScope) {
    for (auto lifetime : {Lifetime::Singleton, Lifetime::Scoped, Lifetime::Transient}) {
        // With the three lifetimes this makes nine cases: closed by Created while being made, by
        // its user, or by a callback during the build.
        for (std::string moment : {"created", "called", "built"}) {
            steps.clear();
            auto scope = Build([&](ContainerBuilder& builder) {
                builder.RegisterInstance(moment);
                builder.Register<Closing>(lifetime);
                builder.OnBuilt([=](Resolver& resolver) {
                    if (moment == "built") {
                        resolver.Resolve<Closing>()->CloseAt("built");
                    }
                });
                // If this later callback runs at all, it must not meet a disposed scope.
                builder.OnBuilt([](Resolver& resolver) { EXPECT_FALSE(resolver.IsDisposed()); });
            });
            if (moment != "built") {
                // With "created" the scope closes within Resolve, which must still return the
                // object. The call then does nothing, as the moment differs.
                scope->Resolve<Closing>()->CloseAt("called");
            }
            EXPECT_TRUE(scope->IsDisposed());
            EXPECT_THAT(steps, Contains("still here: " + moment));
            // The comparison gives 1 or 0: singletons and scoped ones are disposed exactly once,
            // and a transient one belongs to whoever asked for it.
            EXPECT_EQ(std::count(steps.begin(), steps.end(), "dispose closing"), lifetime != Lifetime::Transient);
        }
    }
}

class Chicken;
class Egg : public Object {
public:
    explicit Egg(Ref<Chicken>) {}
};
class Chicken : public Object {
public:
    explicit Chicken(Ref<Egg>) {}
};
TEST_F(InjectionTest, ErrorsTellTheWholeChain) {
    auto scope = Build([](ContainerBuilder& builder) {
        builder.Register<Wallet>(Lifetime::Singleton).As<IWallet>();
        builder.Register<Doubled>(Lifetime::Transient);
        builder.Register<Egg>(Lifetime::Singleton);
        builder.Register<Chicken>(Lifetime::Transient);
    });
    // Only the store is missing, but the message walks from the requested type down to it.
    EXPECT_THAT(MessageOf<ResolveError>([&] { scope->Resolve<Doubled>(); }),
                MatchesRegex(".*IStore is not registered .*Doubled -> .*::Wallet -> .*IStore.*"));
    // TryResolve forgives a type that isn't registered. A registered one that can't be made is
    // still an error.
    EXPECT_THAT(MessageOf<ResolveError>([&] { scope->TryResolve<Egg>(); }),
                MatchesRegex(".*Egg depends on itself .*Egg -> .*Chicken -> .*Egg.*"));
    EXPECT_THAT(MessageOf<ResolveError>([&] { scope->Resolve<IStore>("main"); }),
                HasSubstr("IStore with the key 'main' is not registered"));
}

class Room;
class Door : public Object {
public:
    explicit Door(Lazy<Room> room) : Room(std::move(room)) {}
    // The word class is needed, because the member has the same name as its type.
    Lazy<class Room> Room;
};
class Room : public Object {
public:
    explicit Room(Ref<Door> door) : Door(std::move(door)) {}
    Ref<class Door> Door;
};

TEST_F(InjectionTest, ALazyDependencyBreaksACircleAndKeepsNobodyAlive) {
    for (auto lifetime : {Lifetime::Singleton, Lifetime::Transient}) {
        auto scope = Build([&](ContainerBuilder& builder) {
            builder.Register<Door>(Lifetime::Singleton);
            builder.Register<Room>(lifetime);
        });
        auto door = scope->Resolve<Door>();
        // The lazy room is made only here, after the door is finished, which is what breaks the
        // circle.
        EXPECT_EQ(door->Room->Door, door);
        EXPECT_EQ(door->Room.Get(), door->Room.Get()) << "a transient one belongs to who asked first";
        scope->Dispose();
        if (lifetime == Lifetime::Singleton) {
            EXPECT_THROW(door->Room.Get(), DisposedError);
        }
        // A transient room is kept by the door's Lazy and holds the door in turn. Emptying it ends
        // that circle, which the fixture would otherwise count as a leak.
        door->Room = {};
    }
}

TEST_F(InjectionTest, AFailedSingletonIsMadeAgainAtTheNextRequest) {
    struct Flow : Traced {
        explicit Flow(Ref<bool> isFailing) : Traced("flow"), IsFailing(isFailing) {}
        void Created() override {
            // Both attempts share the one registered bool. The first reads true and leaves false
            // behind, so the second succeeds.
            if (std::exchange(*IsFailing, false)) {
                throw TimeoutError("not yet");
            }
        }
        Ref<bool> IsFailing;
    };
    auto scope = Build([](ContainerBuilder& builder) {
        builder.RegisterInstance(true);
        builder.Register<Flow>(Lifetime::Singleton);
    });
    EXPECT_THROW(scope->Resolve<Flow>(), TimeoutError);
    EXPECT_THAT(steps, ElementsAre("dispose flow")) << "what it had begun is ended";
    // The failed instance isn't remembered: the first call makes a new one and the second gets the
    // same.
    EXPECT_EQ(scope->Resolve<Flow>(), scope->Resolve<Flow>());
}

// The container offers no numbers. Only a factory can give one, so a missing number doesn't compile.
struct NeedsNumber {
    NeedsNumber(Ref<IStore>, int);
};
// -1 stands for no constructor that fits, as the container alone can't fill the int.
static_assert(Detail::ArgumentCount<NeedsNumber, Detail::Argument> == -1);
// With an int given, both parameters are covered, the store by the container and the number by the
// caller.
static_assert(Detail::ArgumentCount<NeedsNumber, Detail::Arguments<int>> == 2);

}  // namespace

}  // namespace Base
