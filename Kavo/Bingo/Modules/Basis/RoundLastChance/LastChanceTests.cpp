#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosterReleaseAnimator.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModuleController.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsService.h"
#include "Kavo/Bingo/Modules/Plugins/EndLastChance/EndLastChanceModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/Testing/TestWallet.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::RoundLastChance {

using namespace BingoCards;
using LastChanceCannon::LastChanceCannonModule;
using LastChanceWildDaubs::LastChanceWildDaubsModule;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Answers for the player.
class ExitQuestion final : public Object, public IShowPopupControllerCommand {
public:
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest, CancellationToken) override {
        Asked++;
        return ReadyTask(AnyResult(std::make_shared<bool>(Leaves)));
    }

    int Asked = 0;
    bool Leaves = false;
};

class Chest : public Component, public IFreeBoosterChestView {
public:
    Handle<RectTransform> RewardsOrigin() const override { return &OwnTransform(); }
    Task<> PlayRewardEnteringAnimationAsync(CancellationToken) override {
        Opened++;
        return ReadyTask();
    }
    Task<> CloseAfterReleaseAsync(CancellationToken) override {
        Closed++;
        return ReadyTask();
    }

    int Opened = 0;
    int Closed = 0;
};

template <class... TModule>
void InstallModules(ContainerBuilder& builder) {
    (Make<TModule>()->Load(builder), ...);
    (TModule::LoadAtBootstrap(builder), ...);
}

// A room with two cards after its last ball.
class LastChanceRoom {
public:
    // Without settings of the room only the activities of the test take part.
    void OpenRoom(const Room::RoomModulesDataModel& modules = {}, int shots = 2) {
        _room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                            "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                        &_room.Layout->Place->Owner())
                                ->TopPanel();
        _room.Root->Execute<EndLastChance::EndLastChanceController>();
        Start<LastChanceCannonModule, LastChanceCannon::LastChanceCannonController,
              LastChanceCannon::ILastChanceCannonService>(modules);
        Start<LastChanceWildDaubsModule, LastChanceWildDaubs::LastChanceWildDaubsController,
              LastChanceWildDaubs::ILastChanceWildDaubsService>(modules);
        _room.Root->Execute<RoundLastChanceModuleController>();

        Round::StartRoundDataModel round{.RoundId = "round"};
        round.Cannon.emplace().Shots.resize(static_cast<std::size_t>(shots), {.Outcomes = {{}}});
        for (const auto& card : Cards) {
            round.Cards.push_back({.CardId = card->Id()});
            card->Activate();
            card->DeactivateCells();
        }
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
        _room.Bus->Publish(Room::CardsReadyEvent{{Cards.begin(), Cards.end()}});
        _room.Bus->Publish(Room::RoundStartedEvent{});
        _room.Game.Step(0.1);
    }
    template <class TModule, class TController, class TResources>
    void Start(const Room::RoomModulesDataModel& modules) {
        if (_room.Resolve<LastChanceActivityInfo<TModule>>()->Collect(modules, {}).Collected) {
            _room.Root->Execute<LastChanceActivityModuleControllerOf<TController, TResources>>();
        }
    }
    Task<bool> EndRound() {
        return Make<LastChanceRoundEndPhase>(_room.Resolve<LastChancePhaseSignal>())->ExecuteAsync({});
    }
    // Until the panel stands.
    Task<bool> EndRoundAndWait() {
        auto end = EndRound();
        _room.Game.Step(1);
        return end;
    }
    Subscription Register(RoundLastChanceActivitySlotId slot, RoundLastChanceActivity activity) {
        return _room.Resolve<IRoundLastChanceActivitiesRegistry>()->Register(slot, std::move(activity));
    }
    static RoundLastChanceActivity Idle() {
        return {[](const auto&, const auto&) { return ReadyTask(); },
                [](CancellationToken token) { return Delay(10000, token); }};
    }
    std::vector<CardCellData> CellsDaubedBy(DaubSource source) const {
        std::vector<CardCellData> cells;
        for (const auto& card : Cards) {
            for (const auto& cell : card->Cells()) {
                if (cell->DaubState().DaubSource == source) {
                    cells.push_back({card->Id(), cell->Index()});
                }
            }
        }
        return cells;
    }

    TestStorage _storage;
    const Ref<Features::SkuSystem::TestWallet> _wallet = Make<Features::SkuSystem::TestWallet>();
    const Ref<ExitQuestion> _question = Make<ExitQuestion>();
    TestRoomScope _room{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(_wallet)
            .As<Features::SkuSystem::IBalanceService, Features::SkuSystem::IBalanceContext>();
        builder.RegisterInstance(_question).As<IShowPopupControllerCommand>();
        builder.RegisterInstance(_storage.Storage).As<IKeyValueStorage>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
        builder.Register<Features::Room::TestRoundModes>(Lifetime::Singleton)
            .As<Features::RoundModes::IRoundModesService>();
        builder.Register<Features::Room::TestBingoRewards>(Lifetime::Singleton)
            .As<Features::Room::IBingoRewardsService>();
        builder.Register<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry>(Lifetime::Singleton);
        builder.Register<Features::ExitRoundConfirmation::ExitRoundConfirmationContentRegistry>(Lifetime::Singleton)
            .As<Features::ExitRoundConfirmation::IExitRoundConfirmationContentRegistry>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<Round::ModifierEffectsTaskAwaiter>(Lifetime::Singleton)
            .As<Round::IModifierEffectsTaskAwaiter>();
        builder.Register<Round::RoundRewardsService>(Lifetime::Scoped).As<Round::IRoundRewardsService>();
        builder.Register<Character::NoCharacterChargeService>(Lifetime::Singleton)
            .As<Character::ICharacterChargeService>();
        builder.Install<A2BAnimationInstaller>();
        InstallModules<BingoCardsModule, RoundLastChanceModule, EndLastChance::EndLastChanceModule,
                       LastChanceCannonModule, LastChanceWildDaubsModule>(builder);
    }};
    std::vector<Ref<BingoCard>> Cards{MakeTestCard(1, 3), MakeTestCard(2, 3)};
    std::vector<Room::LastChanceActivatedEvent> _uses;
    Subscription _used =
        _room.Bus->Subscribe<Room::LastChanceActivatedEvent>([this](const auto& event) { _uses.push_back(event); });
};

class LastChanceTests : public testing::Test, public LastChanceRoom {};

Room::RoomModulesDataModel RoomWithCannon(int price = 100) {
    return {.Cannon = Features::RoomProgression::CannonDataModel{.Id = "cannon", .Cost = {{{1, price}, {1, 7}}}}};
}
Room::RoomModulesDataModel RoomWithWildDaubs() {
    return {.WildDaub = Features::RoomProgression::WildDaubDataModel{.Cost = {{{1, 200}}}}};
}
constexpr auto Button = "_activateButton";

}  // namespace

TEST_F(LastChanceTests, ItShowsItsPanelAndClosesWhenNothingHappens) {
    std::vector<double> shown;
    auto subscription = _room.Bus->Subscribe<Room::LastChancePanelShownEvent>(
        [&](const auto&) { shown.push_back(FrameClockOfProcess().Scaled()); });
    auto idle = Register(RoundLastChanceActivitySlotId::Slot2, Idle());
    OpenRoom();
    const double start = FrameClockOfProcess().Scaled();
    auto end = EndRoundAndWait();
    ASSERT_THAT(shown, SizeIs(1));
    EXPECT_GE(shown[0], start + 0.4);
    _room.Game.Step(298);
    _room.Resolve<ILastChanceActivityLocksHandler>()->ReportLastChanceActivated();
    _room.Game.Step(299);
    EXPECT_FALSE(end.IsFinished()) << "Who tries to use something has the whole time again.";
    _room.Game.Step(2);
    ASSERT_TRUE(end.IsFinished());
    EXPECT_TRUE(Outcome<bool>(end.State()).Value());
}

TEST_F(LastChanceTests, AFailureLeadsToTheResultsToo) {
    const Annalo::CapturedLog log;
    auto fail = [](const auto&...) -> Task<> { throw InvalidOperationError("It is broken."); };
    bool ran = false;
    auto broken = Register(RoundLastChanceActivitySlotId::Slot2, {fail, [&](const auto&) {
                                                                      ran = true;
                                                                      return ReadyTask();
                                                                  }});
    auto failing = Register(RoundLastChanceActivitySlotId::Slot3, {Idle().InitializeAsync, fail, fail});
    EXPECT_THROW((void)Register(RoundLastChanceActivitySlotId::Slot3, Idle()), ArgumentError);
    OpenRoom();
    auto end = EndRoundAndWait();
    ASSERT_TRUE(end.IsFinished());
    EXPECT_TRUE(Outcome<bool>(end.State()).Value());
    EXPECT_FALSE(ran) << "What has no button is left out.";
    EXPECT_THAT(log.Lines(), SizeIs(3));
}

TEST_F(LastChanceTests, WithoutABingoLeftThereIsNone) {
    for (const auto& card : Cards) {
        card->CompleteBingoPatterns({BingoPattern({0}, 0), BingoPattern({1}, 0), BingoPattern({2}, 0)});
    }
    bool started = false;
    auto subscription = _room.Bus->Subscribe<Room::LastChanceStartedEvent>([&](const auto&) { started = true; });
    OpenRoom(RoomWithCannon());
    _room.Game.Step(0.1);
    EXPECT_TRUE(EndRound().IsFinished());
    EXPECT_FALSE(started);
}

TEST_F(LastChanceTests, WhoeverHasWonNothingIsAskedBeforeHeLeaves) {
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    auto leave = [&] {
        _room.Game.Tap("ExitButton");
        _room.Game.Step(0.5);
        return end.IsFinished();
    };
    EXPECT_FALSE(leave());
    EXPECT_EQ(_question->Asked, 1);
    {
        auto lock =
            _room.Resolve<ILastChanceActivityLocksHandler>()->TryLockActivity(RoundLastChanceActivitySlotId::Slot3);
        EXPECT_FALSE(
            _room.Resolve<ILastChanceActivityLocksHandler>()->TryLockActivity(RoundLastChanceActivitySlotId::Slot2));
        EXPECT_FALSE(leave());
        EXPECT_EQ(_question->Asked, 1) << "Not while something plays.";
    }
    _room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    EXPECT_TRUE(leave());
    EXPECT_EQ(_question->Asked, 1);
}

TEST_F(LastChanceTests, TheCannonHitsACellOfEachCard) {
    _wallet->Set(SkuId::Coins, 130);
    _wallet->Set(SkuId::FreeLastChanceCannon, 1);
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    _room.Game.Tap(Button);
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 0);
    _room.Game.Step(4);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), SizeIs(2));
    EXPECT_FALSE(end.IsFinished());
    _room.Game.Tap(Button);
    _room.Game.Step(5);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), SizeIs(4));
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 30) << "Of two prices the first counts.";
    EXPECT_THAT(_wallet->Reasons, ElementsAre("Cannon/round_1", "Cannon/round_2"));
    ASSERT_THAT(_uses, SizeIs(2));
    EXPECT_TRUE(_uses[0].IsFree);
    EXPECT_FALSE(_uses[1].IsFree);
    EXPECT_EQ(_uses[1].ActivationNumber, 2);
    EXPECT_TRUE(end.IsFinished()) << "There are no more shots.";
}

TEST_F(LastChanceTests, AShotThatCantBePaidChangesNothing) {
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    _room.Game.Step(4);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), IsEmpty());
    EXPECT_THAT(_uses, IsEmpty());
    EXPECT_FALSE(end.IsFinished());
    EXPECT_TRUE(_room.Game.World->Find(Button)->IsActiveInHierarchy());
}

// Free uses that the round has brought come first, and what is left of them is a reward.
TEST_F(LastChanceTests, ModesWithoutAPriceHaveTheirFreeUses) {
    auto modules = RoomWithCannon();
    modules.Cannon->Cost.reset();
    OpenRoom(modules);
    auto cannon = _room.Resolve<LastChanceCannon::ILastChanceCannonService>();
    auto rewards = _room.Resolve<Round::IRoundRewardsService>();
    EXPECT_FALSE(cannon->EnsureCanUse());
    _wallet->Set(SkuId::FreeLastChanceCannon, 1);
    _room.Bus->Publish(Room::InRoundRewardGrantedEvent{.Amount = 2, .SkuId = SkuId::FreeLastChanceCannon});
    EXPECT_EQ(cannon->FreeUses().Value(), 3);
    EXPECT_TRUE(cannon->EnsureCanUse() && cannon->TryPay());
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 1);
    EXPECT_EQ(SkuExtensions::GetAmount(rewards->GetUnusedFreeBoosterRewards()->Skus.at(0)), 1);
    EXPECT_TRUE(cannon->TryPay() && cannon->TryPay());
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 0);
    EXPECT_FALSE(rewards->GetUnusedFreeBoosterRewards());
    EXPECT_FALSE(cannon->TryPay());
    EXPECT_EQ(cannon->UsedCount(), 3);
}

TEST_F(LastChanceTests, AWildDaubGoesWhereThePlayerTaps) {
    _wallet->Set(SkuId::Coins, 500);
    Cards[0]->Cells()[3]->Daub(DaubSource::Player, true);
    OpenRoom(RoomWithWildDaubs(), 3);
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    _room.Game.Step(1);
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 500) << "He pays when he has chosen.";
    auto cell = [this](std::size_t card, std::size_t index) {
        return dynamic_cast<TestCellView*>(Cards[card]->Cells()[index]->View().Get());
    };
    EXPECT_FALSE(cell(0, 3)->IsTappable());
    ASSERT_TRUE(cell(1, 7)->IsTappable());
    cell(1, 7)->Clicked().Raise();
    cell(1, 8)->Clicked().Raise();
    EXPECT_FALSE(cell(1, 8)->IsTappable());
    _room.Game.Step(3);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceWildDaubs), ElementsAre(CardCellData{2, 7}));
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 300);
    ASSERT_THAT(_uses, SizeIs(1));
    EXPECT_EQ(_uses[0].Type, Room::LastChanceActivationType::Wild);

    // A bingo ends it.
    _room.Game.Tap(Button);
    _room.Game.Step(1);
    cell(0, 7)->Clicked().Raise();
    _room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    _room.Game.Step(4);
    EXPECT_TRUE(end.IsFinished());
}

TEST_F(LastChanceTests, FreeBoostersFlyFromTheChestToTheirButtons) {
    auto flights = _room.Resolve<Room::IFreeBoosterFlightTracker>();
    auto targets = _room.Resolve<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry>();
    auto chest = SceneObject::Create("Chest", &_room.Layout->Place->Owner())->Add<Chest>();
    auto button = Instantiate(Assets::Load<Template<LastChanceButtonView>>(
                                  "BingoRoom/Prefabs/RoomPlugins/LastChanceCannon/LastChanceCannonView"),
                              &_room.Layout->Place->Owner());
    auto registration = targets->RegisterSkuTargetView(SkuId::FreeLastChanceCannon, button);
    bool isRevealed = false;
    auto animator = Make<LastChanceFreeBoosterReleaseAnimator>(
        chest, targets, _room.Resolve<IA2BPresetProvider>(), _room.Resolve<IA2BFlyingPrefabProvider>(),
        _room.Resolve<ICameraProvider>(), [&](const auto&) { isRevealed = true; });
    std::vector boosters{SkuExtensions::Create(SkuId::FreeLastChanceCannon, 2),
                         SkuExtensions::Create(SkuId::FreeLastChanceWildDaubs, 1)};
    auto release = animator->PlayAsync({{boosters}, flights->TrackFlights(boosters)}, {});
    EXPECT_TRUE(isRevealed);
    EXPECT_EQ(flights->GetPendingCount(SkuId::FreeLastChanceCannon), 2);
    _room.Game.Step(4);
    EXPECT_TRUE(release.IsFinished());
    EXPECT_FALSE(flights->HasPending());
    EXPECT_EQ(chest->Opened, 1) << "The other one has no button.";
    EXPECT_EQ(chest->Closed, 1);
}

// In the midst of shots and flights; the end of the game finds what stays.
TEST(LeftLastChanceTests, LeavesNothingBehind) {
    for (const char* button : {"LastChanceCannonView", "LastChanceWildDaubsView"}) {
        SCOPED_TRACE(button);
        BreakIn::AtEachFrame([&](BreakIn& breakIn) {
            LastChanceRoom room;
            room._wallet->Set(SkuId::Coins, 500);
            auto modules = RoomWithCannon();
            modules.WildDaub = RoomWithWildDaubs().WildDaub;
            room.OpenRoom(modules);
            breakIn.With(room._room.Game, [&] {
                room._room.Root->Dispose();
                room._room.Scope->Dispose();
            });
            auto end = room.EndRound();
            auto step = [&](int frames) {
                for (int i = 0; i < frames; i++) {
                    room._room.Game.StepFrame(0.15);
                }
                return !breakIn.Happened();
            };
            if (step(7)) {
                room._room.Game.Tap(std::string(button) + "/_activateButton");
                if (step(7)) {
                    dynamic_cast<TestCellView&>(*room.Cards[1]->Cells()[7]->View()).Clicked().Raise();
                }
            }
            step(20);
        });
    }
}

}  // namespace Kavo::Bingo::RoundLastChance
