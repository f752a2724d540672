/*
 * Plays the room popup from its opening to the start of a round, with test services in place of
 * the real ones. Show() starts the popup and lets some game time pass, Tap() presses a button and
 * lets more pass, and the popup's unfinished task tells when it has closed. What the player has
 * chosen is read from the progress service, and his departure from the navigation events collected
 * in _left. Many tests differ only in the moment at which something happens, so the seconds they
 * pass are part of what they check.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Label.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Navigation/TransitionWipeAnimator.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestAudio.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/TimerService/TimerService.h"
#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"
#include "Kavo/Features/Ftue/Testing/TestFtueProgress.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"
#include "Kavo/Features/Lobby/RoomSelect/RoomSelectInstaller.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsBingoPatternView.h"
#include "Kavo/Features/Room/RoomFeature.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Lobby {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

// Does nothing, and is there only so that an IVibrationSystem can be resolved.
class Vibrations final : public Object, public IVibrationSystem {
public:
    void Vibrate(VibrationRequest) override {}
    void SetEnabled(bool) override {}
};

// A transition that takes three seconds to show, which leaves a test time to change something on
// the way, and that counts how often it is hidden.
struct LongWay final : Object {
    Task<> ShowAsync(TransitionShowAnimation, CancellationToken token) { return Delay(3, std::move(token)); }
    Task<> HideAsync(TransitionHideAnimation, CancellationToken) {
        HiddenCount++;
        return ReadyTask();
    }
    int HiddenCount = 0;
};

}  // namespace

struct RoomSelectGame {
    RoomSelectGame() {
        // Each flag tells whether a mode is locked, so two modes are open and the third is not.
        _rooms->SetModes({false, false, true});
        // As many modes as are open have been seen already, so the popup finds no new ones and
        // leaves the selected mode alone.
        _progress->ModesCount = 2;
        _state->SetData(std::make_shared<Room::RoomTargetProgressionDto>());
        // Navigation is only recorded here, so a test sees that a round would start, and with
        // which arguments.
        _navigation = _popups.Resolve<IEventBus>()->Subscribe<ScreenNavigationEvent>(
            [this](const ScreenNavigationEvent& event) { _left.push_back(event); });
    }
    // Returns the running task instead of waiting for it, because the popup stays open until a
    // test closes it or starts the round. With 0 seconds a test can step in right at the start.
    Task<> Show(double seconds = 1) {
        auto popup = _popups.Show->ShowAsync<BcsPopupController>(BcsPopupArguments());
        _popups.Game.Step(seconds);
        return popup;
    }
    void Tap(const char* button, double seconds = 1) {
        _popups.Game.Tap(button);
        _popups.Game.Step(seconds);
    }
    Handle<SceneObject> Find(const char* path) { return _popups.Game.World->Find(path); }
    std::string TextOf(const char* path) { return Find(path)->FindInChildren<Label>(true)->Text; }

    // Must stay the first member: the references below are resolved from it while the object is
    // being built.
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
        builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<ITechAnalyticsSender>();
        builder.Register<TestMusic>(Lifetime::Singleton).As<IBackgroundMusicService>();
        builder.Register<TimerService>(Lifetime::Singleton).As<ITimerService>();
        builder.Register<Vibrations>(Lifetime::Singleton).As<IVibrationSystem>();
        builder.Register<Room::TestRoomConfigs>(Lifetime::Singleton).As<Room::IRoomConfigsService>();
        builder.Register<Room::TestRoomProgress>(Lifetime::Singleton).As<Room::IRoomProgressService>();
        builder.Register<Room::TestRoomCost>(Lifetime::Singleton).As<Room::IRoomCostService>();
        builder.Register<Room::RoomFeatureState>(Lifetime::Singleton);
        builder.Register<Ftue::TestFtueProgress>(Lifetime::Singleton).As<Ftue::IFtueProgressService>();
        builder.Register<SkuSystem::SkuRegistry>(Lifetime::Singleton);
        for (const auto skuId : {SkuId::Coins, SkuId::RoomTarget, SkuId::Stars, SkuId::QuestToken}) {
            SkuSystem::SkuRegistry::RegisterIn(builder, skuId, "test");
        }
        // The clock is that of the current frame loop, not the system's, so it belongs to the time
        // that the tests step through.
        builder.RegisterFactory<IClock>([](Resolver&) { return FrameLoop::Current().Clock(); });
        builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
        builder.Register<TransitionWipeAnimator>(Lifetime::Singleton).As<ITransitionWipeAnimator>();
        builder.Install<FtueBingoRulesInstaller>();
        builder.Install<RoomSelectInstaller>();
    }};
    // These are singletons, so what a test changes here is what the popup gets through the
    // interfaces.
    const Ref<Room::TestRoomConfigs> _rooms = _popups.Resolve<Room::TestRoomConfigs>();
    const Ref<Room::TestRoomProgress> _progress = _popups.Resolve<Room::TestRoomProgress>();
    const Ref<TestUiAnalytics> _analytics = _popups.Resolve<TestUiAnalytics>();
    const Ref<Room::RoomFeatureState> _state = _popups.Resolve<Room::RoomFeatureState>();
    std::vector<ScreenNavigationEvent> _left;
    // Declared after _left and therefore destroyed before it, as the handler writes to that list.
    Subscription _navigation;
};
// The test framework makes a new fixture for each test, so no coins, modes or events are carried
// from one test to the next.
class RoomSelectTests : public testing::Test, protected RoomSelectGame {};

// Walks through the modes and their prices. The first costs 1,250 and the second 2,500, and
// neither end of the list can be passed: there is nothing before the first, and the third is
// locked.
TEST_F(RoomSelectTests, PlaysTheChosenMode) {
    _rooms->Target.RoundModes[0].RewardsMultipliers = {{SkuId::Coins, 300}, {SkuId::RoomTarget, 8}, {SkuId::Stars, 1}};
    const auto popup = Show(1.5);
    EXPECT_THAT(TextOf("_allowedCardsCost"), testing::HasSubstr("1,250"));
    Tap("_prevMode");
    EXPECT_EQ(_progress->ModeId, 1) << "There is none before.";
    Tap("_nextMode");
    EXPECT_EQ(_progress->ModeId, 2);
    EXPECT_THAT(TextOf("_allowedCardsCost"), testing::HasSubstr("2,500"));
    Tap("_nextMode");
    EXPECT_EQ(_progress->ModeId, 2) << "The next one is locked.";

    // One coin less than the 2,500 of the selected mode, so the tap is refused and the popup
    // stays.
    _popups.Resolve<Room::TestRoomCost>()->Coins = 2499;
    {
        // Lives only in this block, so it captures the log of the refused tap and not of the one
        // that succeeds.
        const Annalo::CapturedLog log;
        Tap("_playButton");
        EXPECT_FALSE(popup.IsFinished());
    }
    // Exactly the price must be enough.
    _popups.Resolve<Room::TestRoomCost>()->Coins = 2500;
    Tap("_playButton");
    EXPECT_TRUE(popup.IsFinished());
    ASSERT_EQ(_left.size(), 1u);
    EXPECT_FALSE(_left[0].ShouldShowTransitionAnimation);
    const auto& args = std::get<RoomScreenNavigationArgs>(_left[0].Args);
    // Mode ids count from 1 but ModeIndex counts from 0, so the selected mode 2 leaves as index 1.
    // ShouldBePaid hands the payment on to the round.
    EXPECT_EQ(std::tuple(args.CardCount, args.ModeIndex, args.ShouldBePaid), std::tuple(2, 1, true));
    // The music must be back at full volume once the popup has gone.
    EXPECT_EQ(_popups.Resolve<TestMusic>()->Volume(), 1);
}

// An error would leave the transition on the screen for good.
TEST_F(RoomSelectTests, AFullDiskStopsNobodyOnHisWay) {
    const Annalo::CapturedLog log;
    // Storing fails from here on, yet the round must still start.
    _progress->IsDiskFull = true;
    const auto popup = Show(1.5);
    Tap("_playButton");
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_EQ(_left.size(), 1u);
    (void)TestGame::TakeErrors();
}

// The free round is worth the price of the first mode. The first mode is therefore free, and the
// second, at 2,500, still costs 2,500 - 1,250 = 1,250.
TEST_F(RoomSelectTests, AFreeRoundPaysTheFirstMode) {
    _popups.Resolve<Room::TestRoomCost>()->HasFreeRound = true;
    const auto popup = Show();
    EXPECT_EQ(TextOf("_allowedCardsCost"), "Cost <color=#2FB052>free</color>");
    EXPECT_FALSE(_popups.Game.World->Find("_disabledMode")->IsActiveSelf());
    Tap("_nextMode");
    EXPECT_EQ(TextOf("_allowedCardsCost"), "Cost <color=#2FB052>free</color> + <sprite name=\"Pictures/Coin\"> 1,250");
}

// A pattern that is new to the player is pointed out first.
TEST_F(RoomSelectTests, ThePatternLightsUpOnceThePopupIsSeen) {
    // Collects the indices of the cells that are fully lit. A cell in the middle of a fade has an
    // alpha below 1 and isn't counted, so the moments at which this is called matter.
    const auto lit = [&] {
        std::vector<int> cells;
        const auto all = Find("_patternView")->AllInChildren<BcsBingoPatternElementView>();
        // The index stands for the cell's number, which holds only while the children are found in
        // the order of the card, row by row.
        for (std::size_t i = 0; i < all.size(); i++) {
            if (all[i]->Owner().Find("_enabledImage")->Get<Graphic>()->Colour.A == 1) {
                cells.push_back(static_cast<int>(i));
            }
        }
        return cells;
    };
    _rooms->Config->Modules.Cards = {.BingoPattern = {{.Type = RoomProgression::BingoPatternDtoType::FourCorners}}};
    const std::vector corners{0, 4, 20, 24};
    for (const bool isNew : {true, false}) {
        // A pattern is new when the stored type differs from that of the room, which has four
        // corners here.
        _progress->PatternType = isNew ? Room::BingoPatternType::Classic : Room::BingoPatternType::FourCorners;
        const auto popup = Show(1.1);
        EXPECT_EQ(Find("_daughterPatternPointerView/_animation")->IsActiveInHierarchy(), isNew);
        // After 1.1 seconds a known pattern is lit already, while for a new one the pointer still
        // plays and the cells are dark.
        EXPECT_EQ(lit(), isNew ? std::vector<int>() : corners);
        // With the view's default times one loop over the corners takes 0.25 + 1 + 0.25 = 1.5
        // seconds, so the known pattern is in its second loop by now, and the new one in its
        // first.
        _popups.Game.Step(1.1);
        EXPECT_EQ(lit(), corners);
        Tap("_closeButton");
    }
}

// Modes that have opened since the last visit are unlocked in front of the player, and the last of
// them becomes selected. In the first case one mode was seen and three are open, so the selection
// moves from 1 to 3. In the last, two were seen and two are open, so the player's choice of 1
// stays.
TEST_F(RoomSelectTests, NewModesOpenOneAfterTheOther) {
    const struct {
        int Seen;
        int SelectedId;
        std::initializer_list<bool> Locked;
        int ThenSelectedId;
    } cases[] = {
        {1, 1, {false, false, false}, 3},
        {2, 1, {false, false, false}, 3},  // the third mode's lock opens, though the first mode was selected
        {0, 1, {false, true, true}, 1},
        {2, 1, {false, false, true}, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Seen << " seen, " << one.SelectedId << " selected");
        _progress->ModesCount = one.Seen;
        _progress->ModeId = one.SelectedId;
        _rooms->SetModes(one.Locked);
        // Four seconds are enough for the locks of two new modes to open one after the other.
        const auto popup = Show(4);
        EXPECT_EQ(_progress->ModeId, one.ThenSelectedId);
        // The number of open modes is stored as seen: two for the flags false, false, true. The
        // next visit then finds nothing new.
        EXPECT_EQ(_progress->ModesCount, std::ranges::count(one.Locked, false));
        const auto bar = Find("_segmentedProgress")->Get<SegmentedProgressView>();
        EXPECT_EQ(bar->CurrentProgress(), one.ThenSelectedId);
        int locks = 0;
        for (const auto& lock : bar->Owner().AllInChildren<SegmentedProgressButtonView>()) {
            locks += lock->Owner().Find("_lockImage")->IsActiveInHierarchy() ? 1 : 0;
        }
        // A lock stays visible on every mode that is still locked, so the flags false, true, true
        // leave two.
        EXPECT_EQ(locks, std::ranges::count(one.Locked, true));
        Tap("_closeButton");
        EXPECT_TRUE(popup.IsFinished());
    }
}

// The second tap of a double tap that opens the popup may hit its play button, and must not start a round.
TEST_F(RoomSelectTests, NobodyPaysForARoundThatHeHasntSeen) {
    // The popup has only begun to appear. The eight taps take 8 * 0.05 = 0.4 seconds more, and
    // none of them may count.
    const auto popup = Show(0.05);
    for (int tap = 0; tap < 8; tap++) {
        Tap("_playButton", 0.05);
    }
    EXPECT_THAT(_left, IsEmpty());
    _popups.Game.Step(0.2);
    // Taps that come too early are dropped silently, so the button must not look as if a try had
    // failed.
    EXPECT_FALSE(Find("_playButton/_tryAgainLabel")->IsActiveInHierarchy());
    Tap("_playButton");
    EXPECT_EQ(_left.size(), 1u);
    EXPECT_TRUE(popup.IsFinished());
}

// The popup changes the mode by itself when there are new ones, and the price counts up to that of the new mode.
TEST_F(RoomSelectTests, ARoundCostsWhatWasWrittenAtPlay) {
    _rooms->SetModes({false, false, false});
    // Enough for every mode, so a tap that does nothing was not refused for lack of coins.
    _popups.Resolve<Room::TestRoomCost>()->Coins = 10000;
    for (const bool isNew : {true, false}) {
        SCOPED_TRACE(isNew ? "new modes" : "the player's own choice");
        _progress->ModesCount = isNew ? 1 : 3;
        _progress->ModeId = isNew ? 1 : 2;
        _left.clear();
        const auto popup = Show(isNew ? 0.05 : 2);
        if (!isNew) {
            Tap("_nextMode", 0.05);
        }
        // While new modes are being opened the button is disabled, but after the player's own
        // choice it stays enabled.
        EXPECT_EQ(Find("_playButton")->Get<Button>()->State() == ButtonState::Disabled, isNew);
        std::string written;
        for (int tap = 0; tap < 100 && _left.empty(); tap++) {
            // Read just before each tap, so after the loop this is the price that was on the
            // screen when the accepted tap came. The 100 taps allow 100 * 0.05 = 5 seconds.
            written = TextOf("_allowedCardsCost");
            Tap("_playButton", 0.05);
        }
        ASSERT_EQ(_left.size(), 1u);
        EXPECT_EQ(std::get<RoomScreenNavigationArgs>(_left[0].Args).ModeIndex, 2);
        EXPECT_THAT(written, testing::HasSubstr("3,750"));
        _popups.Game.Step(1);
        EXPECT_TRUE(popup.IsFinished());
    }
}

TEST_F(RoomSelectTests, WhoIsMovedToAnotherRoomIsNotOfferedTheOldOne) {
    // The room changes right at the start, shortly after it, and when the popup has been open for
    // a second.
    for (const double seconds : {0.0, 0.1, 1.0}) {
        const auto popup = Show(seconds);
        // Reports a change to the same room, which must not close the popup. Only a different
        // number does.
        _progress->ChangeRoom(_progress->RoomNumber);
        _popups.Game.Step(1);
        EXPECT_FALSE(popup.IsFinished());
        _progress->ChangeRoom(_progress->RoomNumber + 1);
        _popups.Game.Step(1);
        EXPECT_TRUE(popup.IsFinished());
        EXPECT_FALSE(_popups.Show->HasActivePopup());
    }
}

// The server's progress may move the player to another room while he is on his way, but he has agreed to the price of
// this one.
TEST_F(RoomSelectTests, NobodyPaysForARoomThatHeDidntChoose) {
    // Declared before the two registrations, so it is still there when they are destroyed.
    const auto way = Make<LongWay>();
    const auto walking = _popups.Resolve<IAnimationMediator>()->AddHandler(way.get(), &LongWay::ShowAsync);
    const auto hiding = _popups.Resolve<IAnimationMediator>()->AddHandler(way.get(), &LongWay::HideAsync);
    const auto popup = Show();
    // Only a tenth of a second passes, so the three seconds of the transition have hardly begun
    // when the room changes.
    Tap("_playButton", 0.1);
    _progress->ChangeRoom(_progress->RoomNumber + 1);
    // Outlasts the rest of the transition, after which the round would have started.
    _popups.Game.Step(4);
    EXPECT_THAT(_left, IsEmpty());
    // The transition that was shown must be hidden again even though nobody arrives, and only
    // once.
    EXPECT_EQ(way->HiddenCount, 1);
    EXPECT_TRUE(popup.IsFinished());
}

// In place of the popup the player gets a message. A room whose config is missing asks for
// patience, while a failed load, a locked first mode and an empty list of card counts are reported
// as errors.
TEST_F(RoomSelectTests, ARoomThatCantBePlayedSaysSo) {
    const struct {
        Room::RoomConfigEnsureResult Loaded;
        bool IsLocked;
        std::vector<int> Cards;
        const char* Title;
    } cases[] = {{Room::RoomConfigEnsureResult::Missing, false, {2}, "Stay tuned!"},
                 {Room::RoomConfigEnsureResult::Failed, false, {2}, "Oops!"},
                 {Room::RoomConfigEnsureResult::Loaded, true, {2}, "Oops!"},
                 {Room::RoomConfigEnsureResult::Loaded, false, {}, "Oops!"}};
    for (const auto& one : cases) {
        _rooms->Loaded = one.Loaded;
        _rooms->SetModes({one.IsLocked});
        _rooms->Target.AllowedCardsCount = one.Cards;
        const auto popup = Show();
        // The popup's own view must not be there behind the message.
        EXPECT_FALSE(Find("BcsPopupView"));
        EXPECT_EQ(TextOf("_titleText"), one.Title);
        // The message's button also finishes the task of the popup that was asked for.
        Tap("_actionButton");
        EXPECT_TRUE(popup.IsFinished());
    }
}

TEST_F(RoomSelectTests, RulesOfTheFirstTimeComeOnceAndBarNoWay) {
    _rooms->Config->Modules.Ftue.emplace().Tutorials.push_back({.Type = RoomProgression::FtueDtoTutorial::FourCards});
    auto popup = Show();
    Tap("_playButton", 2);
    // The tap has opened the rules and not the round, which has to wait for them.
    EXPECT_THAT(_left, IsEmpty());
    EXPECT_TRUE(Find("kavo-ui-popup-rules"));
    // Nobody taps here: the rules end by themselves and the way goes on without a second tap on
    // play.
    _popups.Game.Step(20);
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_EQ(_left.size(), 1u);
    EXPECT_THAT(_popups.Resolve<Ftue::TestFtueProgress>()->Completed,
                ElementsAre(Ftue::FtueStepKey::RoundFtueFourCardsCompleted));

    // The step is completed now, so the same tap leads straight to the round.
    popup = Show();
    Tap("_playButton");
    EXPECT_EQ(_left.size(), 2u);

    const Annalo::CapturedLog log;
    // A lone brace is no complete definition. Rules that can't be read are skipped, and the round
    // starts as usual.
    Assets::Add("BingoRoom/Prefabs/Ftue/Rules/PowerUps/RulesPopupDefinition", "{");
    _rooms->Config->Modules.Ftue->Tutorials = {{.Type = RoomProgression::FtueDtoTutorial::PowerUps}};
    popup = Show();
    Tap("_playButton");
    EXPECT_TRUE(popup.IsFinished());
    EXPECT_EQ(_left.size(), 3u);
}

// With nothing to choose from, the arrow to the next mode is hidden and the object for a disabled
// choice is shown.
TEST_F(RoomSelectTests, ASingleModeLeavesNoChoice) {
    _rooms->SetModes({false});
    const auto popup = Show(1.5);
    EXPECT_TRUE(Find("_disabledMode")->IsActiveInHierarchy());
    EXPECT_FALSE(Find("_nextMode")->IsActiveInHierarchy());
}

// Three of five modes were seen, so the popup opens two more and selects mode 5. One step back is
// mode 4, which leaves as index 3.
TEST_F(RoomSelectTests, ARoomMayHaveMoreModesThanThereAreChests) {
    _rooms->SetModes({false, false, false, false, false});
    _progress->ModesCount = 3;
    _progress->ModeId = 3;
    const auto popup = Show(5);
    EXPECT_EQ(_progress->ModeId, 5);
    Tap("_prevMode");
    _popups.Resolve<Room::TestRoomCost>()->Coins = 10000;
    Tap("_playButton");
    ASSERT_EQ(_left.size(), 1u);
    EXPECT_EQ(std::get<RoomScreenNavigationArgs>(_left[0].Args).ModeIndex, 3);
}

// Rules can be opened from the pattern and from the info button. They go away by themselves during
// the long steps, and the popup is still open after them.
TEST_F(RoomSelectTests, RulesExplainThePatternOfTheRoom) {
    _rooms->Config->Modules.Cards = {.BingoPattern = {{.Type = RoomProgression::BingoPatternDtoType::Blackout}}};
    const auto popup = Show(1.5);
    Tap("_patternButton");
    EXPECT_THAT(TextOf("_texts"), testing::HasSubstr("full card"));
    _popups.Game.Step(15);
    EXPECT_FALSE(popup.IsFinished());
    Tap("_infoButton", 3.5);
    EXPECT_THAT(_analytics->Tracked, Contains("Room Select Popup/Info"));
    _popups.Game.Step(15);
    Tap("_closeButton");
    EXPECT_TRUE(popup.IsFinished());
}

// The steps build on each other, because what was announced is kept in the shared state until its
// room is reached. After step 2 two entries are stored. Room 3 shows one of them, "Bomb", and
// leaves one. Step 4 drops that one and stores "mode-2", which room 9 shows, so none is left. A
// tip appears only when there is nothing locked or unlocked to show.
TEST_F(RoomSelectTests, AnnouncesWhatLaterRoomsBring) {
    const struct {
        int Room;
        RoomProgression::AnnouncementDataModel Announced;
        const char* Shown;  // the bar, and its text
        const char* Text;
        std::size_t Stored;
    } steps[] = {
        {1, {"bomb-pu", 3, true}, "_lockedBar", "in room 3", 1},
        {2, {"four-cards", 3, false, "Be quick!"}, "_lockedBar", "in room 3", 2},
        {3, {}, "_unlockedBar", "Bomb", 1},
        {4, {"mode-2", 9, true}, "_lockedBar", "in room 9", 1},  // four-cards opens without being shown
        {9, {"", 9, true, "Be quick!"}, "_unlockedBar", "Mega mode", 0},
        {9, {"", 9, true, "Be quick!"}, "_tipBar", "Be quick!", 0},
        {9, {}, nullptr, "", 0},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.Text);
        _progress->RoomNumber = step.Room;
        _rooms->Config->Bcs.Announcement = step.Announced;
        const auto popup = Show(2.4);
        // Opening the popup is enough to update the stored entries. No tap is needed.
        EXPECT_EQ(_state->Data()->WidgetBarUnlockStates.size(), step.Stored);
        const auto content = Find("WidgetBar/_content");
        EXPECT_EQ(content->IsActiveSelf(), step.Shown != nullptr);
        for (const char* bar : {"_lockedBar", "_unlockedBar", "_tipBar"}) {
            EXPECT_EQ(content->Find(bar)->IsActiveInHierarchy(), step.Shown && std::string(bar) == step.Shown) << bar;
        }
        // The lock's clip plays only while the bar with the lock is shown.
        EXPECT_EQ(content->Find("_lock")->Get<ClipPlayer>()->IsPlaying(),
                  step.Shown && std::string(step.Shown) == "_lockedBar");
        if (step.Shown) {
            const auto texts = content->Find(step.Shown)->AllInChildren<Label>();
            // The bar's text has to be the last label among its children.
            EXPECT_EQ(texts.back()->Text, step.Text);
        }
        Tap("_closeButton");
    }
}

// The server may have reset the player's way through the rooms.
TEST_F(RoomSelectTests, OpensWithoutStoredProgress) {
    _state->SetData(nullptr);
    _rooms->Config->Bcs.Announcement = {"bomb-pu", 3, true, "Be quick!"};
    const auto popup = Show(2);
    EXPECT_TRUE(Find("WidgetBar/_content/_tipBar")->IsActiveInHierarchy());
    Tap("_playButton");
    EXPECT_TRUE(popup.IsFinished());
}

TEST_F(RoomSelectTests, ATeaserLeadsIntoTheRound) {
    _progress->RoomNumber = 12;
    const auto way = _popups.Resolve<ITransitionHandler>();
    const TransitionShowAnimation intoTheRoom{.TransitionType = TransitionType::RoomBingoPattern,
                                              .Screen = Core::Screen::Room};
    ASSERT_TRUE(way->CanHandle(intoTheRoom));
    const auto shown = way->ShowAsync(intoTheRoom, {});
    _popups.Game.Step(0.7);
    EXPECT_FALSE(shown.IsFinished());
    EXPECT_EQ(TextOf("_pattern/Texts/_nameText"), "any row, column\nor diagonal");
    _popups.Game.Step(2);
    EXPECT_TRUE(shown.IsFinished());
    const auto hidden = way->HideAsync({});
    _popups.Game.Step(1);
    EXPECT_TRUE(hidden.IsFinished());
    EXPECT_FALSE(Find("_pattern"));
    // The whole way there and back sends exactly one event.
    EXPECT_THAT(_popups.Resolve<TestAnalytics>()->Take(), ElementsAre(testing::HasSubstr("LOBBY_TO_ROUND_TRANSITION")));
}

// A cancelled teaser may not have built all its objects yet. Hiding it must work all the same,
// leave nothing behind and send no event.
TEST_F(RoomSelectTests, AWayThatIsGivenUpIsNotMeasured) {
    const auto way = _popups.Resolve<ITransitionHandler>();
    for (const double seconds : {0.0, 0.1, 0.7}) {
        CancellationSource lobby;
        const auto shown = way->ShowAsync(
            {.TransitionType = TransitionType::RoomBingoPattern, .Screen = Core::Screen::Room}, lobby.Token());
        _popups.Game.Step(seconds);
        lobby.Cancel();
        // No step lies between the cancelling and this check, so the task has to end at once.
        EXPECT_EQ(shown.Status(), TaskStatus::Cancelled);
        const auto hidden = way->HideAsync({});
        _popups.Game.Step(1);
        EXPECT_TRUE(hidden.IsFinished());
        EXPECT_FALSE(Find("_pattern"));
        EXPECT_THAT(_popups.Resolve<TestAnalytics>()->Take(), IsEmpty());
    }
}

// The popup can be cancelled while it loads, appears, or opens the locks of new modes.
TEST_F(RoomSelectTests, ItCanGoAtAnyTime) {
    _rooms->SetModes({false, false, false});
    for (const double seconds : {0.0, 0.03, 0.2, 0.8, 1.6}) {
        _progress->ModesCount = 1;
        CancellationSource caller;
        const auto popup = _popups.Show->ShowAsync<BcsPopupController>(BcsPopupArguments(), caller.Token());
        _popups.Game.Step(seconds);
        caller.Cancel();
        _popups.Game.Step(0.5);
        EXPECT_TRUE(popup.IsFinished());
        EXPECT_FALSE(_popups.Show->HasActivePopup());
        EXPECT_EQ(_popups.Resolve<TestMusic>()->Volume(), 1);
        // The new modes were not marked as seen, so their locks will open again at the next visit.
        EXPECT_EQ(_progress->ModesCount, 1);
    }
}

// Another popup hides this one while it loads, appears, or opens the locks of new modes.
TEST_F(RoomSelectTests, CoveredAtAnyTimeItComesBackWhole) {
    _rooms->SetModes({false, false, false});
    for (double seconds = 0; seconds < 2; seconds += 0.4) {
        SCOPED_TRACE(seconds);
        _progress->ModesCount = 1;
        _progress->ModeId = 1;
        _left.clear();
        const auto popup = Show(seconds);
        const auto cover = _popups.Show->ShowAsync<UI::GenericErrorPopupController>(
            {{"Common", "common.error"}, {"Common", "common.error"}, {"Common", "common.ok"}});
        _popups.Game.Step(0.7);
        // Closes the cover. The four seconds are for the popup to return and to open the remaining
        // locks.
        Tap("_actionButton", 4);
        EXPECT_TRUE(cover.IsFinished());
        ASSERT_FALSE(popup.IsFinished());
        EXPECT_TRUE(Find("_gameModeView")->FindInChildren<ClipPlayer>()->IsPlaying()) << "The chest stands still.";
        EXPECT_EQ(_progress->ModesCount, 3);
        EXPECT_EQ(_progress->ModeId, 3);
        Tap("_prevMode", 1);
        EXPECT_EQ(_progress->ModeId, 2);
        Tap("_playButton", 2);
        EXPECT_EQ(_left.size(), 1u);
        ASSERT_TRUE(popup.IsFinished());
    }
}

}  // namespace Kavo::Features::Lobby
