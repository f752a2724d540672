/*
 * Loads the update popup's view into the container above the transitions and then shows it.
 */
#include "Kavo/Features/HardDeprecation/ForceUpdatePopupController.h"

namespace Kavo::Features::HardDeprecation {

COMPONENT(ForceUpdatePopupView);

static constexpr auto viewKey = "Kavo/Features/HardDeprecation/Popups/kavo-ui-force-update-popup";

Task<> ForceUpdatePopupController::FlowAsync(CancellationToken token) {
    const auto view =
        co_await LoadViewAsync<ForceUpdatePopupView>(viewKey, _placeholder->OverTransitionPopupsContainer, token);
    // Connected before the view is shown, so that the first tap already counts. The member keeps
    // the subscription alive.
    _updateClicked =
        view->UpdateClicked().Subscribe(this, [](ForceUpdatePopupController* self) { self->_pages->OpenStore(); });
    co_await ShowViewUnlessSuspendedAsync(token);
}

}  // namespace Kavo::Features::HardDeprecation
