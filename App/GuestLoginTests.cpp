#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace App {

using testing::ElementsAre;
using testing::StartsWith;

// Starts the game several times against one back end, beginning with a new installation.
class GuestLoginTests : public testing::Test {
protected:
    GuestLoginTests() {
        SkipWelcomeRound();
        AcceptTerms();
    }

    // Starts and ends the game. Returns what its log says about the player.
    std::string Start(double seconds = 1) {
        // Captured from the beginning, because a quick answer is there before the scope is made.
        const Annalo::CapturedLog log;
        const auto coroutines = LiveCoroutines();
        const auto root = Make<RootLifetimeScope>(_backend.Server->Url());
        _game.Step(seconds);
        EXPECT_TRUE(_game.World->Find("kavo-ui-screen-lobby"));
        TestApp::End(_game, _backend, *root, coroutines);
        std::string said;
        for (const auto& line : log.Lines()) {
            const std::string_view tag = "|GuestSessionAuthenticator|";
            if (const auto at = line.find(tag); at != std::string::npos) {
                said = line.substr(at + tag.size());
            }
        }
        return said;
    }

    TestGame _game;
    const TestBackend _backend;
};

TEST_F(GuestLoginTests, AnInstallationIsTheSamePlayerUntilTheServerForgets) {
    const auto first = Start();
    ASSERT_THAT(first, StartsWith("A new player: "));
    EXPECT_EQ(Start(), "Player " + first.substr(14));
    Files::DeleteFolder(_backend.Folder.Path);
    const auto second = Start();
    EXPECT_THAT(second, StartsWith("A new player: "));
    EXPECT_NE(second, first);
}

TEST_F(GuestLoginTests, WithoutALoginThereIsStillALobby) {
    // A new installation gives the server ten seconds, as it may know the player.
    _backend.Server->Fail({.calls = 1000, .seconds = -1});
    Start(10.5);
    _backend.Server->ForgetFailures();
    for (const Backend::Failure& failure : std::vector<Backend::Failure>{
             {.calls = 1000, .status = 500},
             {.calls = 1000, .status = 400, .code = "10102"},
             {.calls = 1000, .cut = true},
             {.calls = 1000, .seconds = 3},
             {.calls = 1000, .seconds = -1},
             {.path = "/consents", .calls = 1000, .status = 500},
             {.path = "/consents/public/tos", .calls = 1000, .status = 403, .code = "10108"},
         }) {
        _backend.Server->Fail(failure);
        EXPECT_THAT(Start(), testing::Not(testing::HasSubstr("layer")));
        _backend.Server->ForgetFailures();
    }
    // The player was registered when only the consents failed, so he isn't new any more.
    EXPECT_THAT(Start(), StartsWith("Player "));
}

// Not even the most detailed log, which helps to look for a fault, may contain a token.
TEST(SecretsTests, NoTokenStandsInTheLogAtAnyLevel) {
    TestApp app;
    const Annalo::CapturedLog log(Annalo::LogLevel::Trace);
    std::set<std::string> tokens;
    const auto note = [&] {
        const auto session = app.Resolve<UserService::IAuthorizationContextProvider>()->AuthorizationContext();
        const auto guest = app.Resolve<UserService::IInstallationTokenProvider>()->GetInstallationToken();
        ASSERT_TRUE(session->SessionToken && session->RefreshToken && guest.IsFinished());
        tokens.insert({session->SessionToken->Value, session->RefreshToken->Value,
                       Outcome<std::optional<std::string>>(guest.State()).Value().value_or("")});
    };
    app.Game.Step(3);
    note();
    // The server has forgotten the session, which is renewed.
    app.Backend.Server->Fail({.path = "/login-service/me", .calls = 1, .status = 401});
    auto profile = app.Resolve<UserService::IUserServiceFacade>()->GetUserInfoAsync();
    app.Game.Step(1);
    EXPECT_TRUE(profile.IsFinished());
    note();
    EXPECT_GT(tokens.size(), 3u);
    EXPECT_FALSE(tokens.contains(""));
    for (const auto& line : log.Lines()) {
        for (const auto& token : tokens) {
            EXPECT_THAT(line, testing::Not(testing::HasSubstr(token)));
        }
    }
    EXPECT_GT(log.Lines().size(), 10u);
}

}  // namespace App
