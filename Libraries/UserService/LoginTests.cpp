/*
 * Plays whole logins against a scripted server and checks what the caller, the server and the
 * storage get to see. A test lays out the server's answers by path, logs in and compares the paths
 * taken with the expected order, such as register and login for a new guest or renew for a
 * returning one. Restart stands for a new start of the game, and the clock can be moved and the
 * storage made to fail. In these tests LogIn yields true when a guest was registered and false
 * when a known one came back.
 */
#include <gmock/gmock.h>

#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/Testing/TestUserService.h"
#include "Libraries/UserService/UserServiceFacade.h"

namespace UserService {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Logs in as a guest in different states of the device and of the server.
class LoginTests : public testing::Test {
protected:
    // Registers a guest and logs him in.
    void Begin() {
        _service.AnswerRegistration("guest-SECRET-1");
        _service.AnswerLogin("session-SECRET-1");
        EXPECT_TRUE(Settle(_service.LogIn()).Value());
        // Empties the record, so that a test sees only the requests made after this.
        _service.TakePaths();
    }
    std::string StoredToken() {
        return Settle(_service.Secrets->GetAsync(TestUserService::InstallationTokenKey)).Value().value_or("");
    }

    TestUserService _service;
};

TEST_F(LoginTests, ANewGuestIsRegisteredOnceAndComesBack) {
    _service.AnswerRegistration("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-1");
    EXPECT_TRUE(Settle(_service.LogIn()).Value());
    EXPECT_EQ(StoredToken(), "guest-SECRET-1");
    EXPECT_EQ(_service.Context()->UserReferenceId, "reference");

    const auto calls = _service.Server.TakeCalls();
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[0]->Body, "");
    EXPECT_FALSE(calls[0]->Headers.Has("Authorization"));
    // The body is compared as text, so the order of the fields counts too. The time zone is copied
    // from the request itself, because its value isn't fixed here; at() throws if it's missing.
    EXPECT_EQ(calls[1]->Body,
              R"({"clientType":"static-android","clientVersion":"1.2","clientLanguage":"en","timeZone":")" +
                  std::string(Json::Parse(calls[1]->Body).at("timeZone").as_string()) +
                  R"(","platformType":"android","containerType":"app","marketType":"googleplay",)"
                  R"("loginToken":"login-SECRET-1"})");

    // The guest is logged in already, so nothing is asked.
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.TakePaths(), IsEmpty());

    // After a restart the stored session doesn't count as logged in until it's renewed, which
    // takes a single request.
    _service.Restart();
    EXPECT_FALSE(_service.Get<IAuthorizationContextProvider>()->IsLoggedIn(false));
    _service.AnswerRenewal("session-SECRET-2");
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.TakePaths(), ElementsAre("renew"));
    EXPECT_EQ(_service.Context()->SessionToken->Value, "session-SECRET-2");
}

TEST_F(LoginTests, ARefusedRenewalBeginsAnewUnlessThePlayerIsShutOut) {
    // More than one entry in Paths also means that the login succeeds. KeepsSession then refers to
    // the new session, otherwise to the old one that couldn't be renewed.
    struct Case {
        const char* Code;
        std::vector<std::string> Paths;
        bool KeepsSession;
    };
    // There are three outcomes: a new login with the installation's token, a failure that removes
    // the session (10102, 10118, 10119) and a failure that leaves it (10103, 10108).
    const Case cases[] = {
        {"10104", {"renew", "return", "login"}, true},  // an unknown token
        {"10101", {"renew", "return", "login"}, true},  // an expired one
        {"10102", {"renew"}, false},                    // banned
        {"10118", {"renew"}, false},                    // suspended
        {"10119", {"renew"}, false},                    // in maintenance
        {"10103", {"renew"}, true},                     // restricted
        {"10108", {"renew"}, true},                     // an old version of the game
        {"10105", {"renew", "return", "login"}, true},  // another data center
        {"10999", {"renew", "return", "login"}, true},  // anything else
    };
    for (const auto& [code, paths, keepsSession] : cases) {
        TestUserService service;
        service.AnswerRegistration("guest-SECRET-1");
        service.AnswerLogin("session-SECRET-1");
        Settle(service.LogIn()).Rethrow();
        service.Restart();
        service.TakePaths();

        service.Refuse(TestUserService::RenewalPath, code);
        if (paths.size() > 1) {
            service.AnswerReturn("guest-SECRET-2");
            service.AnswerLogin("session-SECRET-2");
        }
        const auto login = Settle(service.LogIn());
        EXPECT_EQ(login.IsCompleted(), paths.size() > 1) << code;
        EXPECT_EQ(service.TakePaths(), paths) << code;
        EXPECT_EQ(service.Context()->RefreshToken.has_value(), keepsSession) << code;
        if (login.IsFailed()) {
            const auto* error = As<UserServiceApiException>(login.Error());
            ASSERT_TRUE(error);
            EXPECT_EQ(error->SupportToken, "support");
        }
    }
}

TEST_F(LoginTests, ARenewalThatMaySucceedLaterKeepsTheSession) {
    Begin();
    _service.Restart();
    // All four statuses run against the same session. The next "renew" is possible only if the
    // failure before has left it in place.
    for (const int status : {408, 429, 500, 503}) {
        _service.Server.Answer({.Status = status}, TestUserService::RenewalPath);
        EXPECT_TRUE(Settle(_service.LogIn()).IsFailed()) << status;
        EXPECT_THAT(_service.TakePaths(), ElementsAre("renew"));
    }
    // Without the installation's token, another login would make a new player.
    Settle(_service.Get<IInstallationTokenProvider>()->RemoveInstallationToken()).Rethrow();
    // In the table above, 10105 leads to a new login. Here it has to fail, and the refresh token
    // stays for a later try.
    _service.Refuse(TestUserService::RenewalPath, "10105");
    EXPECT_TRUE(Settle(_service.LogIn()).IsFailed());
    EXPECT_THAT(_service.TakePaths(), ElementsAre("renew"));
    EXPECT_TRUE(_service.Context()->RefreshToken);
}

TEST_F(LoginTests, AnExpiredLoginTokenIsTriedThreeTimes) {
    for (int i = 0; i < 3; i++) {
        // Only the first round registers. By then the installation token is stored, so the second
        // and third rounds return with it, which makes six requests in all.
        i == 0 ? _service.AnswerRegistration("guest-SECRET-1") : _service.AnswerReturn("guest-SECRET-1");
        _service.Refuse(TestUserService::LoginPath, "10101");
    }
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), LoginTokenExpiredException);
    EXPECT_THAT(_service.TakePaths(), ElementsAre("register", "login", "return", "login", "return", "login"));
}

TEST_F(LoginTests, WhoWasAwayForTooLongBeginsAnotherSession) {
    Begin();
    _service.Restart();
    // One second more than a day. No "renew" may follow, because the clock alone shows that the
    // refresh token has run out.
    _service.Server.Clock->Advance(Seconds(86401));
    _service.AnswerReturn("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-2");
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.TakePaths(), ElementsAre("return", "login"));
    const auto events = Halcy::Beatwell::Abstractions::BeatwellManager::Instance().Events();
    // The manager is shared by the whole process, so the list may hold other events too. The cast
    // gives null for those of another type, and they are skipped.
    EXPECT_TRUE(std::ranges::any_of(events, [](const auto& event) {
        const auto* trace = dynamic_cast<const TraceEvent*>(event.get());
        return trace && trace->Type == "refresh_token_expired_event";
    }));
}

TEST_F(LoginTests, ALoginWithoutTokensFailsAndLeavesTheSession) {
    Begin();
    _service.Server.Answer({.Body = R"({"sessionId":"1"})"}, "/login-service/me");
    EXPECT_THROW(Settle(_service.Get<IUserServiceFacade>()->GetUserInfoAsync()).Rethrow(),
                 InvalidServerResponseException)
        << "Whose session is it?";
    // Makes the session due for renewal. Right after a login, LogIn would ask nothing and the
    // answer below would go unused.
    _service.Server.Clock->Advance(Seconds(600));
    _service.Server.Answer({.Body = R"({"userReferenceId":"somebody"})"}, TestUserService::RenewalPath);
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), InvalidServerResponseException);
    // The answer named somebody else but had no tokens, so nothing of it may be taken over.
    EXPECT_EQ(_service.Context()->UserReferenceId, "reference");

    _service.Server.Answer({}, TestUserService::RenewalPath);
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), InvalidServerResponseException);
}

TEST_F(LoginTests, AnInstallationThatTheServerForgotRegistersAgain) {
    Begin();
    Settle(_service.Get<IUserServiceFacade>()->LogoutAsync()).Rethrow();
    _service.Refuse(TestUserService::ReturnPath, "user_blocked");
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), UserBlockedException);
    // The installation token is a number instead of a text. The whole answer is refused and must
    // not overwrite the stored token.
    _service.Server.Answer({.Body = R"({"loginToken":"login","installationToken":5})"}, TestUserService::ReturnPath);
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), InvalidServerResponseException);
    EXPECT_EQ(StoredToken(), "guest-SECRET-1");
    _service.TakePaths();

    // Of the refusals in this test, only this one leads to a registration. The blocked guest above
    // kept his token and got the error.
    _service.Refuse(TestUserService::ReturnPath, "user_does_not_exist");
    _service.AnswerRegistration("guest-SECRET-2");
    _service.AnswerLogin("session-SECRET-2");
    EXPECT_TRUE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.TakePaths(), ElementsAre("return", "register", "login"));
    EXPECT_EQ(StoredToken(), "guest-SECRET-2");
}

TEST_F(LoginTests, AReadErrorIsNoNewInstallation) {
    Begin();
    Settle(_service.Get<IUserServiceFacade>()->LogoutAsync()).Rethrow();
    _service.Restart();
    // If a store that can't be read counted as an empty one, the guest would be registered anew
    // and his token replaced. So the login must stop before its first request.
    _service.Settings->CanRead = false;
    EXPECT_THROW(Settle(_service.LogIn()).Rethrow(), IoError);
    EXPECT_THAT(_service.TakePaths(), IsEmpty());

    _service.Settings->CanRead = true;
    _service.AnswerReturn("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-2");
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
}

TEST_F(LoginTests, ATokenThatCannotBeDecryptedIsSetAside) {
    // Written past the encryption, so reading it as a secret fails. Begin must still be able to
    // register, and the old text moves to another key.
    _service.Settings->Texts[TestUserService::InstallationTokenKey] = "of another key";
    Begin();
    EXPECT_EQ(StoredToken(), "guest-SECRET-1");
    EXPECT_THAT(_service.Settings->Texts, IsSupersetOf({std::pair<const std::string, std::string>(
                                              "InstallationTokenStorageKey.unreadable", "of another key")}));
}

TEST_F(LoginTests, WhatCannotBeStoredHoldsForThisRun) {
    _service.Settings->CanWrite = false;
    Begin();
    Settle(_service.Get<IUserServiceFacade>()->LogoutAsync()).Rethrow();
    _service.AnswerReturn("guest-SECRET-1");
    _service.AnswerLogin("session-SECRET-2");
    EXPECT_FALSE(Settle(_service.LogIn()).Value());
    EXPECT_THAT(_service.TakePaths(), ElementsAre("return", "login"));

    // The token was held only in memory here, so removing it must clear that copy too.
    const auto tokens = _service.Get<IInstallationTokenProvider>();
    Settle(tokens->RemoveInstallationToken()).Rethrow();
    EXPECT_EQ(Settle(tokens->GetInstallationToken()).Value(), std::nullopt);
}

TEST_F(LoginTests, ForceLinkingNeedsASessionAndTellsARefusal) {
    const auto facade = _service.Get<IUserServiceFacade>();
    const auto link = [&] { return Settle(facade->ForceLinkConnectAsync(Make<InstallationToken>("static-android"))); };
    EXPECT_THROW(link().Rethrow(), InvalidOperationError);
    EXPECT_THROW(Settle(facade->GetUserInfoAsync()).Rethrow(), InvalidOperationError);

    Begin();
    constexpr auto path = "/installation-id-user-registration-service/public/v1/connect/force";
    _service.Server.Answer({}, path);
    link().Rethrow();
    const auto call = _service.Server.TakeCalls().at(0);
    // The credential was made with a client type only. The token in the body is the stored one.
    EXPECT_EQ(call->Body, R"({"installationToken":"guest-SECRET-1"})");
    EXPECT_EQ(call->Headers.Get("Authorization"), "Bearer session-SECRET-1");
    _service.Refuse(path, "merge_disabled");
    EXPECT_THROW(link().Rethrow(), AccountConnectUnavailableException);
    // A Google token isn't accepted for force linking, even with a session.
    EXPECT_THROW(Settle(facade->ForceLinkConnectAsync(Make<GoogleIdToken>("static-android", "id"))).Rethrow(),
                 InvalidOperationError);
}

}  // namespace UserService
