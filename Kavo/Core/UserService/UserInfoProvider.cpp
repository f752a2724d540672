/*
 * Answers the library's questions about consent at once, without a look at the flag for a first
 * registration or at the token. A consent that isn't named here gets an empty set of answers.
 */
#include "Kavo/Core/UserService/UserInfoProvider.h"

namespace Kavo::Core {

Task<UserService::ConsentAnswers> UserInfoProvider::GetFilledConsentDataAsync(bool, UserService::Consent consent,
                                                                              CancellationToken) {
    UserService::ConsentAnswers answers;
    if (consent.consent == "age") {
        // The game asks nobody for his age.
        answers["age"] = 38;
    } else if (consent.consent == "tos" || consent.consent == "privacy") {
        answers["isAccepted"] = true;
    }
    co_return answers;
}

}  // namespace Kavo::Core
