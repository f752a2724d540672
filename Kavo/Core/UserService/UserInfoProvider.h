#pragma once

#include "Libraries/UserService/IUserInfoProvider.h"

namespace Kavo::Core {

// Agrees for the player: the game shows its terms itself, before the first round.
class UserInfoProvider final : public Object, public UserService::IUserInfoProvider {
public:
    Task<UserService::ConsentAnswers> GetFilledConsentDataAsync(bool isFirstRegistration, UserService::Consent consent,
                                                                CancellationToken token) override;
};

}  // namespace Kavo::Core
