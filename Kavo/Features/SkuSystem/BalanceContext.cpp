/*
 * Keeps the entered scopes in order of entry; the last one that hasn't ended is the current one.
 */
#include "Kavo/Features/SkuSystem/BalanceContext.h"

namespace Kavo::Features::SkuSystem {

Subscription BalanceContext::Enter(BalanceMovementScope scope) {
    auto entered = _scopes.emplace_back(std::make_shared<const BalanceMovementScope>(std::move(scope)));
    // Ends only this scope: those that were entered since stay.
    return Subscription([weak = Weak<BalanceContext>(Self(this)), entered = std::move(entered)] {
        if (auto self = weak.lock()) {
            // Compares pointers, not values, so another scope with the same source and action
            // isn't removed.
            std::erase(self->_scopes, entered);
        }
    });
}

std::optional<BalanceMovementScope> BalanceContext::TryGetCurrent() const {
    return _scopes.empty() ? std::nullopt : std::optional(*_scopes.back());
}

}  // namespace Kavo::Features::SkuSystem
