/*
 * Runs the popup from loading to its result: it loads the view, shows it, waits for a button,
 * tracks the choice and closes with the matching result.
 */
#include "Kavo/Features/Saga/NeedStarsPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/Saga/Views/NeedStarsPopupView.h"

namespace Kavo::Features::Saga {

Task<> NeedStarsPopupController::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<INeedStarsPopupView>(
        "Kavo/Features/Lobby/Popups/NeedStarsPopup/Popup_Saga_Need_Stars", _placeholder->PopupsContainer, token);
    // Only the first tap on one of the buttons counts.
    auto tapped = WhenAny(WaitForNext(view->PlayButtonClickedEvent(), {}, token),
                          WaitForNext(view->CloseButtonClickedEvent(), {}, token));
    co_await ShowViewUnlessSuspendedAsync(token);
    // WhenAny() gives the index of the wait that ended first, so 0 stands for the play button only
    // as long as that wait is the first argument.
    const bool isPlayWanted = co_await std::move(tapped) == 0;
    _analytics->TrackAction(UiScreens::NeedStarsPopup, isPlayWanted ? UiButtons::Play : UiButtons::Close);
    Close(isPlayWanted ? NeedStarsPopupResult::PlayClicked : NeedStarsPopupResult::CloseClicked);
}

}  // namespace Kavo::Features::Saga
