#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Libraries/UserService/API/InstallationTokenUserRegistrationServiceApi.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Builder/RegistrationModules.h"
#include "Libraries/UserService/DeviceGuidProvider.h"
#include "Libraries/UserService/FacebookFallbackTokenStorage.h"
#include "Libraries/UserService/IAuthorizationFacade.h"
#include "Libraries/UserService/IRegistrationFacade.h"
#include "Libraries/UserService/InstallationTokenProvider.h"
#include "Libraries/UserService/Registration/Credentials.h"
#include "Libraries/UserService/Testing/TestUserService.h"

namespace UserService {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Gives another code at each call.
class Codes final : public Object, public IAppleAuthCodeProvider {
public:
    explicit Codes(bool applyConnect = false) : _applyConnect(applyConnect) {}
    Task<std::string> GetAuthCodeAsync(CancellationToken) override { return ReadyTask("c&" + std::to_string(++Count)); }
    bool ApplyConnect() const override { return _applyConnect; }

    int Count = 0;

private:
    const bool _applyConnect;
};

std::string Shown(const HttpCall& call) {
    auto text = call.Path;
    for (const auto& [name, value] : call.Query) {
        text += "?" + name + "=" + value;
    }
    return text + " " + call.Body;
}

}  // namespace

// Credentials that a player may link, and the logins that need no session.
class CredentialTests : public testing::Test {
protected:
    CredentialTests() { Restart(false); }

    void Restart(bool fallbackToGuestEnabled) {
        _service.Restart([&](IContainerBuilder& builder) {
            GoogleRegistrationModule("app").Load(builder);
            GooglePlayGamesRegistrationModule("app").Load(builder);
            AppleRegistrationModule("app").Load(builder);
            AppleGameCenterRegistrationModule("app").Load(builder);
            FacebookRegistrationModule("app", fallbackToGuestEnabled).Load(builder);
        });
    }
    void Begin() {
        _service.AnswerRegistration("guest-SECRET-1");
        _service.AnswerLogin("session-SECRET-1");
        Settle(_service.LogIn()).Rethrow();
        _service.Server.TakeCalls();
    }
    Ref<IRegistrationFacade> Facade() { return _service.Get<IRegistrationFacade>(); }
    std::vector<std::string> TakeCalls(bool authorized) {
        std::vector<std::string> calls;
        for (const auto& call : _service.Server.TakeCalls()) {
            EXPECT_EQ(call->Headers.Has("Authorization"), authorized) << call->Path;
            calls.push_back(Shown(*call));
        }
        return calls;
    }
    void Refuse(const std::string& code) {
        _service.Server.Answer({.Status = 400, .Body = R"({"code":")" + code + R"("})"});
    }
    void AnswerRegistration() {
        _service.Server.Answer({.Body = R"({"loginToken":"login-SECRET-1","firstRegistration":true})"});
    }
    // The latest trace event; empty if the latest event is of another type.
    static std::string LastTrace() {
        const auto events = Halcy::Beatwell::Abstractions::BeatwellManager::Instance().Events();
        const auto* trace = dynamic_cast<const TraceEvent*>(events.back().get());
        return trace ? trace->Type : "";
    }

    TestUserService _service;
};

TEST_F(CredentialTests, EachIsSentAsItsServiceWantsIt) {
    struct Case {
        Ref<const IAuthenticator> Authenticator;
        std::string Registration;
        std::string Connect;
        std::string Evaluation;
    };
    const std::string google = "/google-user-registration-service/";
    const std::string games = "/google-play-games-user-registration-service/";
    const std::string apple = "/appleid-user-registration-service/";
    const std::string center = "/apple-game-center-user-registration-service/";
    const std::string facebook = "/facebook-user-registration-service/";
    const std::string signature =
        R"( {"publicKeyUrl":"u","signature":"c2ln","salt":"","timestamp":18446744073709551615,"teamPlayerId":"p"})";
    const std::string instant = R"( {"facebookSignedPlayerInfo":"t","facebookSignedAsid":"a",)"
                                R"("facebookSignedAssociatedAppsAsid":[{"appId":"1","signature":"s"}]})";
    const Case cases[] = {
        {Make<GoogleIdToken>("c", "t"), google + R"(registration/app/idtoken {"idToken":"t"})",
         google + R"(connect/app/idtoken {"idToken":"t"})",
         google + R"(connect/app/evaluation/idtoken {"idToken":"t"})"},
        {Make<GooglePlayGamesAuthenticator>("c", Make<Codes>()),
         games + R"(registration/app/authCode {"googleAuthCode":"c&1"})",
         games + R"(connect/app/authCode {"googleAuthCode":"c&2"})",
         games + "connect/app/evaluation/authCode?googleAuthCode=c&3 "},
        {Make<AppleIdToken>("c", "t", nullptr, "Ada"),
         apple + R"(registration/app/identitytoken {"identityToken":"t","firstName":"Ada","lastName":null})",
         apple + R"(connect/app/identitytoken {"identityToken":"t"})",
         apple + R"(connect/app/evaluation/identitytoken {"identityToken":"t"})"},
        {Make<AppleIdToken>("c", "t", Make<Codes>(false)),
         apple + R"(registration/app/authorizationcode {"authorizationCode":"c&1","firstName":null,"lastName":null})",
         apple + R"(connect/app/identitytoken {"identityToken":"t"})",
         apple + R"(connect/app/evaluation/identitytoken {"identityToken":"t"})"},
        {Make<AppleIdToken>("c", "t", Make<Codes>(true)),
         apple + R"(registration/app/authorizationcode {"authorizationCode":"c&1","firstName":null,"lastName":null})",
         apple + R"(connect/app/authorizationcode {"authorizationCode":"c&2"})",
         apple + R"(connect/app/evaluation/identitytoken {"identityToken":"t"})"},
        {Make<AppleGameCenterAuthenticator>("c", GameCenterSignature{"u", "sig", "", ~std::uint64_t(), "p"}),
         center + "registration/app/signature" + signature, center + "connect/app/signature" + signature,
         center + "connect/app/evaluation/signature" + signature},
        {Make<FacebookAccessToken>("c", "t"), facebook + R"(registration/app/accesstoken {"facebookAccessToken":"t"})",
         facebook + R"(v2/connect/app/accesstoken {"facebookAccessToken":"t"})",
         facebook + R"(v2/connect/app/evaluation/accesstoken {"facebookAccessToken":"t"})"},
        {Make<FacebookLimitedLoginToken>("c", "t"), facebook + R"(registration/app/openid {"facebookOpenIdToken":"t"})",
         facebook + R"(v2/connect/app/openid {"facebookOpenIdToken":"t"})",
         facebook + R"(v2/connect/app/evaluation/openid {"facebookOpenIdToken":"t"})"},
        {Make<FacebookSignedRequest>("c", "t"),
         facebook + R"(registration/app/signedrequest {"facebookSignedRequest":"t"})",
         facebook + R"(v2/connect/app/signedrequest {"facebookSignedRequest":"t"})",
         facebook + R"(v2/connect/app/evaluation/signedrequest {"facebookSignedRequest":"t"})"},
        {Make<FacebookInstantGamesSignedRequest>("c", "t", "a", std::vector<AssociatedApp>{{"1", "s"}}),
         facebook + "registration/app/instant-games/signedrequest" + instant,
         facebook + "connect/app/instant-games/signedrequest" + instant,
         facebook + "connect/app/evaluation/instant-games/signedrequest" + instant},
    };
    Begin();
    std::set<std::string> traces;
    for (const auto& [authenticator, registration, connect, evaluation] : cases) {
        AnswerRegistration();
        const auto registered = Settle(Facade()->RegisterAsync(authenticator)).Value();
        EXPECT_EQ(registered.LoginToken, "login-SECRET-1");
        EXPECT_TRUE(registered.IsFirstRegistration);
        EXPECT_THAT(TakeCalls(false), ElementsAre(registration));

        _service.Server.Answer({.Status = 204});
        Settle(Facade()->ConnectAsync(authenticator)).Rethrow();
        _service.Server.Answer({.Body = R"({"connectAvailable":true,"connectType":1})"});
        const auto result = Settle(Facade()->EvaluateConnectAsync(authenticator)).Value();
        EXPECT_TRUE(result.ConnectAvailable);
        EXPECT_EQ(result.ConnectType, ConnectType::Link);
        EXPECT_THAT(TakeCalls(true), ElementsAre(connect, evaluation));
        traces.insert(LastTrace());
    }
    EXPECT_THAT(traces, ElementsAre("apple_game_center_user_evaluate_with_signature_call",
                                    "apple_user_evaluate_connect_with_id_token_call",
                                    "facebook_user_evaluate_connect_with_access_token_call",
                                    "facebook_user_evaluate_connect_with_instant_games_call",
                                    "facebook_user_evaluate_connect_with_limited_login_token_call",
                                    "facebook_user_evaluate_connect_with_signed_request_call",
                                    "google_play_games_user_evaluate_with_google_auth_code_call",
                                    "google_user_evaluate_connect_with_id_token_call"));
}

TEST_F(CredentialTests, OneThatTheHostDoesNotOfferFailsItsRegistration) {
    _service.Restart();
    const auto registration = Facade()->RegisterAsync(Make<GoogleIdToken>("c", "t"));
    EXPECT_THROW(Settle(registration).Rethrow(), NotSupportedError);
}

TEST_F(CredentialTests, OnlySomeRefusalsAreTriedOnceMore) {
    const auto codes = Make<Codes>();
    const auto games = Make<GooglePlayGamesAuthenticator>("c", codes);
    Refuse("20110");
    AnswerRegistration();
    Settle(Facade()->RegisterAsync(games)).Rethrow();
    EXPECT_EQ(codes->Count, 2);

    struct Case {
        Ref<const IAuthenticator> Authenticator;
        std::vector<const char*> Codes;
        std::string Exception;
    };
    const Case cases[] = {
        {games, {"20110", "20110"}, "GoogleInvalidGrantException"},
        {games, {"18201"}, "UserDoesNotExistException"},
        {Make<FacebookAccessToken>("c", "t"), {"20100", "10103"}, "FacebookApiErrorException"},
        {Make<FacebookAccessToken>("c", "t"), {"20101"}, "FacebookInvalidAuthenticationException"},
        {Make<FacebookLimitedLoginToken>("c", "t"), {"20100"}, "RetryableFacebookErrorException"},
        {Make<GoogleIdToken>("c", "t"), {"10200"}, "ConnectedWithDifferentGoogleAccountException"},
        {Make<AppleIdToken>("c", "t"), {"20100"}, "TokenMalformedException"},
        {Make<AppleGameCenterAuthenticator>("c", GameCenterSignature{}),
         {"18103"},
         "InvalidApplePlayerSignatureException"},
        {Make<ExternalToken>("c", "t"), {"-315003"}, "UserStatusInactiveException"},
    };
    for (const auto& [authenticator, refusals, exception] : cases) {
        for (const auto* code : refusals) {
            Refuse(code);
        }
        const auto failure = Settle(Facade()->RegisterAsync(authenticator)).Error();
        ASSERT_TRUE(As<UserServiceApiException>(failure)) << exception;
        EXPECT_EQ(As<UserServiceApiException>(failure)->TypeName(), exception);
    }

    Begin();
    Refuse("20100");
    EXPECT_THROW(Settle(Facade()->ConnectAsync(Make<FacebookAccessToken>("c", "t"))).Rethrow(),
                 UserServiceApiException);
}

TEST_F(CredentialTests, HostsOfOtherSignInsCallTheServicesThemselves) {
    const auto http = _service.Get<IHttpService>();
    const auto call = [&](std::span<const ErrorCode> errors, const Credential& credential) {
        AnswerRegistration();
        Settle(Make<CredentialRegistrationApi>(_service.Server.Address(), http, http, errors, "app")
                   ->RegisterAsync(credential, {}))
            .Rethrow();
    };
    call(SteamErrors, SteamSessionTicket("t"));
    call(UlvinErrors, UlvinAccessToken("t", CredentialCall::Register));
    EXPECT_THAT(TakeCalls(false),
                ElementsAre(R"(/steam-user-registration-service/registration/app/sessionTicket {"sessionTicket":"t"})",
                            R"(/ulvin-user-registration-service/registration {"accessToken":"t"})"));
}

TEST_F(CredentialTests, DevicesAndExternalTokensLeadToTheGuestOfTheInstallation) {
    const std::string device = R"("clientTypeName":"c","guid":")" +
                               _service.Get<DeviceGuidProvider>()->GetDeviceGuid() +
                               R"(","androidId":"android-id","idForAdvertiser":null)";
    const std::string registration = "/mobile-user-registration-service/migration/registration/android {" + device;
    const auto answer = [&](const std::string& token) {
        _service.Server.Answer({.Body = R"({"loginToken":"l","installationToken":")" + token + R"("})"});
    };
    const auto tokens = _service.Get<IInstallationTokenProvider>();

    // Logs in without a token, with one that the server has forgotten, and with one that it knows.
    answer("guest-SECRET-1");
    Settle(Facade()->RegisterAsync(Make<InstallationTokenOrDeviceId>("c"))).Rethrow();
    Refuse("user_does_not_exist");
    answer("guest-SECRET-2");
    Settle(Facade()->RegisterAsync(Make<InstallationTokenOrDeviceId>("c"))).Rethrow();
    answer("guest-SECRET-3");
    Settle(Facade()->RegisterAsync(Make<InstallationTokenOrDeviceId>("c"))).Rethrow();
    // Logs in as the device's player. The installation token is sent, too.
    answer("guest-SECRET-4");
    Settle(Facade()->RegisterAsync(Make<StandaloneUserAuthenticator>("c"))).Rethrow();
    const auto returning = [](const std::string& token) {
        return std::string(TestUserService::ReturnPath) + R"( {"installationToken":")" + token + R"("})";
    };
    EXPECT_THAT(TakeCalls(false),
                ElementsAre(registration + R"(,"installationToken":null})", returning("guest-SECRET-1"),
                            registration + R"(,"installationToken":null})", returning("guest-SECRET-2"),
                            registration + R"(,"installationToken":"guest-SECRET-3"})"));

    answer("guest-SECRET-5");
    Settle(Facade()->RegisterAsync(Make<ExternalToken>("c", "t"))).Rethrow();
    EXPECT_EQ(Settle(tokens->GetInstallationToken()).Value(), "guest-SECRET-5");
    _service.Server.TakeCalls();

    answer("guest-SECRET-5");
    _service.AnswerLogin("session-SECRET-1");
    Settle(_service.LogIn()).Rethrow();
    _service.Server.TakeCalls();
    _service.Server.Answer({});
    Settle(Facade()->ForceLinkConnectAsync(Make<StandaloneUserAuthenticator>("c"))).Rethrow();
    EXPECT_THAT(TakeCalls(true),
                ElementsAre("/mobile-user-registration-service/secure/android/forceLink {" + device + "}"));
}

TEST_F(CredentialTests, AFacebookPlayerGoesOnAsAGuestWhenTheHostSaysSo) {
    Restart(true);
    const auto log = [&](bool fallback) {
        const auto facebook = Make<FacebookAccessToken>("c", "t");
        facebook->FallbackRequired = fallback;
        facebook->FallbackTokenRecoveryRequired = !fallback;
        facebook->RefreshTokenTtlSec = 60;
        _service.AnswerLogin("session-SECRET-1");
        Settle(_service.Get<IUserServiceFacade>()->LogoutAsync()).Rethrow();
        return Settle(_service.Get<IUserServiceFacade>()->LoginAsync(facebook));
    };
    constexpr auto facebook = "/facebook-user-registration-service/registration/app/accesstoken";
    const HttpAnswer registered{.Body = R"({"loginToken":"l"})"};

    // There is no fallback token yet.
    _service.Server.Answer(registered, facebook);
    log(true).Rethrow();

    _service.Server.Answer(registered, facebook);
    _service.Server.Answer({.Body = R"({"installationToken":"fallback-SECRET-1"})"},
                           "/installation-id-user-registration-service/public/v1/recover");
    log(false).Rethrow();
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Settle(_service.Get<FacebookFallbackTokenProvider>()->GetInstallationToken()).Value(),
              "fallback-SECRET-1");

    _service.AnswerReturn("fallback-SECRET-2");
    log(true).Rethrow();
    EXPECT_EQ(_service.Context()->RefreshToken->ExpirationTimeUtc, _service.Server.Clock->UtcNow() + Seconds(60));
    // The installation's own guest is somebody else.
    EXPECT_EQ(Settle(_service.Get<IInstallationTokenProvider>()->GetInstallationToken()).Value(), std::nullopt);

    // Facebook can be asked again. The guest's time limit must not apply to the new session.
    _service.Server.Answer(registered, facebook);
    _service.AnswerLogin("session-SECRET-2");
    Settle(_service.Get<IUserServiceFacade>()->LoginAsync(Make<FacebookAccessToken>("c", "another"))).Rethrow();
    _service.AnswerRenewal("session-SECRET-3");
    Settle(_service.Get<IAuthorizationFacade>()->RefreshSessionTokenAsync()).Rethrow();
    EXPECT_GT(_service.Context()->RefreshToken->ExpirationTimeUtc, _service.Server.Clock->UtcNow() + Seconds(60));
}

TEST_F(CredentialTests, ARecoveryIsTracedUnlessItIsGivenUp) {
    Begin();
    const auto api = _service.Get<InstallationTokenUserRegistrationServiceApi>();
    _service.Server.Answer({.Body = "{}"});
    EXPECT_THROW(Settle(api->RecoverInstallationTokenAsync({})).Rethrow(), InvalidServerResponseException);
    EXPECT_EQ(LastTrace(), "installation_token_user_recover_installation_token_call_failed");

    _service.Server.AnswerLater();
    CancellationSource givingUp;
    const auto recovery = api->RecoverInstallationTokenAsync(givingUp.Token());
    Workers::WaitUntilQuiet();
    givingUp.Cancel();
    EXPECT_TRUE(Settle(recovery).IsCancelled());
    EXPECT_EQ(LastTrace(), "");
}

// Earlier versions stored the fallback token unencrypted.
TEST_F(CredentialTests, AFallbackTokenLeavesThePlainStorage) {
    constexpr auto key = "UserService.FacebookFallbackToken";
    const auto file = _service.Folder.Path / key;
    const auto start = [&] {
        Files::Write(file, R"("plain-SECRET-1")");
        return Make<FacebookFallbackTokenProvider>(
            Make<FacebookFallbackTokenStorage>(_service.Secrets, _service.Records));
    };
    const auto token = [](const Ref<FacebookFallbackTokenProvider>& tokens) {
        return Settle(tokens->GetInstallationToken()).Value();
    };

    _service.Settings->CanWrite = false;
    EXPECT_EQ(token(start()), "plain-SECRET-1");
    EXPECT_TRUE(Files::Exists(file));

    _service.Settings->CanWrite = true;
    EXPECT_EQ(token(start()), "plain-SECRET-1");
    EXPECT_FALSE(Files::Exists(file));
    EXPECT_EQ(Settle(_service.Secrets->GetAsync(key)).Value(), "plain-SECRET-1");

    Settle(start()->StoreInstallationToken("new-SECRET-2")).Rethrow();
    EXPECT_FALSE(Files::Exists(file));
    EXPECT_EQ(token(start()), "new-SECRET-2");

    Settle(start()->RemoveInstallationToken()).Rethrow();
    EXPECT_FALSE(Files::Exists(file));

    // Another version has moved the token already and left the plain copy behind, which is out of date by now.
    Settle(_service.Secrets->SetAsync("FacebookFallbackToken.Migration.Completed", "true")).Rethrow();
    EXPECT_EQ(token(start()), std::nullopt);
    EXPECT_FALSE(Files::Exists(file));
}

}  // namespace UserService
