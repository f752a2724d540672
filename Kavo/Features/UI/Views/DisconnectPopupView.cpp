/*
 * Holds the COMPONENT line for the view, whose methods are in the header.
 */
#include "Kavo/Features/UI/Views/DisconnectPopupView.h"

namespace Kavo::Features::UI {

COMPONENT(DisconnectPopupView);

}  // namespace Kavo::Features::UI
