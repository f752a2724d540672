#pragma once

#include "Libraries/UserService/Registration/CredentialStrategy.h"

namespace UserService {

// The kinds of credentials that the app can offer. Each belongs to the authenticator of the same name.
extern const CredentialKind GoogleIdTokenCredential;
extern const CredentialKind GooglePlayGamesCredential;
extern const CredentialKind AppleIdTokenCredential;
extern const CredentialKind AppleGameCenterCredential;
extern const CredentialKind FacebookAccessTokenCredential;
extern const CredentialKind FacebookLimitedLoginTokenCredential;
extern const CredentialKind FacebookSignedRequestCredential;
extern const CredentialKind FacebookInstantGamesSignedRequestCredential;

// The errors of services for which there is no authenticator. An app that offers such a sign-in calls the service
// itself, through a CredentialRegistrationApi with these errors.
extern const std::span<const ErrorCode> SteamErrors;
Credential SteamSessionTicket(const std::string& ticket);
extern const std::span<const ErrorCode> UlvinErrors;
Credential UlvinAccessToken(const std::string& token, CredentialCall call);

}  // namespace UserService
