#include "Kavo/Features/Saga/NeedStarsPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Saga/Views/NeedStarsPopupView.h"

namespace Kavo::Features::Saga {

Task<> NeedStarsPopupController::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<INeedStarsPopupView>(
        "Kavo/Features/Lobby/Popups/NeedStarsPopup/Popup_Saga_Need_Stars", _placeholder->PopupsContainer, token);
    co_await ShowViewUnlessSuspendedAsync(token);
    _playClicked = view->PlayButtonClickedEvent().Subscribe(this, &NeedStarsPopupController::OnPlay);
    _closeClicked = view->CloseButtonClickedEvent().Subscribe(this, &NeedStarsPopupController::OnClose);
}

void NeedStarsPopupController::OnPlay() {
    _playClicked.Reset();
    _closeClicked.Reset();
    _analytics->TrackAction(UiScreens::NeedStarsPopup, UiButtons::Play);
    Close(NeedStarsPopupResult::PlayClicked);
}

void NeedStarsPopupController::OnClose() {
    _playClicked.Reset();
    _closeClicked.Reset();
    _analytics->TrackAction(UiScreens::NeedStarsPopup, UiButtons::Close);
    Close(NeedStarsPopupResult::CloseClicked);
}

}  // namespace Kavo::Features::Saga
