/*
 * Plays account linking and restoring against a test back end, with a fake sign-in provider that
 * answers as "ada" until a test changes its result. Start() builds a new app scope, while the back
 * end, recorded analytics, restart counter and pending restore stay in the fixture and outlive it.
 * Restore tests call BeginWithTwoAccounts(), which leaves a request pending, then Restore() before
 * LogIn(), as the app does, and compare the player's id, stored coins and restarts. The helpers
 * start a task, step the game's clock and then read the result.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestBackend.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Accounts/AccountLinkingService.h"
#include "Kavo/Core/Accounts/AccountRestoreService.h"
#include "Kavo/Core/Accounts/AccountsInstaller.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Attribution/LaunchLinkClient.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/FileSystem/FileSystemInstaller.h"
#include "Kavo/Core/Login/LoginInstaller.h"
#include "Kavo/Core/Login/LoginService.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Network/NetworkInstaller.h"
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"
#include "Kavo/Core/Testing/TestAccountProvider.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/UserService/UserServiceInstaller.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"

namespace App {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Counts the restarts asked for but carries none out; the tests call Start() where the app would
// begin anew.
struct Restarts final : Object, IAppRestartCommand {
    void Execute() override { Count++; }
    int Count = 0;
};

}  // namespace

// Tests a player with two phones, and what happens to the account on each. To the back end a phone is an installation
// token, which BecomeNewPhone() removes.
class AccountTests : public testing::Test {
protected:
    AccountTests() { Start(); }
    ~AccountTests() override { _scope->Dispose(); }

    // Builds the app scope anew, as a restart does, but doesn't log in yet.
    void Start() {
        if (_scope) {
            _scope->Dispose();
        }
        // Does the part of AppScopeController::OnStart(), which these tests don't run: after
        // Build() a service could already have read the old data.
        if (HasPendingWipe()) {
            AppStorage::ApplyPendingUserDataWipe();
        }
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        builder.Install<FileSystemInstaller>();
        builder.Install(SecureStorageInstaller{"0123456789abcdef"});
        builder.RegisterInstance(Make<ServerConfig>(_backend.Server->Url())).As<IServerConfig>();
        builder.Register<LaunchLinkClient>(Lifetime::Singleton).As<IAttributionClient>();
        builder.Register<ApplicationStateMonitor>(Lifetime::Singleton).As<IAsyncApplicationStateMonitor>();
        builder.Register<TestRoomProgress>(Lifetime::Singleton).As<IFeatureRoomProgressProvider>();
        builder.RegisterInstance(_analytics).As<ITechAnalyticsSender>();
        builder.RegisterInstance(_restarts).As<IAppRestartCommand>();
        builder.RegisterInstance(_google).As<IAccountProvider>();
        builder.RegisterInstance(_pending);
        builder.Install<NetworkInstaller>();
        builder.Install<UserServiceInstaller>();
        builder.Install<LoginInstaller>();
        builder.Install<AccountsInstaller>();
        _scope = builder.Build();
        _login = _scope->Resolve<LoginService>();
    }
    // Logs in and returns the player's id; empty if that fails.
    std::string LogIn() {
        _login->StartLogin({});
        _game.Step(2);
        return _login->IsLoggedIn() ? _scope->Resolve<IUserDataProvider>()->UserId() : "";
    }
    // Removes the token before the logout, then starts and logs in anew. Without a token the
    // server takes the phone for an unknown one and makes an account, so the id differs from the
    // one before. A logout alone keeps the token and thus the player, as logInAgain shows in the
    // last test.
    std::string BecomeNewPhone() {
        _game.Step(0.1);
        auto removal = _scope->Resolve<UserService::IInstallationTokenProvider>()->RemoveInstallationToken();
        _game.Step(0.1);
        EXPECT_TRUE(removal.IsFinished());
        auto logout = _scope->Resolve<UserService::IUserServiceFacade>()->LogoutAsync();
        _game.Step(0.1);
        EXPECT_TRUE(logout.IsFinished());
        Start();
        return LogIn();
    }
    LinkResult Link(double seconds = 1) {
        auto link = _scope->Resolve<IAccountLinkingService>()->LinkAsync(_google, SignInTrigger::Automatic, {});
        _game.Step(seconds);
        return Outcome<LinkResult>(link.State()).Value();
    }
    RestoreResult Restore() {
        auto restore = _scope->Resolve<IAccountRestoreService>()->ExecutePendingAsync({});
        // Longer than the service's own time limit, so a silent server ends in the error "timeout"
        // and not in an unfinished task.
        _game.Step(16);
        return Outcome<RestoreResult>(restore.State()).Value();
    }
    static bool HasPendingWipe() { return Preferences::Current().Has(AppStorage::PendingUserDataWipeKey); }
    // Makes two accounts: the first has the credential, the second is on this phone.
    void BeginWithTwoAccounts() {
        _ada = LogIn();
        ASSERT_EQ(Link().Kind, LinkResultKind::Linked);
        _guest = BecomeNewPhone();
        ASSERT_NE(_guest, _ada);
        // The credential "ada" went to the first account above, so the second can't have it. The
        // answer carries the authenticator with which that first account can be restored.
        const auto link = Link();
        ASSERT_EQ(link.Kind, LinkResultKind::BelongsToOtherUser);
        _scope->Resolve<IAccountRestoreService>()->Request("googleId", link.RestoreAuthenticator,
                                                           RestoreTrigger::AutoLink);
        // Marks the second account's progress: the coins must stay if a restore fails and be gone
        // once _ada is here.
        _scope->Resolve<IKeyValueStorage>()->Set("wallet/coins", 7);
        Start();
        _analytics->Take();
    }
    // Empty if the key is missing, so EXPECT_FALSE(Coins()) asks for a wiped store; a stored 0
    // wouldn't pass.
    std::optional<int> Coins() { return _scope->Resolve<IKeyValueStorage>()->TryGet<int>("wallet/coins"); }

    static constexpr auto MovePath = "/installation-id-user-registration-service/public/v1/connect/force";

    TestGame _game;
    const TestBackend _backend;
    const Ref<TestAnalytics> _analytics = Make<TestAnalytics>();
    const Ref<Restarts> _restarts = Make<Restarts>();
    const Ref<PendingRestoreAccount> _pending = Make<PendingRestoreAccount>();
    const Ref<TestAccountProvider> _google = Make<TestAccountProvider>(
        "googleId", ProviderSignInResult::Success(Make<UserService::GoogleIdToken>(ClientTypeName, "ada")));
    Ref<Resolver> _scope;
    Ref<LoginService> _login;
    std::string _ada;
    std::string _guest;
};

TEST_F(AccountTests, LinkingTellsHowItWentOnceForEachOutcome) {
    EXPECT_EQ(Link().Kind, LinkResultKind::NotLoggedIn);
    EXPECT_THAT(_google->Asked, testing::IsEmpty());
    LogIn();
    EXPECT_EQ(Link().Kind, LinkResultKind::Linked);
    EXPECT_TRUE(IsLinked(*_scope->Resolve<ILinkedCredentialTypes>(), *_google));
    EXPECT_EQ(Link().Kind, LinkResultKind::AlreadyLinked);
    _analytics->Take();

    const Annalo::CapturedLog log;
    // The account is linked by now, yet the provider's error comes back, so the provider is asked
    // in this state too.
    _google->Result = ProviderSignInResult::Failed(nullptr, "no_play_services");
    EXPECT_EQ(Link().ErrorCode, "no_play_services");
    // The same failure again adds no second event, which ElementsAre() below would notice.
    Link();
    EXPECT_THAT(_analytics->Take(),
                ElementsAre(StartsWith(R"(ACCOUNT_LINK_RESULT {"CredentialType":"googleId","Trigger":"automatic",)"
                                       R"("Result":"failed","ErrorCode":"no_play_services")")));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Link googleId failed: no_play_services")));
}

TEST_F(AccountTests, AnotherAccountTakesThePlaceOfTheOneHere) {
    BeginWithTwoAccounts();
    EXPECT_EQ(Restore().Kind, RestoreResultKind::Restored);
    // The restore just marks the wipe. The coins go in the Start() below, between the old scope
    // and the new one.
    EXPECT_TRUE(HasPendingWipe());
    EXPECT_THAT(_analytics->Take(), ElementsAre(HasSubstr(R"("Trigger":"auto_link","Result":"restored")")));
    Start();
    // _pending outlives the scope, so this shows that the restore has used up its request.
    EXPECT_EQ(Restore().Kind, RestoreResultKind::NothingPending);
    EXPECT_EQ(LogIn(), _ada);
    EXPECT_FALSE(Coins());
    EXPECT_EQ(_restarts->Count, 0);
}

TEST_F(AccountTests, ProgressIsNeverWrittenOverAnotherAccount) {
    BeginWithTwoAccounts();
    {
        const Annalo::CapturedLog log;
        // The server moves the installation, but its answers get lost.
        _backend.Server->Fail({.path = MovePath, .calls = 100, .cut = true});
        EXPECT_EQ(Restore().Kind, RestoreResultKind::Failed);
        _backend.Server->ForgetFailures();
    }
    // Without an answer the phone can't know of the move, so the guest's progress must stay for
    // now.
    EXPECT_FALSE(HasPendingWipe());
    // The server now answers with _ada, while the coins here are still the guest's. The login has
    // to stop and ask for a restart, and _ada gets in after the Start() below, without the coins.
    EXPECT_EQ(LogIn(), "") << "Nothing may sync yet.";
    EXPECT_EQ(_restarts->Count, 1);
    Start();
    EXPECT_EQ(LogIn(), _ada);
    EXPECT_FALSE(Coins());
    EXPECT_EQ(_restarts->Count, 1);
}

TEST_F(AccountTests, WhatFailsLeavesTheAccountAsItWas) {
    BeginWithTwoAccounts();
    {
        const Annalo::CapturedLog log;
        // Here the server refuses instead of moving the installation, unlike with a cut answer, so
        // the guest can log in again.
        _backend.Server->Fail({.path = MovePath, .calls = 100, .status = 500});
        EXPECT_EQ(Restore().Kind, RestoreResultKind::Failed);
        _backend.Server->ForgetFailures();
    }
    EXPECT_EQ(LogIn(), _guest);
    EXPECT_EQ(Coins(), 7);
    EXPECT_EQ(_restarts->Count, 0);

    // The server carries out the move late, when the game no longer waits for it.
    const auto moved = [](Ref<UserService::IUserServiceFacade> users, Ref<UserService::IAuthenticator> ada) -> Task<> {
        // Both objects come as parameters, which the coroutine keeps. Captures would go with the
        // lambda at the end of the statement.
        co_await users->LoginAsync(std::move(ada));
        // Ties this installation to the account just logged in, _ada's, while the phone still
        // stores the guest's coins.
        co_await users->ForceLinkConnectAsync(Make<UserService::InstallationToken>(ClientTypeName));
        co_await users->LogoutAsync();
    }(_scope->Resolve<UserService::IUserServiceFacade>(), _google->Result.Authenticator);
    _game.Step(1);
    ASSERT_EQ(moved.Status(), TaskStatus::Completed);
    Start();
    EXPECT_EQ(LogIn(), "") << "Nothing may sync yet.";
    Start();
    EXPECT_EQ(LogIn(), _ada);
    EXPECT_FALSE(Coins());
}

TEST_F(AccountTests, WhoSignsInAgainWithANewAccountKeepsHisOwn) {
    BeginWithTwoAccounts();
    // The first sign-in has expired by now, and the player chooses another account.
    _backend.Server->Fail({.path = "/login-service/v2/login", .status = 401, .code = "10104"});
    _google->Result = ProviderSignInResult::Success(Make<UserService::GoogleIdToken>(ClientTypeName, "nobody"));
    // The server refuses the stored sign-in, so the provider is asked again and gives "nobody". No
    // account has that credential, so the guest keeps the phone.
    EXPECT_EQ(Restore().ErrorCode, "nothing_to_restore");
    EXPECT_EQ(LogIn(), _guest);
    EXPECT_EQ(Coins(), 7);
    // Had the restore made an account for "nobody", this would be BelongsToOtherUser.
    EXPECT_EQ(Link().Kind, LinkResultKind::Linked) << "It is still free.";
}

// Play Games is asked for a new sign-in after the player has seen the offer. By then it may give an account that the
// server doesn't know.
TEST_F(AccountTests, WhoIsSomebodyNewToThePlatformByThenKeepsHisOwn) {
    BeginWithTwoAccounts();
    _pending->Set({"googleId", Make<UserService::GoogleIdToken>(ClientTypeName, "nobody"), RestoreTrigger::AutoLink});
    EXPECT_EQ(Restore().ErrorCode, "nothing_to_restore");
    EXPECT_EQ(LogIn(), _guest);
    EXPECT_EQ(Coins(), 7);
}

TEST_F(AccountTests, ASilentServerKeepsNobodyFromHisGame) {
    BeginWithTwoAccounts();
    _backend.Server->Fail({.calls = 100, .seconds = -1});
    EXPECT_EQ(Restore().ErrorCode, "timeout");
    _backend.Server->ForgetFailures();
    EXPECT_EQ(LogIn(), _guest);
    EXPECT_EQ(Coins(), 7);
    // Linking from the settings ends after a while, too, because the player can't close the settings meanwhile.
    _backend.Server->Fail({.calls = 100, .seconds = -1});
    EXPECT_EQ(Link(16).ErrorCode, "timeout");
}

TEST_F(AccountTests, OnlyItsOwnRefusalCostsAnInstallationItsAccount) {
    const auto player = LogIn();
    // Returns who gets in after a login under the given failure and a further start without it.
    const auto logInAgain = [&](Backend::Failure failure) {
        const Annalo::CapturedLog log;
        auto logout = _scope->Resolve<UserService::IUserServiceFacade>()->LogoutAsync();
        _game.Step(0.1);
        Start();
        _backend.Server->Fail(std::move(failure));
        LogIn();
        _backend.Server->ForgetFailures();
        Start();
        return LogIn();
    };
    // This refusal comes from the login, not from the registration, so the token stays and brings
    // back the same player.
    EXPECT_EQ(logInAgain({.path = "/login-service/v2/login", .status = 401, .code = "10104"}), player);
    // Here the registration service itself calls the token invalid. The phone gives it up, and the
    // next login makes a new account.
    EXPECT_NE(logInAgain({.path = "/installation-id-user-registration-service/public/v1/registration/refresh",
                          .status = 400,
                          .code = "invalid_installation_token"}),
              player);
}

}  // namespace App
