/*
 * Starts or suspends the quest service whenever the eligibility changes, and once at the start,
 * since no change may come then. Errors are reported here, so that they don't reach whoever raised
 * the change.
 */
#include "Kavo/Features/Quest/QuestFeatureController.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Features::Quest {

void QuestFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_eligibility->Changed().Subscribe(this, &QuestFeatureController::Evaluate));
    Evaluate();
}

void QuestFeatureController::OnStop() {
    _quests->Stop();
    ControllerWithResultBase::OnStop();
}

void QuestFeatureController::Evaluate() {
    try {
        if (!_eligibility->CanRun()) {
            _quests->Suspend();
            return;
        }
        // Evaluate() can run many times; the flag keeps the registration to one.
        if (!std::exchange(_isTokenRegistered, true)) {
            AddDisposable(_skus->RegisterSku(SkuId::QuestToken, QuestFeatureState::Id));
        }
        _quests->Initialize();
    } catch (const OperationCanceled&) {
    } catch (...) {
        ErrorHandler::Report(Errors::Quest::FeatureControllerError, "Error in QuestFeatureController",
                             std::current_exception());
    }
}

}  // namespace Kavo::Features::Quest
