#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Base/Http.h"
#include "Base/Testing/Settle.h"
#include "Base/Uri.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Core/Login/ILinkedCredentialTypes.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using testing::HasSubstr;

// What players do with their accounts, by taps in the whole game.
class PlayerAccountTests : public testing::Test {
protected:
    ~PlayerAccountTests() override { _transport->Dispose(); }

    void Tap(const std::string& path) {
        _game.Tap(path);
        _game.Step(1);
    }
    void EnterLobby() {
        _game.Step(1);
        Tap("_acceptButton");
        _game.Step(2);
        ASSERT_TRUE(_app.IsInLobby());
    }
    void OpenSignIn(const std::string& button) {
        Tap("_settingsButton");
        Tap("_saveProgressButton");
        Tap(button + "/_button");
    }
    void SignIn(const std::string& button, const std::string& name) {
        OpenSignIn(button);
        TypeName(name);
    }
    void TypeName(const std::string& name) {
        Tap("AccountNameDialog/Panel/_name");
        Engine::Screen::Current().Pointers().Type(name);
        _game.Step(0.1);
        Tap("AccountNameDialog/Panel/_signInButton");
    }
    // Sends what the browser sends when the player presses the page's button.
    void Press(std::string url) {
        const auto send = [](Ref<HttpTransport> transport, std::string address) -> Task<int> {
            const auto reply = co_await transport->Send({.Method = "POST", .Url = std::move(address)});
            co_return reply->Status();
        };
        auto sent = send(_transport, std::move(url));
        for (int i = 0; i < 1000 && !sent.IsFinished(); i++) {
            _game.StepFrame();
        }
        EXPECT_EQ(Settle(sent).Value(), 200);
    }
    std::string Player() const { return _app.Resolve<IUserDataProvider>()->UserId(); }
    std::string Coins() const {
        return _game.World->Find("kavo-ui-screen-lobby/_coinsBalance")->FindInChildren<Label>()->Text;
    }
    std::string LatestPage() const { return _game.Data.Device->OpenedUrls.back(); }

    TestApp _app{TestPlayer::Unasked};
    TestGame& _game = _app.Game;
    const Ref<HttpTransport> _transport = Make<HttpTransport>(_game.Clock, _game.Clock);
};

TEST_F(PlayerAccountTests, ASavedGameIsFoundAgainOnAnotherPhone) {
    EnterLobby();
    const auto player = Player();
    SignIn("_facebook", "ada");
    EXPECT_TRUE(_app.Resolve<ILinkedCredentialTypes>()->Contains("facebookId"));
    EXPECT_TRUE(_game.World->Find("_facebook/_button/_connected")->IsActiveSelf());
    EXPECT_EQ(_game.World->Find("_facebook/_button/Company")->Get<Label>()->Text, "Facebook");
    EXPECT_FALSE(_game.World->Find("Connect/_apple")->IsActiveSelf());
    Tap("kavo-ui-popup-myaccount-var/_closeButton");
    Tap("kavo-ui-popup-settings-var/_closeButton");

    // This sign-in belongs to another account, and the player can only go on with that.
    SignIn("_google", "anna");
    // By the time of the restart her sign-in has run out: she is asked again, before the game can show a popup.
    _app.Backend.Server->Fail({.path = "/login-service/v2/login", .status = 401, .code = "10104"});
    Tap("_restoreButton");
    TypeName("anna");
    // A player who has accepted the terms on this phone isn't asked again.
    _game.Step(6);
    EXPECT_TRUE(_app.IsInLobby());
    EXPECT_NE(Player(), player);
    EXPECT_EQ(Coins(), "123,456");
}

TEST_F(PlayerAccountTests, TheServerHasAnAccountAsThePlayerLeftIt) {
    const Annalo::CapturedLog log;
    EnterLobby();
    _game.Step(10);
    const auto copy = _app.Backend.Folder.Path / "kavo-user-state" / (Player() + ".json");
    SignIn("_google", "anna");
    // Without the change of the account, the game would send this balance a little later.
    _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->Set(SkuId::Coins, 77777);
    Tap("_restoreButton");
    _game.Step(6);
    EXPECT_EQ(Coins(), "123,456");
    EXPECT_THAT(Files::Read(copy), HasSubstr("77777"));
}

TEST_F(PlayerAccountTests, WhoBacksOutOfASignInIsWhereHeWas) {
    const auto isAsked = [&] { return static_cast<bool>(_game.World->Find("AccountNameDialog")); };
    EnterLobby();
    OpenSignIn("_google");
    EXPECT_TRUE(isAsked());
    Tap("AccountNameDialog/Panel/_closeButton");
    EXPECT_FALSE(isAsked());
    Tap("_facebook/_button");
    EXPECT_TRUE(isAsked());
    _app.Restart();
    _game.Step(3);
    EXPECT_FALSE(isAsked());
    EXPECT_TRUE(_app.IsInLobby());
}

TEST_F(PlayerAccountTests, ADeletedAccountCanBeBroughtBack) {
    const Annalo::CapturedLog log;
    EnterLobby();
    Tap("_settingsButton");
    Tap("_aboutButton");
    Tap("_deleteAccountButton");
    const auto player = Player();
    EXPECT_THAT(LatestPage(), HasSubstr("delete-account/" + player));
    Press(LatestPage());
    // The game learns of the deleted account with its next call.
    Tap("kavo-ui-popup-about/_closeButton");
    Tap("_supportButton");
    _game.Step(20);
    EXPECT_TRUE(_game.World->Find("_contactSupportButton"));
    Tap("_contactSupportButton");
    _game.Step(5);
    EXPECT_THAT(LatestPage(), HasSubstr("log_id=1002&contact_area=Settings&user_id=" + player));
    Press(_app.Backend.Server->Url() + "support/restore/" + player);
    _app.Restart();
    _game.Step(5);
    EXPECT_TRUE(_app.IsInLobby());
    EXPECT_FALSE(_game.World->Find("_contactSupportButton"));
    EXPECT_EQ(Player(), player);
    EXPECT_THAT(log.Lines(), testing::Not(testing::Contains(HasSubstr("Unhandled"))));
}

TEST_F(PlayerAccountTests, ARefusedVersionWaitsForItsUpdate) {
    const Annalo::CapturedLog log;
    EnterLobby();
    _app.Backend.Server->Fail({.path = "/login-service/v2", .calls = 1000, .status = 403, .code = "10108"});
    for (int start = 0; start < 2; start++) {
        _app.Restart();
        _game.Step(5);
        EXPECT_FALSE(_app.IsInLobby());
        Tap("kavo-ui-force-update-popup/_actionButton");
        EXPECT_THAT(LatestPage(), HasSubstr("/store/apps/details?id="));
    }
    _app.Backend.Server->ForgetFailures();
    _app.Restart();
    _game.Step(5);
    EXPECT_TRUE(_app.IsInLobby());
}

// The player has a new phone, on which she is signed in with Play Games.
TEST(AutomaticLinkTests, APlayerIsAskedToGoOnWithTheAccountThatSheHas) {
    TestApp app(TestPlayer::Unasked, "anna");
    const auto isAsked = [&] { return static_cast<bool>(app.Game.World->Find("_restoreButton")); };
    const auto coins = [&] {
        return app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins);
    };
    app.Game.Step(2);
    app.Game.Tap("_acceptButton");
    app.Game.Step(2);
    EXPECT_TRUE(isAsked());
    {
        const Annalo::CapturedLog log;
        app.Backend.Server->Fail(
            {.path = "/installation-id-user-registration-service/public/v1/connect/force", .calls = 9, .status = 500});
        app.Game.Tap("_restoreButton");
        app.Game.Step(15);
        app.Backend.Server->ForgetFailures();
    }
    // The offer can't be declined. If it came again at each start, she could never play.
    EXPECT_FALSE(isAsked());
    app.Restart();
    app.Game.Step(2);
    EXPECT_FALSE(isAsked());
    EXPECT_TRUE(app.IsInLobby());
    EXPECT_NE(coins(), 123456);
}

}  // namespace App
