#pragma once

namespace Kavo::Core {

// Which ways to sign in lead to the player's account, by the names that the server has for them.
class ILinkedCredentialTypes {
public:
    virtual ~ILinkedCredentialTypes() = default;
    virtual Event<>& Changed() = 0;
    virtual bool Contains(const std::string& credentialType) const = 0;
};

}  // namespace Kavo::Core
