/*
 * Keeps the set of credential types in the device's storage and raises an event when it changes.
 * Both ways of changing it end in SetCredentialTypes(), which compares the new set with the stored
 * one.
 */
#pragma once

#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Login/ILinkedCredentialTypes.h"

namespace Kavo::Core {

// Remembers on this device, until the next login, which credential types lead to the player's account.
class UserLinkedCredentialsProvider final : public Object, public ILinkedCredentialTypes {
public:
    using CredentialTypes = std::set<std::string>;

    explicit UserLinkedCredentialsProvider(const Ref<IDataProviderFactory>& data)
        : _types(data->GetDataProvider("local/LinkedCredentials"), "credentialTypes") {}

    Event<>& Changed() override { return _changed; }
    bool Contains(const std::string& credentialType) const override { return _types.Get().contains(credentialType); }

    void SetCredentialTypes(CredentialTypes types) {
        if (types != _types.Get()) {
            // Stored before the event, so a listener that calls Contains() gets the new answer.
            _types.Set(std::move(types));
            _changed.RaiseReporting();
        }
    }
    void AddCredentialType(const std::string& type) {
        // Works on a copy, so that the comparison still sees the old set. Adding a type that is
        // already there raises no event.
        auto types = _types.Get();
        types.insert(type);
        SetCredentialTypes(std::move(types));
    }

private:
    StoredValue<CredentialTypes> _types;
    Event<> _changed;
};

}  // namespace Kavo::Core
