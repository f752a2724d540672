#pragma once

#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"

namespace Kavo::Features::TermsConsentGate {

class TermsConsentGateService final : public Object, public ITermsConsentGateService {
public:
    static constexpr auto Partition = "local/terms_consent_gate";
    static constexpr auto Key = "did_consent";

    explicit TermsConsentGateService(const Ref<IDataProviderFactory>& data)
        : _didConsent(data->GetDataProvider(Partition), Key) {}

    bool DidConsent() const override { return _didConsent.Get(); }
    void GrantConsent() override {
        if (!DidConsent()) {
            _didConsent.Set(true);
        }
    }

private:
    StoredValue<bool> _didConsent;
};

}  // namespace Kavo::Features::TermsConsentGate
