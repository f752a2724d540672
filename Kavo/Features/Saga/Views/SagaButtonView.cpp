/*
 * Switches the lobby button between building progress and "coming soon". Each state turns off what
 * the other one shows, so they can follow each other in any order. The alert is independent of
 * both.
 */
#include "Kavo/Features/Saga/Views/SagaButtonView.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaButtonView);

void SagaButtonView::UpdateSceneData(int sceneNumber, int currentProgress, int totalProgress) {
    ShowNumber(sceneNumber);
    _tooltipText->Bind("Saga", "Saga.Invite");
    _comingSoonSubtitle->SetActive(false);
    _sceneProgress->Owner().SetActive(true);
    _sceneProgress->UpdateProgress(currentProgress, totalProgress);
}

void SagaButtonView::ShowComingSoonState(int nextSceneNumber) {
    ShowNumber(nextSceneNumber);
    _tooltipText->Bind("Common", "common.stay-tuned");
    _sceneProgress->Owner().SetActive(false);
    _comingSoonSubtitle->SetActive(true);
}

void SagaButtonView::ShowNumber(int sceneNumber) {
    _sceneNameLocalize->Bind("Saga", "Saga.Number", Text::Named("num", sceneNumber));
}

void SagaButtonView::UpdateAlert(int alertAmount) {
    // At zero the badge is hidden, though its text is still updated.
    _alert->SetActive(alertAmount > 0);
    _alertText->SetText(std::to_string(alertAmount));
}

}  // namespace Kavo::Features::Saga
