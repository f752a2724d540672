#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Views/SagaButtonView.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Saga {

// Tells on the lobby's button how far the island is, and how much of it the player could build right now. Without an
// island the button stays as it is.
class SagaButtonController final : public ViewController<ISagaButtonView>, public IInitializable {
public:
    SagaButtonController(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression,
                         Ref<SkuSystem::IBalanceService> balances, Ref<SagaSceneCompletionChecker> completion)
        : _saga(std::move(saga)),
          _progression(std::move(progression)),
          _balances(std::move(balances)),
          _completion(std::move(completion)) {}

    void Initialize() override;

private:
    void Refresh();
    void OnBalanceChanged(SkuId skuId);
    int CountAffordableItems(const SagaSceneData& scene) const;
    Ref<const SagaSceneData> Scene() const;

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SagaSceneCompletionChecker> _completion;
};

}  // namespace Kavo::Features::Saga
