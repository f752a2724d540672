#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsModule.h"

#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::Settings {

using testing::ElementsAre;
using testing::SizeIs;

namespace {

// Keeps the settings in memory, so that a test sees at once what a switch applied.
class PlayerSettings final : public Object, public ISettingsService {
public:
    void Initialize() override {}
    const SettingsData& GetActiveSettings() const override { return _settings; }
    void ApplySettings(const SettingsData& settings) override { _settings = settings; }

private:
    SettingsData _settings;
};

// Stands in for the popup that asks whether the player wants to leave.
class ExitQuestion final : public Object, public IShowPopupControllerCommand {
public:
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest, CancellationToken token) override {
        IsOpen = true;
        // Runs its function when it is destroyed, so IsOpen becomes false on an answer and on a
        // cancellation alike.
        const Subscription closing([this] { IsOpen = false; });
        // A new source for each question, because the last one may be completed already. A test
        // can therefore only answer after the question was opened.
        Answer = {};
        co_return co_await Attached(Answer.Task(), std::move(token));
    }

    bool IsOpen = false;
    CompletionSource<AnyResult> Answer;
};

// A room with one of the two settings modules, whose button is already running.
template <class TModule>
class SettingsRoom : public TestRoomScope {
public:
    SettingsRoom()
        : TestRoomScope([](ContainerBuilder& builder) {
              Make<TModule>()->Load(builder);
              TModule::LoadAtBootstrap(builder);
              builder.Register<PlayerSettings>(Lifetime::Singleton).template As<ISettingsService>();
              builder.Register<ExitQuestion>(Lifetime::Singleton).template As<IShowPopupControllerCommand>();
              builder.Register<TestUiAnalytics>(Lifetime::Singleton).template As<IUiAnalyticsTracker>();
          }) {
        const auto layout = Instantiate(
            Assets::Load<Template<Room::RoomLayoutView>>("BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
            &Layout->Place->Owner());
        // Skips the animation that builds up the screen, so that the button can be tapped at once.
        layout->ScreenConstructAnimator()->SnapToConstructedState();
        // Has to be set before the controller starts, which loads its button into the top panel.
        Layout->Top = layout->TopPanel();
        Root->Execute<SettingsButtonController>();
        Game.Step(0.1);
    }

    void Open() {
        Game.Tap("SettingsButton/_animation/_button");
        // Lets the click animation end and the panel appear. This time already counts towards its
        // closing.
        Game.Step(0.8);
    }
    void Tap(const std::string& name) {
        Game.Tap("SettingsPanel/_animation/" + name);
        Game.Step(1);
    }
    // Also true while the panel hides, as long as its object exists.
    bool IsOpen() const { return static_cast<bool>(Game.World->Find("SettingsPanel")); }

    // Singletons, so these are the very objects the controllers work with.
    const Ref<PlayerSettings> Settings = Resolve<PlayerSettings>();
    const Ref<ExitQuestion> Question = Resolve<ExitQuestion>();
    const Ref<TestUiAnalytics> Analytics = Resolve<TestUiAnalytics>();
};

}  // namespace

// At most 2.8 s pass before the switch, which starts the countdown anew. 2.5 s later the panel is
// still open, after 4 s it is gone.
TEST(RoomSettingsTests, ThePanelClosesOnceThePlayerLeavesItAlone) {
    SettingsRoom<SettingsModule> room;
    room.Open();
    room.Game.Step(2);
    room.Tap("Haptics/_hapticToggle");
    room.Game.Step(1.5);
    EXPECT_TRUE(room.IsOpen());
    EXPECT_FALSE(room.Settings->GetActiveSettings().IsHapticsEnabled);
    // The other settings keep their values.
    EXPECT_TRUE(room.Settings->GetActiveSettings().IsVoiceEnabled);
    room.Game.Step(1.5);
    EXPECT_FALSE(room.IsOpen());

    room.Open();
    room.Game.TapPicture(300, 1500);
    room.Game.Step(0.5);
    EXPECT_FALSE(room.IsOpen()) << "A tap beside it closes it.";
    EXPECT_THAT(room.Analytics->Tracked,
                ElementsAre("Room/Settings", "Room Settings/Haptics", "Room/Settings", "Room Settings/Close"));
}

// The close button is tapped first, and 0.05 s later the panel is still hiding. The switch and the
// exit tapped now both count, and the exit decides the result.
TEST(RoomSettingsTests, TapsCountUntilThePanelIsGone) {
    SettingsRoom<SettingsModule> room;
    room.Open();
    room.Game.Tap("SettingsPanel/_animation/_closeButton");
    room.Game.Step(0.05);
    room.Game.Tap("SettingsPanel/_animation/Music/_musicToggle");
    room.Tap("_exitButton");
    EXPECT_FALSE(room.Settings->GetActiveSettings().IsMusicEnabled);
    EXPECT_TRUE(room.Question->IsOpen);
}

// Asks four times: the player says no, says yes, is interrupted by the end of the round, and asks
// again after it.
TEST(RoomSettingsTests, WhoMeansItLeavesTheRound) {
    SettingsRoom<SettingsModule> room;
    std::vector<Room::RoundExitReason> exits;
    // The subscription is kept in a variable, because it ends when it is destroyed.
    const auto exit = room.Resolve<Room::IRoundExitService>()->ExitRequested().Subscribe(
        [&](Room::RoundExitReason reason) { exits.push_back(reason); });
    int givingUp = 0;
    const auto givenUp =
        room.Bus->Subscribe<Room::RoundExitRequestedEvent>([&](const Room::RoundExitRequestedEvent&) { givingUp++; });
    const auto ask = [&] {
        room.Open();
        room.Tap("_exitButton");
    };
    ask();
    room.Question->Answer.TryComplete(std::make_shared<bool>(false));
    EXPECT_THAT(exits, SizeIs(0));
    ask();
    room.Question->Answer.TryComplete(std::make_shared<bool>(true));
    EXPECT_THAT(exits, ElementsAre(Room::RoundExitReason::Manual));

    ask();
    EXPECT_TRUE(room.Question->IsOpen);
    room.Bus->Publish(Room::RoundEndedEvent{});
    // Closed by the cancellation and not by an answer, so no further exit is requested.
    EXPECT_FALSE(room.Question->IsOpen) << "There is nothing left to leave.";
    ask();
    EXPECT_FALSE(room.Question->IsOpen);
    // The fourth time there is no question, only the event.
    EXPECT_EQ(givingUp, 1) << "But the last chance.";
}

TEST(RoomSettingsTests, APanelThatFailsOnceIsThereAtTheNextTap) {
    SettingsRoom<SettingsModule> room;
    const std::string key = SettingsPanelControllerBase::ViewKey;
    // Read before the asset is overwritten, so that it can be put back.
    const auto mended = Files::Read("Assets/" + key + ".json");
    {
        // Lives only in this block, so it catches just the messages of the broken opening.
        const Annalo::CapturedLog log;
        Assets::Add(key, "{ broken");
        room.Open();
        EXPECT_FALSE(room.IsOpen());
        EXPECT_THAT(log.Lines(), testing::Not(testing::IsEmpty()));
        Assets::Add(key, mended);
    }
    // Works only if the button's loop has survived the failure.
    room.Open();
    EXPECT_TRUE(room.IsOpen());
}

// The path of the panel shows that it was moved into the finger container. The exit button still
// exists there, but is inactive.
TEST(RoomSettingsTests, NobodyLeavesTheWelcomeRound) {
    SettingsRoom<WelcomeRoundSettingsModule> room;
    room.Open();
    const auto panel = room.Game.World->Find("FingerContainer/SettingsPanel");
    ASSERT_TRUE(panel) << "It lies above what teaches the player.";
    EXPECT_FALSE(panel->Find("_exitButton")->IsActiveInHierarchy());
    room.Tap("_closeButton");
    EXPECT_FALSE(room.IsOpen());
}

}  // namespace Kavo::Bingo::Settings
