#pragma once

namespace Kavo::Features::Accounts {

// The ways to sign in that no longer bring up the offer to restore their account by themselves: the player has left
// that account for another one. It survives the change of accounts, which wipes the store.
class AutoRestoreSkipStore final : public Object {
public:
    void Skip(const std::string& credentialType);
    bool IsSkipped(std::string_view credentialType) const;
};

}  // namespace Kavo::Features::Accounts
