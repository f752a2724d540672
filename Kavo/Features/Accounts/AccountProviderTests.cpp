/*
 * Runs the ways to sign in against fake platforms, whose answers are plain fields that a test
 * changes between sign-ins. The fakes share a base that holds these fields and counts how often
 * the player would have been asked. A field keeps its value until the test sets it again, so the
 * order of the steps within a test matters. Many results are compared as one short text, which
 * joins the kind of the result with the token and the error code.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Features/Accounts/AppleGameCenter/AppleGameCenterAccountProvider.h"
#include "Kavo/Features/Accounts/AppleSignIn/AppleSignInAccountProvider.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/Accounts/GooglePlayGames/GooglePlayGamesAccountProvider.h"
#include "Kavo/Features/Accounts/GoogleSignIn/GoogleSignInAccountProvider.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Accounts {

using testing::Contains;
using testing::HasSubstr;

namespace {

// What a platform answers in a test.
struct Platform {
    template <class T>
    Task<T> Answer(T value) {
        // Counts before the answer is chosen, so that refused and cancelled sign-ins count as
        // well.
        Asked++;
        return Error ? FailedTask<T>(Error) : ReadyTask(std::move(value));
    }
    bool IsSignedIn = false;
    std::string Token = "token";
    // While this is set, it goes before the value, and each answer fails with it until the test
    // sets it back to null.
    std::exception_ptr Error;
    int Asked = 0;
};

struct Google final : Object, Platform, IGoogleSignInAdapter {
    bool IsPlatformSupported() const override { return true; }
    Task<std::string> SignInAsync(CancellationToken) override { return Answer(Token); }
};

struct Apple final : Object, Platform, IAppleSignInAdapter {
    bool IsPlatformSupported() const override { return true; }
    Task<AppleSignInCredentials> SignInAsync(CancellationToken) override {
        return Answer(AppleSignInCredentials{Token, Code});
    }
    std::string Code = "code";
};

struct Facebook final : Object, Platform, IFacebookSdkGateway {
    bool IsInitialized() const override { return true; }
    std::string AccessToken() const override { return Token; }
    std::optional<FacebookSdkProfile> LimitedProfile() const override { return std::nullopt; }
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    std::optional<FacebookSdkToken> SilentToken() const override {
        // The id and the missing name differ from what LoginAsync gives, so a test can tell which
        // of the two ways was taken.
        return IsSignedIn ? std::optional(FacebookSdkToken{"silent", "7", ""}) : std::nullopt;
    }
    Task<std::string> GetProfileNameAsync(CancellationToken) override { return ReadyTask(std::string("Ada")); }
    Task<FacebookSdkToken> LoginAsync(CancellationToken) override {
        return Answer(FacebookSdkToken{Token, "8", "Bob"});
    }
};

struct PlayGames final : Object, Platform, IGooglePlayGamesAdapter {
    bool IsPlatformSupported() const override { return true; }
    Task<bool> AuthenticateAsync(CancellationToken) override { return Answer(IsSignedIn); }
    Task<std::string> RequestServerSideAccessAsync(CancellationToken) override {
        // Takes one code from the front at each call: "ab" gives "a" and leaves "b", the next call
        // gives "b", and later ones give an empty text. The check for empty comes first because
        // substr(1) throws on an empty string.
        return ReadyTask(Codes.empty() ? "" : std::exchange(Codes, Codes.substr(1)).substr(0, 1));
    }
    std::string Codes;
};

struct GameCenter final : Object, Platform, IGameCenterAdapter {
    bool IsPlatformSupported() const override { return true; }
    bool IsAuthenticated() const override { return IsSignedIn; }
    std::string TeamPlayerId() const override { return Token; }
    // Stays open until the test completes Authentication, so that it can outlast the provider's
    // wait. It doesn't go through Answer, whose tasks are finished from the start, and so has to
    // count by itself.
    Task<> AuthenticateAsync() override {
        Asked++;
        return Authentication.Task();
    }
    Task<UserService::GameCenterSignature> FetchIdentityAsync(CancellationToken) override {
        // Error affects only this step here, not the authentication before it.
        return Error ? FailedTask<UserService::GameCenterSignature>(Error)
                     : ReadyTask(UserService::GameCenterSignature{.Signature = "signature"});
    }
    CompletionSource<> Authentication;
};

// Signs in and describes the result, as "Success token" or "Failed no_credential".
std::string SignIn(AccountProvider& provider, SignInTrigger trigger = SignInTrigger::User) {
    const auto result = Settle(provider.SignInAsync(trigger, {})).Value();
    // The token and the code appear only if the result has them, so a cancelled sign-in reads just
    // "Canceled".
    return std::string(Enums::Name(result.Kind)) +
           (result.Authenticator ? " " + result.Authenticator->Token().value_or("") : "") +
           (result.ErrorCode ? " " + *result.ErrorCode : "");
}

}  // namespace

TEST(AccountProviderTests, WhatThePlatformsSayBecomesAResult) {
    const TestGame game;
    const auto google = Make<Google>();
    const auto provider = Make<GoogleSignInAccountProvider>(google);
    EXPECT_EQ(SignIn(*provider, SignInTrigger::Automatic), "NotAvailable");
    // This way to sign in isn't automatic, so the platform must not even be reached.
    EXPECT_EQ(google->Asked, 0);
    EXPECT_EQ(SignIn(*provider), "Success token");
    google->Error = std::make_exception_ptr(SignInError("no_credential", "Nobody has an account here"));
    EXPECT_EQ(SignIn(*provider), "Failed no_credential");
    google->Error = std::make_exception_ptr(OperationCanceled());
    EXPECT_EQ(SignIn(*provider), "Canceled");
    // An error of another type than SignInError brings no code, so only the kind is left in the
    // text.
    google->Error = std::make_exception_ptr(IoError("broken"));
    EXPECT_EQ(SignIn(*provider), "Failed");
    // The error has to go first, because Answer would prefer it to the empty token.
    google->Error = nullptr;
    google->Token = "";
    EXPECT_EQ(SignIn(*provider), "Failed empty_id_token");

    const auto apple = Make<Apple>();
    const auto appleProvider = Make<AppleSignInAccountProvider>(apple);
    EXPECT_EQ(SignIn(*appleProvider), "Success token");
    apple->Code = "";
    EXPECT_EQ(SignIn(*appleProvider), "Failed empty_authorization_code");
    // The code is still empty here. The provider looks at the identity token first, so that is the
    // error expected when both are missing.
    apple->Token = "";
    EXPECT_EQ(SignIn(*appleProvider), "Failed empty_identity_token");
    EXPECT_EQ(SignIn(*Make<AppleSignInAccountProvider>(Make<AppleSignInAdapterStub>())), "Failed");
}

TEST(AccountProviderTests, FacebookAsksNobodyWhoIsLoggedIn) {
    const TestGame game;
    const auto facebook = Make<Facebook>();
    const auto provider = Make<FacebookAccountProvider>(facebook);
    EXPECT_EQ(SignIn(*provider), "Success token");
    // The login's token carries name and id itself, while the silent one below has no name and
    // needs "Ada" from GetProfileNameAsync.
    EXPECT_EQ(provider->ProfileName() + provider->FacebookUserId(), "Bob8");
    facebook->IsSignedIn = true;
    EXPECT_EQ(SignIn(*provider), "Success silent");
    EXPECT_EQ(provider->ProfileName() + provider->FacebookUserId(), "Ada7");
    // The one login came from the first sign-in; the silent session added none.
    EXPECT_EQ(facebook->Asked, 1);
}

TEST(AccountProviderTests, PlayGamesGivesACodeWhenTheServerNeedsOne) {
    const TestGame game;
    const auto playGames = Make<PlayGames>();
    const auto provider = Make<GooglePlayGamesAccountProvider>(playGames);
    // Nobody is signed in yet, so the provider returns null, which becomes NotAvailable rather
    // than a failure.
    EXPECT_EQ(SignIn(*provider, SignInTrigger::Automatic), "NotAvailable");
    playGames->IsSignedIn = true;
    // The result is kept instead of described, as the authenticator in it is needed to ask for
    // codes.
    const auto signIn = Settle(provider->SignInAsync(SignInTrigger::Automatic, {})).Value();
    const auto& authenticator = dynamic_cast<UserService::GooglePlayGamesAuthenticator&>(*signIn.Authenticator);
    const auto code = [&] { return Settle(authenticator.AuthCodeProvider->GetAuthCodeAsync({})); };
    // Codes is empty, so both attempts of the provider come back with nothing.
    EXPECT_EQ(ErrorTypeOf(code().Error()), "GooglePlayGamesEmptyAuthCodeException");
    playGames->Codes = "ab";
    // Each request fetches a code of its own, so the second one must not see "a" again.
    EXPECT_EQ(code().Value(), "a");
    EXPECT_EQ(code().Value(), "b");
}

TEST(AccountProviderTests, GameCenterIsAskedOnceAndMayTakeItsTime) {
    TestGame game;
    const Annalo::CapturedLog log;
    const auto gameCenter = Make<GameCenter>();
    const auto authentication = Make<GameCenterAuthentication>(gameCenter);
    const auto provider = Make<AppleGameCenterAccountProvider>(authentication);
    auto signIn = provider->SignInAsync(SignInTrigger::Automatic, {});
    // The two steps lie on both sides of the limit of 30 seconds: after 29 the provider still
    // waits, after 31 it has given up.
    game.Step(29);
    EXPECT_FALSE(signIn.IsFinished());
    game.Step(2);
    EXPECT_EQ(Settle(signIn).Value().Kind, ProviderSignInResultKind::NotAvailable);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("timed out")));

    // After a restart of the app, the new provider waits for the same authentication.
    const auto next = Make<AppleGameCenterAccountProvider>(authentication);
    signIn = next->SignInAsync(SignInTrigger::Automatic, {});
    // Both changes are needed: completing the task ends the wait, but the outcome is read from
    // IsAuthenticated() afterwards.
    gameCenter->IsSignedIn = true;
    gameCenter->Authentication.TryComplete();
    game.StepFrame();
    EXPECT_EQ(Settle(signIn).Value().Kind, ProviderSignInResultKind::Success);
    // Still one, although two providers have waited: the second joined the task that the first had
    // started.
    EXPECT_EQ(gameCenter->Asked, 1);
    gameCenter->Token = "UnknownID";
    EXPECT_EQ(SignIn(*next), "Failed invalid_team_player_id");
    // The stub's authentication finishes at once without a player, so this needs no step of the
    // game's time.
    EXPECT_EQ(
        SignIn(*Make<AppleGameCenterAccountProvider>(Make<GameCenterAuthentication>(Make<GameCenterAdapterStub>()))),
        "NotAvailable");
}

}  // namespace Kavo::Features::Accounts
