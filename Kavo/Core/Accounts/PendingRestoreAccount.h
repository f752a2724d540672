#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"

namespace Kavo::Core {

enum class RestoreTrigger : std::int32_t { AutoLink, Settings };
BOOST_DESCRIBE_ENUM(RestoreTrigger, AutoLink, Settings)

struct PendingRestore {
    std::string CredentialType;
    Ref<UserService::IAuthenticator> Authenticator;
    RestoreTrigger Trigger = RestoreTrigger::AutoLink;
};

// Remembers which account to restore while the app restarts. It stands in the root scope, and nothing of it is stored.
class PendingRestoreAccount final : public Object {
public:
    void Set(PendingRestore restore) { _restore = std::move(restore); }
    std::optional<PendingRestore> Take() { return std::exchange(_restore, std::nullopt); }

    // Tells the game that the player signs in by himself, until the subscription ends. Meanwhile the game offers no
    // account by itself: the two questions would share one popup, and its answer might bring the wrong account.
    Subscription BeginChoice() {
        _choices++;
        return Subscription([self = Self(this)] { self->_choices--; });
    }
    bool IsPlayerChoosing() const { return _choices > 0; }

    // Remembers that the game's own offer to restore an account came to nothing, so that it isn't made again before the
    // process ends.
    void SetFailed(std::string credentialType) { _failed.insert(std::move(credentialType)); }
    bool HasFailed(const std::string& credentialType) const { return _failed.contains(credentialType); }

private:
    std::optional<PendingRestore> _restore;
    std::set<std::string> _failed;
    int _choices = 0;
};

}  // namespace Kavo::Core
