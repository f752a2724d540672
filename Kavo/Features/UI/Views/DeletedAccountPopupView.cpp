/*
 * Holds the COMPONENT line for the view, whose methods are in the header.
 */
#include "Kavo/Features/UI/Views/DeletedAccountPopupView.h"

namespace Kavo::Features::UI {

COMPONENT(DeletedAccountPopupView);

}  // namespace Kavo::Features::UI
