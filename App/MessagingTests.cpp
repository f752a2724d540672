#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Engine/Host/Window.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Messaging/IMessagingService.h"
#include "Kavo/Core/Messaging/IOnlineSessionService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using testing::ElementsAre;

// The game and its server. They talk by real time, the game's frames are stepped.
class MessagingTests : public testing::Test {
protected:
    MessagingTests() {
        Subscribe();
        EXPECT_TRUE(_app.StepUntil([this] { return IsConnected(); }));
    }

    void Subscribe() {
        _subscription = Service()->Subscribe<int>("gift", [this](Corbel::V6::MessageContext<int> context) {
            _gifts.push_back(context.Payload);
            return ReadyTask();
        });
    }
    Ref<IMessagingService> Service() const { return _app.Resolve<IMessagingService>(); }
    bool IsConnected() const { return Service()->IsConnected(); }
    void Push(int gift) {
        _app.TellBackend("messages", R"({"type": "gift", "payload": )" + std::to_string(gift) + "}");
    }

    TestApp _app;
    Subscription _subscription;
    std::vector<int> _gifts;
};

TEST_F(MessagingTests, MessagesArriveOnceWhateverBecomesOfTheConnection) {
    EXPECT_TRUE(_app.Resolve<IOnlineSessionService>()->IsOnline());
    Push(1);
    EXPECT_TRUE(_app.StepUntil([this] { return !_gifts.empty(); }));

    // The connection is cut with the next message. The client reconnects by itself, perhaps before the next frame.
    bool isLost = false;
    const auto lost = Service()->ConnectionLost().Subscribe([&] { isLost = true; });
    _app.TellBackend("realtime-faults", R"("Cut")");
    Push(2);
    EXPECT_TRUE(_app.StepUntil([&] { return isLost; }));
    Push(3);
    EXPECT_TRUE(_app.StepUntil([this] { return _gifts.size() == 3 && IsConnected(); }));

    // While the server refuses the client, it goes on trying.
    _app.Backend.Server->Fail({.path = "/realtime", .calls = 1000, .status = 503});
    _app.TellBackend("realtime-faults", R"("Cut")");
    Push(4);
    EXPECT_TRUE(_app.StepUntil([this] { return !IsConnected(); }));
    _app.Play(std::chrono::seconds(3));
    EXPECT_FALSE(_app.Resolve<IOnlineSessionService>()->IsOnline());
    _app.Backend.Server->ForgetFailures();
    EXPECT_TRUE(_app.StepUntil([this] { return _gifts.size() == 4; }));

    // In the background there is no connection.
    Window::Current().Pause();
    EXPECT_TRUE(_app.StepUntil([this] { return !IsConnected(); }));
    Push(5);
    Window::Current().Resume();
    EXPECT_TRUE(_app.StepUntil([this] { return _gifts.size() == 5; }));

    // Messages that waited for the player reach everybody who has subscribed before the login. The client acknowledges
    // messages a little later, and the server repeats those that aren't acknowledged.
    _app.Play(std::chrono::milliseconds(100));
    _app.Restart();
    Push(6);
    EXPECT_TRUE(_app.StepUntil([this] { return _app.Commands->Current() != nullptr; }));
    EXPECT_FALSE(IsConnected());
    Subscribe();
    EXPECT_TRUE(_app.StepUntil([this] { return _gifts.back() == 6; }));
    _gifts.erase(std::ranges::unique(_gifts).begin(), _gifts.end());
    EXPECT_THAT(_gifts, ElementsAre(1, 2, 3, 4, 5, 6));
}

TEST_F(MessagingTests, ReportsWhatItCannotUse) {
    const Annalo::CapturedLog log;
    _app.TellBackend("messages", R"({"type": "gift", "payload": "none"})");
    _app.TellBackend("messages", R"({"type": "", "payload": 0})");
    Push(1);
    EXPECT_TRUE(_app.StepUntil([this] { return !_gifts.empty(); }));
    EXPECT_THAT(log.Lines(), testing::Contains(testing::HasSubstr("Failed to handle message event gift")));
    EXPECT_THAT(log.Lines(), testing::Contains(testing::HasSubstr("Failed to decode message event")));
}

TEST_F(MessagingTests, StaysOfflineWhileTheAppThatLogsInIsAway) {
    _app.Restart();
    EXPECT_TRUE(_app.StepUntil([this] { return _app.Commands->Current() != nullptr; }));
    Window::Current().Pause();
    // Saving at the pause waits for the login, so frames still run.
    EXPECT_TRUE(_app.StepUntil([this] { return _app.Resolve<ILoginStateProvider>()->IsLoggedIn(); }));
    _app.Play(std::chrono::milliseconds(300));
    EXPECT_FALSE(IsConnected());

    // If one listener fails, the others still hear of the connection.
    const Annalo::CapturedLog log;
    const auto broken = Service()->ConnectionRestored().Subscribe([] { throw IoError("broken"); });
    bool isTold = false;
    const auto other = Service()->ConnectionRestored().Subscribe([&] { isTold = true; });
    Window::Current().Resume();
    EXPECT_TRUE(_app.StepUntil([this] { return IsConnected(); }));
    EXPECT_TRUE(isTold);
    EXPECT_THAT(log.Lines(), testing::Contains(testing::HasSubstr("broken")));
}

TEST_F(MessagingTests, AnEndedSubscriptionGetsNothing) {
    Push(1);
    // The client has the message, and waits for the main thread.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    _subscription.Reset();
    _app.Play(std::chrono::milliseconds(20));
    EXPECT_THAT(_gifts, ElementsAre());
}

// TestGame fails the test if a restart leaves anything behind.
TEST_F(MessagingTests, RestartsAndEndsWhileTheServerLetsItWait) {
    for (const auto* path : {"/messaging-corbel", "/realtime/auth", "/realtime"}) {
        _app.Backend.Server->Fail({.path = path, .calls = 1000, .seconds = -1});
        for (const int time : {5, 50, 200}) {
            EXPECT_TRUE(_app.StepUntil([this] { return _app.TryRestart(); }));
            _app.Play(std::chrono::milliseconds(time));
        }
        _app.Backend.Server->ForgetFailures();
    }
    _app.Restart();
    _app.Game.Step(1);
    EXPECT_TRUE(_app.StepUntil([this] { return IsConnected(); }));
    _app.Backend.Server->Fail({.calls = 1000, .seconds = -1});
    _app.Restart();
    _app.Play(std::chrono::milliseconds(200));
}

}  // namespace App
