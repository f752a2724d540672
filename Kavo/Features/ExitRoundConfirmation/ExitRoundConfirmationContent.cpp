/*
 * Keeps the providers of pages for the exit question. A feature registers its provider and holds a
 * subscription that takes it out again; the popup asks for those that apply at the moment, highest
 * priority first.
 */
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"

namespace Kavo::Features::ExitRoundConfirmation {

Subscription ExitRoundConfirmationContentRegistry::Register(Ref<IExitRoundConfirmationContentProvider> provider) {
    _providers.push_back(provider);
    // The weak reference lets the subscription outlive the registry: ending it then does nothing.
    return Subscription([weak = Weak<ExitRoundConfirmationContentRegistry>(Self(this)), provider] {
        if (auto self = weak.lock()) {
            std::erase(self->_providers, provider);
        }
    });
}

std::vector<Ref<IExitRoundConfirmationContentProvider>> ExitRoundConfirmationContentRegistry::GetApplicableProviders()
    const {
    std::vector<Ref<IExitRoundConfirmationContentProvider>> applicable;
    std::ranges::copy_if(_providers, std::back_inserter(applicable),
                         [](const auto& each) { return each->IsApplicable(); });
    // The sort is stable, so providers with equal priority keep the order of their registration.
    std::ranges::stable_sort(applicable, std::greater(), [](const auto& each) { return each->Priority(); });
    return applicable;
}

void Detail::Offer(Resolver& scope, Ref<IExitRoundConfirmationContentProvider> provider, Subscription& registration) {
    registration = scope.Resolve<IExitRoundConfirmationContentRegistry>()->Register(std::move(provider));
}

}  // namespace Kavo::Features::ExitRoundConfirmation
