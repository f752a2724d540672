/*
 * Plays the end of a round in a test room and checks who is shown, what is paid and when.
 * RoomAtItsEnd wires the module to a test wallet and to Winners, whose fields a test fills before
 * it calls End(). From then on the test moves time on itself, taps the button and compares the
 * wallet before and after.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Plugins/RoundHighlights/RoundHighlightsModule.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestAudio.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/PendingBalanceService.h"
#include "Kavo/Features/SkuSystem/RewardClaimService.h"
#include "Kavo/Features/SkuSystem/RewardsRegistry.h"
#include "Kavo/Features/SkuSystem/Testing/TestWallet.h"
#include "Kavo/Features/UserProfile/Testing/TestUserProfile.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::RoundHighlights {

using Social::PlayerDataModel;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Winners names this player as the main player, so what he wins is what gets paid.
const PlayerDataModel me{.Id = "me", .Name = "Me", .Country = "DE", .AvatarId = "Avatar1"};
// If the tag in the name counted, the name would cover the popup.
const PlayerDataModel other{.Id = "other", .Name = "<size=20000%>Other", .Country = "FR", .AvatarId = "Avatar2"};

// A social service whose winners are set by the test through the public fields. The calls that
// would run a round do nothing, and the leaderboard stays empty.
class Winners final : public Object, public Social::ISocialService {
public:
    Event<std::vector<Social::LeaderboardEntry>>& LeaderboardUpdated() override { return _leaderboardUpdated; }
    Event<int>& BingosLeftChanged() override { return _bingosLeftChanged; }
    int TotalBingosLeft() const override { return 0; }
    const std::vector<Social::LeaderboardEntry>& Leaderboard() const override { return _leaderboard; }
    PlayerDataModel MainPlayer() const override { return me; }
    std::optional<PlayerDataModel> PlayerWithMostBingos() override { return MostBingos; }
    std::optional<PlayerDataModel> PlayerWithFirstBingo() override { return FirstBingo; }
    std::optional<PlayerDataModel> PlayerWithMostDaubs() override { return MostDaubs; }
    void Setup(float, std::int64_t, int) override {}
    void Start(float) override {}
    void Stop() override {}
    void SetBingosLeft(int) override {}

    std::optional<PlayerDataModel> FirstBingo;
    std::optional<PlayerDataModel> MostDaubs;
    std::optional<PlayerDataModel> MostBingos;

private:
    Event<std::vector<Social::LeaderboardEntry>> _leaderboardUpdated;
    Event<int> _bingosLeftChanged;
    std::vector<Social::LeaderboardEntry> _leaderboard;
};

class Round final : public Object, public Bingo::Round::IRoundDataService {
public:
    const Ref<const Bingo::Round::StartRoundDataModel>& RoundData() const override { return _data; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int) override { return _patterns; }

private:
    // The id comes back at the end of the reason under which the wallet is credited, "Round -
    // Highlights/r1".
    Ref<const Bingo::Round::StartRoundDataModel> _data =
        std::make_shared<const Bingo::Round::StartRoundDataModel>(Bingo::Round::StartRoundDataModel{.RoundId = "r1"});
    std::vector<BingoPattern> _patterns;
};

// Members are built in the order in which they are declared. Storage, Wallet and Players have to
// stay above Room, because its callback reads them through the captured pointer. They also outlive
// Room, which is destroyed first.
struct RoomAtItsEnd {
    // Starts the controller, then hands back the task of the phase without waiting for it. The
    // caller has to step the game for the popup to come up and the task to end.
    Task<bool> End() {
        Room.Root->Execute<RoundHighlightsModuleController>();
        return Room.Resolve<Room::IRoundEndPhase>()->ExecuteAsync({});
    }
    int Coins() const { return Wallet->GetBalance(SkuId::Coins); }

    TestStorage Storage;
    const Ref<Features::SkuSystem::TestWallet> Wallet = Make<Features::SkuSystem::TestWallet>();
    const Ref<Winners> Players = Make<Winners>();
    TestRoomScope Room{[this](ContainerBuilder& builder) {
        using namespace Features;
        // Both interfaces lead to the same wallet, the one that Coins() and the checks of Reasons
        // look at.
        builder.RegisterInstance(Wallet).As<SkuSystem::IBalanceService, SkuSystem::IBalanceContext>();
        builder.RegisterInstance(Players).As<Social::ISocialService>();
        builder.RegisterInstance(Storage.Storage).As<IKeyValueStorage>();
        builder.Register<Social::SocialAssetPathProvider>(Lifetime::Singleton).As<Social::ISocialAssetPathProvider>();
        builder.Register<UserProfile::TestFacebookPictures>(Lifetime::Singleton)
            .As<UserProfile::IFacebookProfilePictureLoader>();
        builder.Register<SkuSystem::SkuRegistry>(Lifetime::Singleton);
        SkuSystem::SkuRegistry::RegisterIn(builder, SkuId::Coins, "wallet");
        builder.Register<SkuSystem::RewardsRegistry>(Lifetime::Singleton).As<SkuSystem::IRewardsRegistry>();
        builder.Register<SkuSystem::PendingBalanceService>(Lifetime::Singleton).As<SkuSystem::IPendingBalanceService>();
        builder.Register<SkuSystem::RewardClaimService>(Lifetime::Singleton).As<SkuSystem::IRewardClaimService>();
        builder.Register<TestMusic>(Lifetime::Singleton).As<IBackgroundMusicService>();
        builder.Register<Round>(Lifetime::Singleton).As<Bingo::Round::IRoundDataService>();
        builder.Register<RoundModes::RoundModeBackgroundColorsProvider>(Lifetime::Singleton)
            .As<RoundModes::IRoundModeBackgroundColorsProvider>();
        builder.Register<Features::Room::TestRoundModes>(Lifetime::Singleton).As<RoundModes::IRoundModesService>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Install<AnimationSkipInstaller>();
        Make<RoundHighlightsModule>()->Load(builder);
        RoundHighlightsModule::LoadAtBootstrap(builder);
    }};
};

}  // namespace

TEST(RoundHighlightsTests, WhoeverWasBestIsNamedAndThePlayerPaid) {
    // The first bingo is worth 100 coins, the most daubs 50 and the most bingos 150, but only to
    // the main player. In the second case three elements are shown and only the daubs are his, so
    // he gets 50. In the third nobody has the most daubs: two elements, and 100 + 150 = 250 coins.
    struct {
        std::optional<PlayerDataModel> FirstBingo;
        std::optional<PlayerDataModel> MostDaubs;
        std::optional<PlayerDataModel> MostBingos;
        std::size_t Shown;
        int Coins;
    } cases[]{{{}, {}, {}, 0, 0}, {other, me, other, 3, 50}, {me, {}, me, 2, 250}, {me, me, me, 3, 300}};
    for (const auto& each : cases) {
        // The coins differ from case to case, so they are enough to tell which one failed.
        SCOPED_TRACE(each.Coins);
        RoomAtItsEnd room;
        room.Players->FirstBingo = each.FirstBingo;
        room.Players->MostDaubs = each.MostDaubs;
        room.Players->MostBingos = each.MostBingos;
        const auto end = room.End();
        room.Room.Game.Step(2);
        EXPECT_THAT(room.Room.Game.World->Find("Elements")->AllInChildren<RoundHighlightElementView>(),
                    SizeIs(each.Shown));
        for (const auto& label : room.Room.Game.World->Find("Elements")->AllInChildren<Label>()) {
            // Matters in the second case, the only one that shows the player with a tag in his
            // name.
            EXPECT_THAT(label->Text, testing::Not(testing::HasSubstr("<size=")));
            // Only the labels called _playerName have to be masked. A label with another name
            // passes either way.
            EXPECT_TRUE(label->Masked || label->Owner().Name() != "_playerName");
        }
        // The elements are on the screen by now, but nothing may be paid before the tap.
        EXPECT_EQ(room.Coins(), 0);
        room.Room.Game.Tap("_continueButton");
        room.Room.Game.Step(2);
        EXPECT_EQ(room.Coins(), each.Coins);
        // Stops the test here if the task is still running, because the next line reads its
        // result.
        ASSERT_TRUE(end.IsFinished());
        EXPECT_TRUE(Outcome<bool>(end.State()).Value());
        EXPECT_EQ(room.Room.Game.World->Find("_canvasGroup")->Get<CanvasGroup>()->Alpha, 1) << "It hides the round.";
        // Expected in the first case too: without any winner the popup still comes up with its
        // button, and the tap is tracked once.
        EXPECT_THAT(room.Room.Resolve<TestUiAnalytics>()->Tracked, ElementsAre("Round Highlights/Collect"));
        if (each.Coins == 0) {
            EXPECT_THAT(room.Wallet->Reasons, IsEmpty());
        } else {
            // There is a single entry however many highlights were won. In the last case the 300
            // coins of three highlights arrive under one reason.
            EXPECT_THAT(room.Wallet->Reasons, ElementsAre("Round - Highlights/r1"));
        }
    }
}

// Either another player's picture can't be shown, or the whole popup.
TEST(RoundHighlightsTests, WhatCantBeShownIsPaidOnce) {
    for (bool hasPopup : {true, false}) {
        SCOPED_TRACE(hasPopup);
        const Annalo::CapturedLog log;
        RoomAtItsEnd room;
        if (!hasPopup) {
            // Puts a template without any content under the popup's path, so that there is nothing
            // to show.
            Assets::Add("BingoRoom/Prefabs/RoomPlugins/RoundHighlights/kavo-ui-popup-winners Variant", "{}");
        }
        room.Players->FirstBingo = me;
        room.Players->MostDaubs = PlayerDataModel{.Id = "x", .Name = "X", .Country = "nowhere", .AvatarId = "nobody"};
        const auto end = room.End();
        room.Room.Game.Step(2);
        // Without a popup there is no button to wait for, so the phase has to end by itself. With
        // one it must still be waiting for the tap.
        EXPECT_EQ(end.IsFinished(), !hasPopup);
        if (hasPopup) {
            room.Room.Game.Tap("_continueButton");
            room.Room.Game.Step(2);
        }
        // Only the first bingo belongs to the main player, which makes 100. Without a popup the
        // coins have to come although nobody tapped. With one, a missing picture of the other
        // player must neither stop the payment nor double it.
        EXPECT_EQ(room.Coins(), 100);
        ASSERT_TRUE(end.IsFinished());
        EXPECT_TRUE(Outcome<bool>(end.State()).Value());
    }
}

// Leaves the room at a different frame in each run, so that the disposal also falls between the
// steps of the payment.
TEST(RoundHighlightsTests, ARoomThatIsLeftPaysAllOrNothing) {
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        RoomAtItsEnd room;
        // Two rewards are needed here, since a single one could not be paid in part.
        room.Players->FirstBingo = room.Players->MostBingos = me;
        breakIn.With(room.Room.Game, [&] { room.Room.Root->Dispose(); });
        const auto end = room.End();
        // Thirty frames of 0.1 seconds make 3 seconds: 1.2 before the tap, and 1.8 after it for
        // the payment and the end of the phase.
        for (int i = 0; i < 30; i++) {
            // Once the room is disposed there is no button left to tap.
            if (i == 12 && !breakIn.Happened()) {
                room.Room.Game.Tap("_continueButton");
            }
            room.Room.Game.StepFrame(0.1);
        }
        // 250 is 100 for the first bingo and 150 for the most bingos. Either number alone would
        // mean that the payment was torn apart.
        EXPECT_THAT(room.Coins(), testing::AnyOf(0, 250));
    });
}

}  // namespace Kavo::Bingo::RoundHighlights
