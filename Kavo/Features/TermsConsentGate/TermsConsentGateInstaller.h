/*
 * Registers a single consent service for the container, to be resolved by its interface
 * ITermsConsentGateService.
 */
#pragma once

#include "Kavo/Features/TermsConsentGate/TermsConsentGateService.h"

namespace Kavo::Features::TermsConsentGate {

struct TermsConsentGateInstaller {
    void Install(ContainerBuilder& builder) {
        builder.Register<TermsConsentGateService>(Lifetime::Singleton).As<ITermsConsentGateService>();
    }
};

}  // namespace Kavo::Features::TermsConsentGate
