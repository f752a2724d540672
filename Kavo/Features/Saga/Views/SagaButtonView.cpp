#include "Kavo/Features/Saga/Views/SagaButtonView.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaButtonView);

static constexpr auto SceneNumberTextVar = "num";

void SagaButtonView::UpdateSceneData(int sceneNumber, int currentProgress, int totalProgress) {
    _sceneNameLocalize->SetVariable(SceneNumberTextVar, sceneNumber);
    _comingSoonSubtitle->SetActive(false);
    _sceneProgress->Owner().SetActive(true);
    _sceneProgress->UpdateProgress(currentProgress, totalProgress);
}

void SagaButtonView::ShowComingSoonState(int nextSceneNumber) {
    _sceneNameLocalize->SetVariable(SceneNumberTextVar, nextSceneNumber);
    _sceneProgress->Owner().SetActive(false);
    _comingSoonSubtitle->SetActive(true);
}

void SagaButtonView::UpdateAlert(int alertAmount) {
    _alert->SetActive(alertAmount > 0);
    _alertText->SetText(std::to_string(alertAmount));
}

}  // namespace Kavo::Features::Saga
