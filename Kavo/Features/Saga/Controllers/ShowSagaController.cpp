/*
 * Decides what the player gets to see, in a fixed order: first an overdue island ending, then the
 * map if all content is completed, or else the list of things to buy. The result is true once the
 * chosen screen has closed.
 */
#include "Kavo/Features/Saga/Controllers/ShowSagaController.h"

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Features/Saga/Controllers/SagaRecoveryController.h"
#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"
#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"

namespace Kavo::Features::Saga {

Task<> ShowSagaController::FlowAsync(CancellationToken token) {
    if (_completion->IsCeremonyDue()) {
        // The end of the island was interrupted or has failed before.
        co_await ExecuteAndWaitResultAsync<SagaRecoveryController>(token);
    }
    // Looked up only after the recovery, which may have changed the progress. An unknown island
    // and one without items both count as nothing to show.
    const auto scene = _saga->IsInitialized() ? _saga->GetSagaSceneData(_progression->CurrentSceneId()) : nullptr;
    if (!scene || scene->Items.empty()) {
        Complete(false);
        co_return;
    }
    if (_completion->IsAllContentCompleted()) {
        co_await ShowMapAsync(token);
    } else {
        co_await ExecuteAndWaitResultAsync<ShowBuySceneItemsController>(ShowBuySceneItemsArguments(), token);
    }
    Complete(true);
}

Task<> ShowSagaController::ShowMapAsync(CancellationToken token) {
    const auto presenter = Make<ChainPresenter>(_chain, token);
    // The popup runs on the token that the presenter hands in, not on the outer one.
    co_await presenter->RunHidingScreenAsync(token, [this](CancellationToken shown) {
        return ExecuteAndWaitResultAsync<SagaScenesMapPopupController>(std::move(shown));
    });
}

}  // namespace Kavo::Features::Saga
