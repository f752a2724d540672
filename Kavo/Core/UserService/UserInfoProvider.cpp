#include "Kavo/Core/UserService/UserInfoProvider.h"

namespace Kavo::Core {

Task<UserService::ConsentAnswers> UserInfoProvider::GetFilledConsentDataAsync(bool, UserService::Consent consent,
                                                                              CancellationToken) {
    UserService::ConsentAnswers answers;
    if (consent.consent == "age") {
        // Nobody is asked for theirs.
        answers["age"] = 38;
    } else if (consent.consent == "tos" || consent.consent == "privacy") {
        answers["isAccepted"] = true;
    }
    co_return answers;
}

}  // namespace Kavo::Core
