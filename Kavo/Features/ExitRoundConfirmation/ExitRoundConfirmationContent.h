#pragma once

#include "Engine/Scene/SceneObject.h"

// Lets features warn a player who is about to leave a round: each can add a page that shows what he would lose.
namespace Kavo::Features::ExitRoundConfirmation {

// Stands on the root of a page's template. The page's provider knows the view's real class.
class IExitRoundConfirmationContentView {
public:
    virtual ~IExitRoundConfirmationContentView() = default;
};

class IExitRoundConfirmationContentProvider {
public:
    virtual ~IExitRoundConfirmationContentProvider() = default;
    // Pages with a higher priority come first.
    virtual int Priority() const = 0;
    virtual bool IsApplicable() const = 0;
    virtual std::string ContentViewAssetPath() const = 0;
    virtual void SetupContent(Handle<IExitRoundConfirmationContentView> contentView) = 0;
};

class IExitRoundConfirmationContentRegistry {
public:
    virtual ~IExitRoundConfirmationContentRegistry() = default;
    // The provider stays registered until the subscription ends.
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
