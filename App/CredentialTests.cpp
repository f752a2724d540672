/*
 * Checks that a player keeps one account on the back end through linking, a change of phone,
 * restarts and failed calls. The fixture builds a container with the app's network and user
 * services and points it at a test back end that lives as long as the test. Start and Stop replace
 * the container alone, so accounts carry over as they do when an app is restarted. Await steps the
 * game until a task is done, and the log-in helpers build on it.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestBackend.h"
#include "Base/Testing/Settle.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Attribution/LaunchLinkClient.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/FileSystem/FileSystemInstaller.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Network/NetworkInstaller.h"
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"
#include "Kavo/Core/Testing/TestAccountProvider.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Kavo/Core/UserService/UserServiceInstaller.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/IRegistrationFacade.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace App {

using namespace UserService;
using testing::ElementsAre;

namespace {

class Codes final : public Object, public IAppleAuthCodeProvider {
public:
    Task<std::string> GetAuthCodeAsync(CancellationToken) override { return ReadyTask(std::string("ada")); }
    bool ApplyConnect() const override { return true; }
};

}  // namespace

// The game's accounts on the back end.
class CredentialTests : public testing::Test {
protected:
    CredentialTests() { Start(); }
    ~CredentialTests() override { Stop(); }

    // The back end's URL goes into the container, so _backend has to exist by now. Stop comes
    // before a second call, because this overwrites _scope without disposing it.
    void Start() {
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        builder.Install<FileSystemInstaller>();
        builder.Install(SecureStorageInstaller{"0123456789abcdef"});
        builder.RegisterInstance(Make<ServerConfig>(_backend.Server->Url())).As<IServerConfig>();
        builder.Register<LaunchLinkClient>(Lifetime::Singleton).As<IAttributionClient>();
        builder.Install<NetworkInstaller>();
        builder.Install<UserServiceInstaller>();
        _scope = builder.Build();
        _users = _scope->Resolve<IUserServiceFacade>();
    }
    // The step after Dispose gives work that the scope has just ended a chance to finish before
    // the next Start or the end of the test.
    void Stop() {
        _scope->Dispose();
        _game.Step(0.1);
    }

    // Tasks move on as the game is stepped: at most 100 steps of 0.1, ten seconds of game time.
    // Value throws the error of a failed task, which the EXPECT_THROW checks rely on.
    template <class T>
    T Await(Task<T> task) {
        for (int i = 0; i < 100 && !task.IsFinished(); i++) {
            _game.Step(0.1);
        }
        return Outcome<T>(task.State()).Value();
    }
    // Returns the player's id.
    std::string LogIn(const Ref<const IAuthenticator>& authenticator) {
        Await(_users->LogoutAsync());
        Await(_users->LoginAsync(authenticator));
        return Await(_users->GetUserInfoAsync()).userId;
    }
    // _guest stands for whichever player the installation token leads to. Without the token the
    // next login makes a new player, as on a phone that has just got the game.
    std::string LogInAsNewGuest() {
        Await(_scope->Resolve<IInstallationTokenProvider>()->RemoveInstallationToken());
        return LogIn(_guest);
    }

    // Members are destroyed in reverse order, so the container and its services go before the back
    // end and the game.
    TestGame _game;
    const TestBackend _backend;
    const Ref<const IAuthenticator> _guest = Make<InstallationToken>(ClientTypeName);
    Ref<Resolver> _scope;
    Ref<IUserServiceFacade> _users;
};

TEST_F(CredentialTests, EachLeadsBackToThePlayerWhoLinkedIt) {
    const auto signIn = [](std::string type, Ref<IAuthenticator> credential) {
        return Make<TestAccountProvider>(std::move(type), ProviderSignInResult::Success(std::move(credential)));
    };
    // The passes share one back end, and the first check expects Link, so no credential may
    // already belong to a player of an earlier pass. The two Facebook entries have the same type
    // but different tokens.
    const Ref<IAccountProvider> providers[] = {
        signIn("googleId", Make<GoogleIdToken>(ClientTypeName, "ada")),
        signIn("googlePlayGamesId", Make<GooglePlayGamesAuthenticator>(ClientTypeName, Make<Codes>())),
        signIn("appleId", Make<AppleIdToken>(ClientTypeName, "ada", Make<Codes>())),
        signIn("appleGameCenterId",
               Make<AppleGameCenterAuthenticator>(ClientTypeName, GameCenterSignature{.TeamPlayerId = "ada"})),
        signIn("facebookId", Make<FacebookAccessToken>(ClientTypeName, "ada")),
        signIn("facebookId", Make<FacebookLimitedLoginToken>(ClientTypeName, "limited ada")),
    };
    const auto facade = _scope->Resolve<IRegistrationFacade>();
    for (const auto& provider : providers) {
        const auto type = provider->CredentialType();
        const auto credential = Await(provider->SignInAsync(SignInTrigger::User, {})).Authenticator;
        const auto ada = LogInAsNewGuest();
        EXPECT_EQ(Await(facade->EvaluateConnectAsync(credential)).ConnectType, ConnectType::Link) << type;
        Await(facade->ConnectAsync(credential));
        EXPECT_THAT(Await(_users->GetUserInfoAsync()).activeCredentialTypes, ElementsAre(type));
        // The player now has this credential, so evaluating it again fails instead of answering
        // Link.
        EXPECT_THROW(Await(facade->EvaluateConnectAsync(credential)), UserServiceApiException);

        // Another phone: the credential brings the player back, and the phone's guest is that player from then on.
        EXPECT_NE(LogInAsNewGuest(), ada);
        EXPECT_EQ(Await(facade->EvaluateConnectAsync(credential)).ConnectType, ConnectType::Merge);
        EXPECT_EQ(LogIn(credential), ada);
        // The player is logged in with this very credential, so linking it by force is refused.
        // The guest credential still leads to the second phone's new player, until the next line
        // moves it to the first one.
        EXPECT_THROW(Await(_users->ForceLinkConnectAsync(credential)), InvalidOperationError);
        Await(_users->ForceLinkConnectAsync(_guest));
        EXPECT_EQ(LogIn(_guest), ada);
    }
}

// Three paths, ten failures and two ways to start make 60 attempts with one guest. A different id
// after one of them would mean that the failure had cost the account.
TEST_F(CredentialTests, NoFailureCostsAGuestTheAccount) {
    const auto player = LogInAsNewGuest();
    const std::string registration = "/installation-id-user-registration-service";
    const std::string login = "/login-service/v2/login";
    const std::string renewal = "/login-service/v2/refresh";
    for (const auto& path : {registration, login, renewal}) {
        for (const Backend::Failure& failure : std::vector<Backend::Failure>{
                 {.status = 500},
                 {.status = 401},
                 {.status = 404},
                 {.status = 400, .code = "10101"},
                 {.status = 400, .code = "10102"},
                 {.status = 400, .code = "10104"},
                 {.status = 400, .code = "10116"},
                 {.status = 400, .code = "10117"},
                 {.cut = true},
                 {.seconds = -1},
             }) {
            // The first pass restarts with the session of the last login still in place. The
            // second logs out before the restart, so the login has to do without that session.
            for (const bool isRenewable : {true, false}) {
                if (!isRenewable) {
                    Await(_users->LogoutAsync());
                }
                Stop();
                Start();
                auto order = failure;
                order.path = path;
                order.calls = 9;
                _backend.Server->Fail(order);
                CancellationSource limit;
                // This does not go through Await, because the attempt may fail and its result does
                // not matter. After nine seconds the cancel and one short step have to finish it,
                // even if no answer has come.
                const auto attempt = _users->LoginAsync(_guest, limit.Token());
                _game.Step(9);
                limit.Cancel();
                _game.Step(0.1);
                EXPECT_TRUE(attempt.IsFinished());
                // Failures that are left over would also hit the login below and the later passes.
                _backend.Server->ForgetFailures();
                Await(_users->LoginAsync(_guest));
                EXPECT_EQ(Await(_users->GetUserInfoAsync()).userId, player)
                    << path << " " << failure.status << " " << failure.code;
            }
        }
    }
}

}  // namespace App
