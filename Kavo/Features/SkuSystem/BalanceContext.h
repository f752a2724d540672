/*
 * Holds the entered scopes in a vector, the newest at the back; an ended scope leaves from
 * wherever it stands.
 */
#pragma once

#include "Kavo/Features/SkuSystem/IBalanceContext.h"

namespace Kavo::Features::SkuSystem {

class BalanceContext final : public Object, public IBalanceContext {
public:
    Subscription Enter(BalanceMovementScope scope) override;
    std::optional<BalanceMovementScope> TryGetCurrent() const override;

private:
    std::vector<Ref<const BalanceMovementScope>> _scopes;
};

}  // namespace Kavo::Features::SkuSystem
