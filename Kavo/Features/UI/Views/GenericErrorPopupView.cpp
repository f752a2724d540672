/*
 * Puts the texts into the error popup and shows its button only if there is an action.
 */
#include "Kavo/Features/UI/Views/GenericErrorPopupView.h"

namespace Kavo::Features::UI {

COMPONENT(GenericErrorPopupView);

void GenericErrorPopupView::Setup(const Localization::Entry& title, const Localization::Entry& message,
                                  const std::optional<Localization::Entry>& action) {
    _titleText->Bind(title);
    _messageText->Bind(message);
    // Without an action, _actionText keeps what it had.
    if (action) {
        _actionText->Bind(*action);
    }
    // Sets both states, so a later Setup with an action brings the button back.
    _actionButton->Owner().SetActive(action.has_value());
}

}  // namespace Kavo::Features::UI
