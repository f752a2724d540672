/*
 * Tests how a refused version is stored, blocks the start and is let go again. The fixture uses
 * real storage and data providers, while the login, the restarts and the popups are replaced by
 * versions that a test controls. A restart of the app is played by disposing of the handler and
 * calling Start() again on the same store.
 */
#include <gtest/gtest.h>

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Features::HardDeprecation {

namespace {

// Only counts, so the test goes on after a restart and can tell one from many.
struct Restarts final : Object, IAppRestartCommand {
    void Execute() override { Count++; }
    int Count = 0;
};

}  // namespace

class HardDeprecationTests : public testing::Test {
protected:
    // The new handler reads what the last one stored. A test that calls this again has to dispose
    // of the old handler first, or both would react to the same login.
    Ref<HardDeprecationHandler> Start() {
        _popups.Game.Step(0.1);
        auto handler = _popups.Scope->Create<HardDeprecationHandler>();
        handler->Start();
        return handler;
    }

    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
        builder.Install<StorageInstaller>();
        builder.Install<DataProviderInstaller>();
        builder.Register<TestLogin>(Lifetime::Singleton).As<ILoginStateProvider>();
        builder.Register<Restarts>(Lifetime::Singleton).As<IAppRestartCommand>();
        builder.RegisterInstance(Make<ServerConfig>("http://server/")).As<IServerConfig>();
        builder.Register<WebPages>(Lifetime::Singleton);
    }};
    const Ref<TestLogin> _login = _popups.Resolve<TestLogin>();
    const std::exception_ptr _refused =
        std::make_exception_ptr(UserService::UnsupportedClientVersionException("Login", {}, {}));
    const Annalo::CapturedLog _log;
};

// The game is version 1.0.0.
TEST_F(HardDeprecationTests, AnUpdateEndsIt) {
    const auto stored = _popups.Resolve<IDataProviderFactory>()->GetDataProvider("local/HardDeprecation");
    // The game is blocked unless it is newer than the refused version: 1.0.0 is older than 1.0.10
    // and newer than 0.10. A refused "1" counts as 1.0.0.
    for (const auto& [refused, isBlocked] : std::initializer_list<std::pair<const char*, bool>>{
             {"1.0.0", true}, {"1", true}, {"1.0.10", true}, {"0.10", false}, {"", false}}) {
        stored->Set("unsupportedClientVersion", std::string(refused));
        const auto handler = Start();
        CancellationSource turn;
        const auto block = handler->BlockIfRequiredAsync(turn.Token());
        EXPECT_EQ(!block.IsFinished(), isBlocked) << refused;
        // Start() clears a refusal that no longer applies, so "0.10" is gone from the store
        // afterwards.
        EXPECT_EQ(stored->Get<std::string>("unsupportedClientVersion"), isBlocked ? refused : "");
        turn.Cancel();
        handler->Dispose();
    }
}

TEST_F(HardDeprecationTests, OneRefusalRestartsTheAppAndALoginLetsItGoOn) {
    auto handler = Start();
    // Being offline is no refusal: nothing is stored, and the start isn't held up.
    _login->Fail(std::make_exception_ptr(IoError("offline")));
    EXPECT_TRUE(handler->BlockIfRequiredAsync({}).IsFinished());
    // The first refusal stores 1.0.0 and restarts. The second finds that version already stored
    // and does nothing, and so does the third, whose handler has read it from the store. The count
    // stays at 1.
    _login->Fail(_refused);
    _login->AuthorizationFailed().Raise(LoginStatus::Failure(_refused));
    handler->Dispose();
    handler = Start();
    _login->Fail(_refused);
    EXPECT_EQ(_popups.Resolve<Restarts>()->Count, 1);

    const auto block = handler->BlockIfRequiredAsync({});
    _popups.Game.Step(1);
    for (int i = 0; i < 2; i++) {
        _popups.Game.Tap("_actionButton");
    }
    EXPECT_EQ(_popups.Game.Data.Device->OpenedUrls.size(), 2u);
    EXPECT_FALSE(block.IsFinished());
    _login->Succeed("ada");
    _popups.Game.Step(1);
    // The login cancels the handler's own source, not the caller's token, so the block returns
    // normally and the start can go on.
    EXPECT_EQ(block.Status(), TaskStatus::Completed);
    EXPECT_FALSE(_popups.Game.World->Find("_actionButton"));
}

// The refusal can't be stored, as on a full disk. If the game restarted, it would be refused and restart again.
TEST_F(HardDeprecationTests, WhatCantBeNotedStopsThePlayerWhereHeIs) {
    const auto handler = Start();
    // From here on the refusal can't be written, but the handler still holds it in memory and
    // shows the popup by itself.
    _popups.Resolve<IKeyValueStorage>()->Close();
    _login->Fail(_refused);
    _popups.Game.Step(1);
    EXPECT_EQ(_popups.Resolve<Restarts>()->Count, 0);
    // Takes all popups away, as each new screen does.
    _popups.Resolve<IPresentationChain>()->Clear();
    // The handler sees that its popup has ended and shows it again in the next frame.
    _popups.Game.Step(1);
    EXPECT_TRUE(_popups.Game.World->Find("_actionButton"));
    _login->Succeed("ada");
    _popups.Game.Step(1);
    EXPECT_FALSE(_popups.Game.World->Find("_actionButton"));
}

}  // namespace Kavo::Features::HardDeprecation
