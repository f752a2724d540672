/*
 * Loads the popup's view, subscribes to its buttons and then shows it. Both Save and Close end in
 * Close(); only OnClose() reports the tap here, since EditUserProfilePopupViewController::OnSave()
 * does so for Save.
 */
#include "Kavo/Features/UserProfile/EditUserProfilePopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/UserProfile/Views/EditUserProfilePopupView.h"

namespace Kavo::Features::UserProfile {

static constexpr auto viewKey = "Art/popups/kavo-ui-popup-edit-profile/kavo-ui-popup-edit-profile";

Task<> EditUserProfilePopupController::FlowAsync(CancellationToken token) {
    const auto view = co_await LoadViewAsync<IEditUserProfilePopupView>(viewKey, _placeholder->PopupsContainer, token);
    // Subscribed before the view is shown, so that the first tap already finds its handler.
    UntilStopped(view->CloseClicked().Subscribe(this, &EditUserProfilePopupController::OnClose));
    // The view's own controller has saved the profile by then.
    UntilStopped(
        view->SaveClicked().Subscribe(this, [](EditUserProfilePopupController* self, const auto&) { self->Close(); }));
    co_await ShowViewUnlessSuspendedAsync(token);
}

void EditUserProfilePopupController::OnClose() {
    _analytics->TrackAction(UiScreens::EditProfilePopup, UiButtons::Close);
    Close();
}

}  // namespace Kavo::Features::UserProfile
