#pragma once

#include "Engine/Scene/SceneObject.h"

// What features say to a player who is about to leave a round: a page each, with what would be lost.
namespace Kavo::Features::ExitRoundConfirmation {

// On the root of a page's template; the provider knows it by its class.
class IExitRoundConfirmationContentView {
public:
    virtual ~IExitRoundConfirmationContentView() = default;
};

class IExitRoundConfirmationContentProvider {
public:
    virtual ~IExitRoundConfirmationContentProvider() = default;
    // Higher ones come first.
    virtual int Priority() const = 0;
    virtual bool IsApplicable() const = 0;
    virtual std::string ContentViewAssetPath() const = 0;
    virtual void SetupContent(Handle<IExitRoundConfirmationContentView> contentView) = 0;
};

class IExitRoundConfirmationContentRegistry {
public:
    virtual ~IExitRoundConfirmationContentRegistry() = default;
    // Until the subscription ends.
    [[nodiscard]] virtual Subscription Register(Ref<IExitRoundConfirmationContentProvider> provider) = 0;
    virtual std::vector<Ref<IExitRoundConfirmationContentProvider>> GetApplicableProviders() const = 0;
};

class ExitRoundConfirmationContentRegistry final : public Object, public IExitRoundConfirmationContentRegistry {
public:
    Subscription Register(Ref<IExitRoundConfirmationContentProvider> provider) override;
    std::vector<Ref<IExitRoundConfirmationContentProvider>> GetApplicableProviders() const override;

private:
    std::vector<Ref<IExitRoundConfirmationContentProvider>> _providers;
};

namespace Detail {

void Offer(Resolver& scope, Ref<IExitRoundConfirmationContentProvider> provider, Subscription& registration);

}  // namespace Detail

// For the installers of features: the page is offered as long as their scope lives.
template <class T>
void RegisterExitRoundContent(ContainerBuilder& builder) {
    builder.Register<T>(Lifetime::Singleton);
    const auto registration = std::make_shared<Subscription>();
    builder.OnBuilt([registration](Resolver& scope) { Detail::Offer(scope, scope.Resolve<T>(), *registration); });
    builder.OnDispose([registration](Resolver&) { registration->Reset(); });
}

}  // namespace Kavo::Features::ExitRoundConfirmation
