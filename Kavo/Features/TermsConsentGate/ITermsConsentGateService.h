#pragma once

namespace Kavo::Features::TermsConsentGate {

// Whether the player has accepted the terms on this device.
class ITermsConsentGateService {
public:
    virtual ~ITermsConsentGateService() = default;
    virtual bool DidConsent() const = 0;
    virtual void GrantConsent() = 0;
};

}  // namespace Kavo::Features::TermsConsentGate
