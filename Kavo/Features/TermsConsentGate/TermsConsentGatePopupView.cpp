/*
 * Holds the COMPONENT line for the view, whose methods are in the header.
 */
#include "Kavo/Features/TermsConsentGate/TermsConsentGatePopupView.h"

namespace Kavo::Features::TermsConsentGate {

COMPONENT(TermsConsentGatePopupView);

}  // namespace Kavo::Features::TermsConsentGate
