/*
 * Fills an error popup from its arguments, shows it, and closes it after a tap on its button.
 */
#include "Kavo/Features/UI/GenericErrorPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/UI/Views/GenericErrorPopupView.h"

namespace Kavo::Features::UI {

static constexpr auto viewKey = "Kavo/Features/UI/GenericErrorPopup/kavo-ui-generic-error-popup";

Task<> GenericErrorPopupController::FlowAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<IGenericErrorPopupView>(viewKey, _placeholder->PopupsContainer, token);
    // Without an action label the view has no button, so the wait below can end only by
    // cancellation.
    view->Setup(Args().Title, Args().Message, Args().IsDismissible ? std::optional(Args().ActionLabel) : std::nullopt);
    // A tap counts from the first moment on.
    auto close = view->WaitForCloseAsync(token);
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await std::move(close);
    // Comes after the wait, so a popup that is cancelled before a tap tracks nothing.
    _analytics->TrackAction(UiScreens::ErrorPopup, UiButtons::Close);
    Close();
}

}  // namespace Kavo::Features::UI
