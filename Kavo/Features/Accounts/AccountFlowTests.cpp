#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"

#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Testing/TestAccountProvider.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Accounts/AccountLinkController.h"
#include "Kavo/Features/Accounts/AutoLinkAccountsController.h"
#include "Kavo/Features/Accounts/Restore/AccountRestoreFlowController.h"
#include "Kavo/Features/UserProfile/Testing/TestUserProfile.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Accounts {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Links final : Object, IAccountLinkingService {
    Task<LinkResult> LinkAsync(Ref<IAccountProvider> provider, SignInTrigger, CancellationToken token) override {
        Asked.push_back(provider->CredentialType());
        co_await Attached(Answered.Task(), token);
        co_return LinkResult{.Kind = Result};
    }
    std::vector<std::string> Take() { return std::exchange(Asked, {}); }

    CompletionSource<> Answered;
    LinkResultKind Result = LinkResultKind::Linked;
    std::vector<std::string> Asked;
};

struct Linked final : Object, ILinkedCredentialTypes {
    Event<>& Changed() override { return _changed; }
    bool Contains(const std::string& type) const override { return Types.contains(type); }
    std::set<std::string> Types;

private:
    Event<> _changed;
};

struct Restores final : Object, IAccountRestoreService, IAppRestartCommand, IUserStateSync {
    void Request(std::string type, Ref<UserService::IAuthenticator>, RestoreTrigger trigger) override {
        Done.push_back(type + " " + std::string(Enums::Name(trigger)));
    }
    Task<RestoreResult> ExecutePendingAsync(CancellationToken) override { return ReadyTask(RestoreResult()); }
    void Execute() override { Done.emplace_back("restart"); }
    bool HasRestoredInSession() const override { return false; }
    bool HasReachedServer() const override { return true; }
    Task<> SyncAsync(CancellationToken token) override {
        Done.emplace_back("sync");
        return Delay(ServerSeconds, std::move(token));
    }
    Task<bool> TrySyncPartitionAsync(std::string, CancellationToken) override { return ReadyTask(true); }
    double ServerSeconds = 0;
    std::vector<std::string> Done;
};

}  // namespace

class AccountFlowTests : public testing::Test {
protected:
    static Ref<TestAccountProvider> Provider(std::string type, bool isAutomatic) {
        auto provider = Make<TestAccountProvider>(std::move(type), ProviderSignInResult::NotAvailable());
        provider->Automatic = isAutomatic;
        return provider;
    }
    bool IsAskedToRestore() { return static_cast<bool>(_popups.Game.World->Find("_restoreButton")); }

    const Ref<TestAccountProvider> _playGames = Provider("playGames", true);
    const Ref<TestAccountProvider> _gameCenter = Provider("gameCenter", true);
    const Ref<TestAccountProvider> _google = Provider("google", false);
    TestPopups _popups{[this](ContainerBuilder& builder) {
        builder.Register<Links>(Lifetime::Singleton).As<IAccountLinkingService>();
        builder.Register<Linked>(Lifetime::Singleton).As<ILinkedCredentialTypes>();
        builder.Register<Restores>(Lifetime::Singleton)
            .As<IAccountRestoreService, IAppRestartCommand, IUserStateSync>();
        builder.Register<UserProfile::TestUserProfile>(Lifetime::Singleton).As<UserProfile::IUserProfileService>();
        builder.Register<UserProfile::TestFacebookPictures>(Lifetime::Singleton)
            .As<UserProfile::TestFacebookPictures, UserProfile::IFacebookProfilePictureLoader>();
        builder.Register<TestLogin>(Lifetime::Singleton).As<ILoginStateProvider>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<ApplicationStateMonitor>(Lifetime::Singleton).As<IAsyncApplicationStateMonitor>();
        builder.Register<PendingRestoreAccount>(Lifetime::Singleton);
        builder.Register<AutoRestoreSkipStore>(Lifetime::Singleton);
        builder.RegisterFactory<FacebookAccountProvider>(
            [](Resolver&) { return Make<FacebookAccountProvider>(nullptr); });
        for (const auto& provider : {_playGames, _gameCenter, _google}) {
            builder.RegisterInstance(provider).As<IAccountProvider>();
        }
    }};
    const Ref<Links> _links = _popups.Resolve<Links>();
    const Ref<Linked> _linked = _popups.Resolve<Linked>();
    const Ref<Restores> _restores = _popups.Resolve<Restores>();
    const Ref<AutoRestoreSkipStore> _skipped = _popups.Resolve<AutoRestoreSkipStore>();
};

TEST_F(AccountFlowTests, LoginsLinkWhatNeedsNoQuestion) {
    const auto login = _popups.Resolve<TestLogin>();
    _linked->Types = {"gameCenter"};
    _popups.Root->Execute<AutoLinkAccountsController>();
    Window::Current().Pause();
    Window::Current().Resume();
    EXPECT_THAT(_links->Take(), IsEmpty()) << "Nobody is logged in.";
    for (int i = 0; i < 3; i++) {
        login->Succeed("ada");
    }
    EXPECT_THAT(_links->Take(), ElementsAre("playGames"));
    _links->Answered.TryComplete();
    _popups.Game.StepFrame();
    EXPECT_THAT(_links->Take(), ElementsAre("playGames")) << "Once for all logins meanwhile.";

    // Play Games now belongs to another account, so the player is asked to restore that one.
    _links->Result = LinkResultKind::BelongsToOtherUser;
    _linked->Types = {};
    _skipped->Skip("gameCenter");
    login->Succeed("ada");
    _popups.Game.Step(1);
    EXPECT_THAT(_links->Take(), ElementsAre("playGames"));
    _popups.Game.Tap("_restoreButton");
    _popups.Game.Step(1);
    EXPECT_THAT(_restores->Done, ElementsAre("sync", "playGames AutoLink", "restart"));
    EXPECT_FALSE(_skipped->IsSkipped("playGames"));
}

TEST_F(AccountFlowTests, WhoChoosesAnotherAccountIsNotLedBack) {
    _linked->Types = {"playGames", "google"};
    _links->Result = LinkResultKind::BelongsToOtherUser;
    _links->Answered.TryComplete();
    const auto link = _popups.Root->ExecuteAndWaitResultAsync<AccountLinkController>(_google);
    // Meanwhile the game finds another account through Game Center, but makes no offer of its own.
    _popups.Root->Execute<AutoLinkAccountsController>();
    _popups.Resolve<TestLogin>()->Succeed("ada");
    _popups.Game.Step(1);
    EXPECT_EQ(_links->Take().back(), "gameCenter");
    EXPECT_TRUE(IsAskedToRestore());
    // The server doesn't answer, so the restart waits only a few seconds for the progress to be sent.
    _restores->ServerSeconds = 1000;
    _popups.Game.Tap("_restoreButton");
    _popups.Game.Step(1);
    EXPECT_THAT(_restores->Done, ElementsAre("sync"));
    _popups.Game.Step(5);
    EXPECT_THAT(_restores->Done, ElementsAre("sync", "google Settings", "restart"));
    EXPECT_FALSE(link.IsFinished());
    EXPECT_TRUE(_skipped->IsSkipped("playGames"));
    _skipped->Skip("playGames");
    _skipped->Skip("appleId");
    EXPECT_EQ(Preferences::Current().Text("AutoRestoreSkipCredentialTypes"), "playGames,appleId");
    EXPECT_FALSE(_skipped->IsSkipped("play"));
    EXPECT_FALSE(_skipped->IsSkipped(""));
}

TEST_F(AccountFlowTests, OnlyAFailureIsWorthAPopup) {
    _links->Answered.TryComplete();
    for (const auto& [result, isTold] : std::initializer_list<std::pair<LinkResultKind, bool>>{
             {LinkResultKind::Linked, false},
             {LinkResultKind::AlreadyLinked, false},
             {LinkResultKind::Canceled, false},
             {LinkResultKind::NotAvailable, false},
             {LinkResultKind::NotLoggedIn, true},
             {LinkResultKind::Failed, true},
         }) {
        _links->Result = result;
        const auto link = _popups.Root->ExecuteAndWaitResultAsync<AccountLinkController>(_google);
        _popups.Game.Step(1);
        EXPECT_EQ(!link.IsFinished(), isTold) << Enums::Name(result);
        if (isTold) {
            _popups.Game.Tap("_actionButton");
            _popups.Game.Step(1);
            EXPECT_TRUE(link.IsFinished());
        }
    }
}

TEST_F(AccountFlowTests, AFacebookPlayerIsKnownWithoutHisPictureToo) {
    const Annalo::CapturedLog log;
    _links->Answered.TryComplete();
    _links->Result = LinkResultKind::Linked;
    const auto profile = _popups.Resolve<UserProfile::TestUserProfile>();
    for (const auto& error : {std::exception_ptr(), std::make_exception_ptr(IoError("no picture"))}) {
        _popups.Resolve<UserProfile::TestFacebookPictures>()->Error = error;
        profile->Name = "of before";
        EXPECT_TRUE(
            _popups.Root->ExecuteAndWaitResultAsync<AccountLinkController>(_popups.Resolve<FacebookAccountProvider>())
                .IsFinished());
        EXPECT_EQ(profile->Name, "") << "Nobody has signed in with Facebook here.";
    }
    EXPECT_EQ(log.Lines().size(), 1u);
}

}  // namespace Kavo::Features::Accounts
