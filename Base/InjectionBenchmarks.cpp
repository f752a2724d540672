/*
 * Measures the injection container with a popup's scope under three ancestors: resolving a
 * transient object with five dependencies, resolving a singleton that lives two scopes up, and
 * creating plus disposing the popup's scope. The first two build their scope before the timed
 * loop, while in the third that scope is itself the work measured.
 */
#include "Base/Injection.h"

#include <benchmark/benchmark.h>

namespace Base {
namespace {

// The number only makes distinct types, so that each instantiation can be registered on its own.
template <int>
class Service : public Object {};

template <int>
class Part : public Object {};

// As a popup's controller: some services of the app, some objects of its own.
class Controller : public Object {
public:
    Controller(Ref<Service<1>> a, Ref<Service<2>> b, Ref<Service<3>> c, Ref<Part<1>> d, Ref<Part<2>> e)
        : _a(std::move(a)), _b(std::move(b)), _c(std::move(c)), _d(std::move(d)), _e(std::move(e)) {}

private:
    Ref<Service<1>> _a;
    Ref<Service<2>> _b;
    Ref<Service<3>> _c;
    Ref<Part<1>> _d;
    Ref<Part<2>> _e;
};

// Folds over the sequence: 0 to 199 gives 200 registrations, Service<0> to Service<199>.
template <int... I>
void Register(ContainerBuilder& builder, std::integer_sequence<int, I...>) {
    (builder.Register<Service<I>>(Lifetime::Singleton), ...);
}

void InstallPopup(ContainerBuilder& builder) {
    builder.Register<Part<1>>(Lifetime::Transient);
    builder.Register<Part<2>>(Lifetime::Transient);
    // Controller asks for neither this part nor the next. They bring the registrations to the five
    // that CreateAndDisposeScopeOfFive counts.
    builder.Register<Part<3>>(Lifetime::Singleton);
    builder.Register<Part<4>>(Lifetime::Singleton);
    builder.Register<Controller>(Lifetime::Transient);
}

// Root, app, popups and popup, as in the game.
Ref<Resolver> PopupsScope() {
    ContainerBuilder root;
    auto app = root.Build()->CreateScope(
        [](ContainerBuilder& builder) { Register(builder, std::make_integer_sequence<int, 200>()); });
    return app->CreateScope([](ContainerBuilder&) {});
}

void ResolveTransientWithFiveDependencies(benchmark::State& state) {
    auto scope = PopupsScope()->CreateScope(InstallPopup);
    for (auto _ : state) {
        // Each pass makes a controller and two parts, while the singleton services are shared
        // between passes.
        benchmark::DoNotOptimize(scope->Resolve<Controller>());
    }
    scope->Dispose();
}
BENCHMARK(ResolveTransientWithFiveDependencies);

void ResolveSingletonOfAnAncestor(benchmark::State& state) {
    auto scope = PopupsScope()->CreateScope(InstallPopup);
    for (auto _ : state) {
        benchmark::DoNotOptimize(scope->Resolve<Service<7>>());
    }
    scope->Dispose();
}
BENCHMARK(ResolveSingletonOfAnAncestor);

void CreateAndDisposeScopeOfFive(benchmark::State& state) {
    auto scope = PopupsScope();
    for (auto _ : state) {
        scope->CreateScope(InstallPopup)->Dispose();
    }
    scope->Dispose();
}
BENCHMARK(CreateAndDisposeScopeOfFive);

}  // namespace
}  // namespace Base
