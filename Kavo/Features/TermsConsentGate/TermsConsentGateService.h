#pragma once

#include "Engine/Preferences.h"
#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"

namespace Kavo::Features::TermsConsentGate {

class TermsConsentGateService final : public Object, public ITermsConsentGateService {
public:
    static constexpr auto Partition = "local/terms_consent_gate";
    static constexpr auto Key = "did_consent";

    explicit TermsConsentGateService(const Ref<IDataProviderFactory>& data)
        : _didConsent(data->GetDataProvider(Partition), Key) {
        RememberBeyondStore();
    }

    bool DidConsent() const override {
        return _didConsent.Get() || Preferences::Current().Has(AppStorage::TermsAcceptedKey);
    }
    void GrantConsent() override {
        if (!DidConsent()) {
            _didConsent.Set(true);
            RememberBeyondStore();
        }
    }

private:
    // Notes the consent in the preferences, because the store is wiped when the player moves to another account. That
    // move saves the preferences.
    void RememberBeyondStore() const {
        if (_didConsent.Get()) {
            Preferences::Current().Set(AppStorage::TermsAcceptedKey, 1);
        }
    }

    StoredValue<bool> _didConsent;
};

}  // namespace Kavo::Features::TermsConsentGate
