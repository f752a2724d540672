#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

// The base of all credentials. The hash contains the name of the class. Stored sessions are compared with it, so the
// names must never change.
class Authenticator : public IAuthenticator {
public:
    std::string_view TypeName() const override { return _typeName; }
    std::optional<std::string> Token() const override { return _token; }
    std::string ClientType() const override { return _clientType; }
    std::int32_t GetPersistentHash() const override;

protected:
    Authenticator(std::string_view typeName, std::string clientType, std::optional<std::string> token = std::nullopt)
        : _typeName(typeName), _clientType(std::move(clientType)), _token(std::move(token)) {}

private:
    const std::string_view _typeName;
    const std::string _clientType;
    const std::optional<std::string> _token;
};

// Logs in as a guest. IInstallationTokenProvider keeps the token.
class InstallationToken final : public Authenticator {
public:
    static constexpr std::string_view Name = "InstallationToken";
    explicit InstallationToken(std::string clientType) : Authenticator(Name, std::move(clientType)) {}
};

// Logs in as a guest, or without a token as the player who belongs to this device.
class InstallationTokenOrDeviceId final : public Authenticator {
public:
    static constexpr std::string_view Name = "InstallationTokenOrDeviceId";
    explicit InstallationTokenOrDeviceId(std::string clientType) : Authenticator(Name, std::move(clientType)) {}
};

// Logs in as the player who belongs to this device.
class StandaloneUserAuthenticator final : public Authenticator {
public:
    static constexpr std::string_view Name = "StandaloneUserAuthenticator";
    explicit StandaloneUserAuthenticator(std::string clientType) : Authenticator(Name, std::move(clientType)) {}
};

// Logs in with the token of an account that the player has in another system.
class ExternalToken final : public Authenticator {
public:
    static constexpr std::string_view Name = "ExternalToken";
    ExternalToken(std::string clientType, std::string token)
        : Authenticator(Name, std::move(clientType), std::move(token)) {}
};

class GoogleIdToken final : public Authenticator {
public:
    static constexpr std::string_view Name = "GoogleIdToken";
    GoogleIdToken(std::string clientType, std::string idToken)
        : Authenticator(Name, std::move(clientType), std::move(idToken)) {}
};

// Gives a new authorization code at every call, because a code works only once.
class IAuthCodeProvider {
public:
    virtual ~IAuthCodeProvider() = default;
    virtual Task<std::string> GetAuthCodeAsync(CancellationToken token) = 0;
};

class GooglePlayGamesAuthenticator final : public Authenticator {
public:
    static constexpr std::string_view Name = "GooglePlayGamesAuthenticator";
    GooglePlayGamesAuthenticator(std::string clientType, Ref<IAuthCodeProvider> authCodeProvider)
        : Authenticator(Name, std::move(clientType)), AuthCodeProvider(std::move(authCodeProvider)) {}

    const Ref<IAuthCodeProvider> AuthCodeProvider;
};

class IAppleAuthCodeProvider : public IAuthCodeProvider {
public:
    // Whether linking an account uses a code, too.
    virtual bool ApplyConnect() const = 0;
};

class AppleIdToken final : public Authenticator {
public:
    static constexpr std::string_view Name = "AppleIdToken";
    AppleIdToken(std::string clientType, std::string identityToken, Ref<IAppleAuthCodeProvider> authCodeProvider = {},
                 std::optional<std::string> firstName = std::nullopt,
                 std::optional<std::string> lastName = std::nullopt)
        : Authenticator(Name, std::move(clientType), std::move(identityToken)),
          AuthCodeProvider(std::move(authCodeProvider)),
          FirstName(std::move(firstName)),
          LastName(std::move(lastName)) {}

    const Ref<IAppleAuthCodeProvider> AuthCodeProvider;  // may be null
    const std::optional<std::string> FirstName;
    const std::optional<std::string> LastName;
};

// The signature by which the device's Game Center vouches for a player.
struct GameCenterSignature {
    std::string PublicKeyUrl;
    std::string Signature;  // bytes
    std::string Salt;       // bytes
    std::uint64_t TimeStamp = 0;
    std::string TeamPlayerId;
};

class AppleGameCenterAuthenticator final : public Authenticator {
public:
    static constexpr std::string_view Name = "AppleGameCenterAuthenticator";
    AppleGameCenterAuthenticator(std::string clientType, GameCenterSignature signature);

    const GameCenterSignature Signature;
};

class FacebookAuthenticator : public Authenticator {
public:
    // Set by the app if Facebook can't be asked and the player should go on as a guest.
    bool FallbackRequired = false;
    bool FallbackTokenRecoveryRequired = false;
    std::int32_t RefreshTokenTtlSec = 0;

protected:
    using Authenticator::Authenticator;
};

class FacebookAccessToken final : public FacebookAuthenticator {
public:
    static constexpr std::string_view Name = "FacebookAccessToken";
    FacebookAccessToken(std::string clientType, std::string accessToken)
        : FacebookAuthenticator(Name, std::move(clientType), std::move(accessToken)) {}
};

class FacebookLimitedLoginToken final : public FacebookAuthenticator {
public:
    static constexpr std::string_view Name = "FacebookLimitedLoginToken";
    FacebookLimitedLoginToken(std::string clientType, std::string limitedLoginToken)
        : FacebookAuthenticator(Name, std::move(clientType), std::move(limitedLoginToken)) {}
};

class FacebookSignedRequest final : public FacebookAuthenticator {
public:
    static constexpr std::string_view Name = "FacebookSignedRequest";
    FacebookSignedRequest(std::string clientType, std::string signedRequest)
        : FacebookAuthenticator(Name, std::move(clientType), std::move(signedRequest)) {}
};

struct AssociatedApp {
    std::string AppId;
    std::string Signature;
};

class FacebookInstantGamesSignedRequest final : public FacebookAuthenticator {
public:
    static constexpr std::string_view Name = "FacebookInstantGamesSignedRequest";
    FacebookInstantGamesSignedRequest(std::string clientType, std::string signedPlayerInfo, std::string signedAsid,
                                      std::vector<AssociatedApp> signedAssociatedAppsAsid)
        : FacebookAuthenticator(Name, std::move(clientType), std::move(signedPlayerInfo)),
          SignedAsid(std::move(signedAsid)),
          SignedAssociatedAppsAsid(std::move(signedAssociatedAppsAsid)) {}

    const std::string SignedAsid;
    const std::vector<AssociatedApp> SignedAssociatedAppsAsid;
};

}  // namespace UserService
