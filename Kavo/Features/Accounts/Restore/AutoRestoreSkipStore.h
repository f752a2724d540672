#pragma once

namespace Kavo::Features::Accounts {

// Remembers which ways to sign in no longer offer to restore their account by themselves, because the player has left
// that account for another one. This survives the change of accounts, which wipes the store.
class AutoRestoreSkipStore final : public Object {
public:
    void Skip(const std::string& credentialType);
    bool IsSkipped(std::string_view credentialType) const;
};

}  // namespace Kavo::Features::Accounts
