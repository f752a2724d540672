/*
 * Plays rounds in a test room and checks what full power-ups, and the modifiers they place, do to
 * the cells, the wallet, the sounds and the end of the round. The usual path is to fill _data,
 * call Start with a queue, charge the front of the queue through Daub, step the game clock until
 * flights and explosions are over, and then look at cells or collected events. _data has to be
 * complete before Start, which publishes a copy of it. Daubs meant just for charging go to cells
 * from 19 up as a rule, clear of the targets.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpTargets.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsModule.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/BombPowerUp/BombPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/CandyPowerUp/CandyPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/CharacterChargePowerUp/CharacterChargePowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPowerUp/DaubPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/GachaPowerUp/GachaPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/InstantBingoPowerUp/InstantBingoPowerUpModule.h"
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/DiagonalSplit.h"
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/SuperChargerPowerUpModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::PowerUps {

using namespace BingoCards;
using Round::PowerUpType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Stands in for both the balance service and its context, and keeps no balance at all. TrySpend
// notes the SKU and returns false, so tests that pass with it also show that a power-up acts
// without a granted payment.
class FakeWallet final : public Object,
                         public Features::SkuSystem::IBalanceService,
                         public Features::SkuSystem::IBalanceContext {
public:
    Event<SkuId, int, int>& BalanceChanged() override { return _changed; }
    Event<SkuId>& NotEnoughBalance() override { return _notEnough; }
    int GetBalance(SkuId) override { return 0; }
    bool EnsureEnoughBalance(SkuId, int) override { return false; }
    void Set(SkuId, int) override {}
    void Increase(SkuId, int) override {}
    bool TrySpend(SkuId skuId, int) override {
        // A SKU equal to Broken throws before it is noted, so it doesn't show up in Spent.
        if (skuId == Broken) {
            throw InvalidOperationError("The wallet is stuck.");
        }
        Spent.push_back(skuId);
        return false;
    }
    Subscription Enter(Features::SkuSystem::BalanceMovementScope) override { return {}; }
    std::optional<Features::SkuSystem::BalanceMovementScope> TryGetCurrent() const override { return {}; }

    std::vector<SkuId> Spent;
    SkuId Broken = SkuId::Unknown;

private:
    Event<SkuId, int, int> _changed;
    Event<SkuId> _notEnough;
};

// Works in two passes: Load runs for all the modules first, and only then LoadAtBootstrap. The
// comma folds keep the order of the template arguments within each pass.
template <class... TModule>
void InstallModules(ContainerBuilder& builder) {
    (Make<TModule>()->Load(builder), ...);
    (TModule::LoadAtBootstrap(builder), ...);
}

// The daubs are the number it takes to fill the power-up. The model is shared, so a test can
// change its Details before Start and read it again after the round has run.
Ref<Round::PowerUpDataModel> MakePowerUp(PowerUpType type, int daubs, const std::vector<CardCellData>& targets = {}) {
    return std::make_shared<Round::PowerUpDataModel>(type, daubs, MakeTestDetails(targets));
}

// A room with two cards and the modules of all power-ups. Start() takes the power-ups of its round.
class PowerUpsRoom {
public:
    explicit PowerUpsRoom(bool hasPowerUps = true) : _hasPowerUps(hasPowerUps) {}
    // The controllers have to run before the events are published, since PowerUpsModuleController
    // only hears of the round's start once it has subscribed. Tests without power-ups skip that
    // controller, but the modifier controllers run in either case.
    void Start(std::vector<Ref<Round::PowerUpDataModel>> queue) {
        _data.PowerUps = Round::PowerUpsDataModel{std::move(queue)};
        for (const auto& card : Cards) {
            _data.Cards.push_back({.CardId = card->Id()});
            card->Activate();
        }
        _room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                            "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                        &_room.Layout->Place->Owner())
                                ->TopPanel();
        if (_hasPowerUps) {
            _room.Root->Execute<PowerUpsModuleController>();
        }
        _room.Root->Execute<ModifierModuleController<BombPowerUp::BombPowerUpRoundController>>();
        _room.Root->Execute<ModifierModuleController<CandyPowerUp::CandyPowerUpRoundController>>();
        _room.Root->Execute<ModifierModuleController<GachaPowerUp::GachaPowerUpRoundController>>();
        _room.Root->Execute<ModifierModuleController<InstantBingoPowerUp::InstantBingoPowerUpRoundController>>();
        // Copies _data, so later changes to its own fields don't reach the room. The power-up
        // models inside are shared pointers, however, and stay the same objects as in the test's
        // queue.
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(_data)});
        _room.Bus->Publish(Room::CardsReadyEvent{{Cards.begin(), Cards.end()}});
        _room.Game.Step(0.1);
        // Comes last because the power-ups controller reads the loaded round data as soon as this
        // arrives.
        _room.Bus->Publish(Room::RoundStartedEvent{});
    }
    Ref<ICardCell> Cell(CardCellData place) const {
        // Card ids start at 1 and cell indexes at 0, so {2, 7} is the cell with index 7 of
        // Cards[1]. An index the card doesn't have throws in at().
        return Cards[static_cast<std::size_t>(place.CardId) - 1]->CellsByIndexes().at(place.CellIndex);
    }
    // Changes the cell before it publishes the event, so that subscribers find the cell daubed
    // already. The event is what charges power-ups, whichever card it names.
    void Daub(CardCellData place) {
        Cell(place)->Daub(DaubSource::Player, true);
        _room.Bus->Publish(Room::CellValidDaubedEvent{Cell(place), DaubSource::Player, place.CardId});
    }
    DaubSource SourceAt(CardCellData place) const { return Cell(place)->DaubState().DaubSource; }

    // This member, the storage and the wallet are used by the lambda given to _room, so they have
    // to be declared before it: members are initialised in the order of declaration and destroyed
    // in reverse.
    const bool _hasPowerUps;
    TestStorage _storage;
    const Ref<FakeWallet> _wallet = Make<FakeWallet>();
    TestRoomScope _room{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(_wallet)
            .As<Features::SkuSystem::IBalanceService, Features::SkuSystem::IBalanceContext>();
        builder.RegisterInstance(_storage.Storage).As<IKeyValueStorage>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<Round::ModifierEffectsTaskAwaiter>(Lifetime::Singleton)
            .As<Round::IModifierEffectsTaskAwaiter>();
        builder.Register<Character::NoCharacterChargeService>(Lifetime::Singleton)
            .As<Character::ICharacterChargeService>();
        builder.Register<BingoFlyingObjectsAnimator>(Lifetime::Scoped).As<IBingoFlyingObjectsAnimator>();
        builder.Install<A2BAnimationInstaller>();
        InstallModules<BingoCardsModule, DaubPowerUp::DaubPowerUpModule, ClusterPowerUp::ClusterPowerUpModule,
                       InstantBingoPowerUp::InstantBingoPowerUpModule, CandyPowerUp::CandyPowerUpModule,
                       BombPowerUp::BombPowerUpModule, GachaPowerUp::GachaPowerUpModule,
                       CharacterChargePowerUp::CharacterChargePowerUpModule,
                       SuperChargerPowerUp::SuperChargerPowerUpModule>(builder);
        if (_hasPowerUps) {
            InstallModules<PowerUpsModule>(builder);
        }
    }};
    // The ids have to match the positions here, 1 for the first card and 2 for the second, because
    // Cell computes the position from the id.
    std::vector<Ref<BingoCard>> Cards{MakeTestCard(1, 3), MakeTestCard(2, 3)};
    Round::StartRoundDataModel _data{.RoundId = "round"};
};

// Inherits the room, so each test gets a new one with power-ups. Tests that need another kind of
// room, or several, use TEST and make their own PowerUpsRoom.
class PowerUpsTests : public testing::Test, public PowerUpsRoom {};

}  // namespace

TEST_F(PowerUpsTests, AFullPowerUpDaubsWhatItAimsAt) {
    std::vector<PowerUpType> used;
    auto subscription =
        _room.Bus->Subscribe<Room::PowerUpUsedEvent>([&](const auto& event) { used.push_back(event.PowerUpType); });
    // The player will have daubed one of the targets when the power-up is full.
    Start({MakePowerUp(PowerUpType::DoubleDaub, 2, {{1, 0}, {2, 7}}),
           MakePowerUp(PowerUpType::Cluster, 1, {{2, 10}, {2, 11}, {2, 14}})});
    // The first of two daubs, so the power-up is half full and {2, 7} has to stay free. The second
    // one, on {1, 20}, fills it.
    Daub({1, 0});
    _room.Game.Step(2);
    EXPECT_EQ(SourceAt({2, 7}), DaubSource::None);
    Daub({1, 20});
    _room.Game.Step(3);
    EXPECT_EQ(SourceAt({2, 7}), DaubSource::DaubPowerUp);
    EXPECT_EQ(SourceAt({1, 0}), DaubSource::Player);
    // Cells 0 and 20 are the player's, and the third is the one that replaces the target {1, 0}.
    EXPECT_THAT(GetDaubedCellIndexes(*Cards[0]), SizeIs(3)) << "The other daub moves to a cell that is free.";
    Daub({1, 24});
    _room.Game.Step(2);
    EXPECT_EQ(SourceAt({2, 10}), DaubSource::None);
    double shot = 0;
    // Steps single frames to catch the very frame in which the cluster daubs. The zero in shot
    // means that no bolt has been seen yet, so only its first appearance sets the time. The limit
    // of 400 frames ends the loop if nothing happens.
    for (int i = 0; i < 400 && SourceAt({2, 10}) == DaubSource::None; i++) {
        _room.Game.StepFrame();
        if (shot == 0 && _room.Game.World->Find("Bolt")) {
            shot = FrameClockOfProcess().Scaled();
        }
    }
    // Both times are scaled game time, and the daub has to follow the bolt by 1.5 seconds, give or
    // take 0.05.
    EXPECT_NEAR(FrameClockOfProcess().Scaled() - shot, 1.5, 0.05);
    // The loop above stopped as soon as cell 10 was daubed, so cells 11 and 14 pass only if they
    // didn't come later than it.
    for (int index : {10, 11, 14}) {
        EXPECT_EQ(SourceAt({2, index}), DaubSource::ClusterPowerUp) << "All in the same frame.";
    }
    _room.Game.Step(3);
    EXPECT_THAT(used, ElementsAre(PowerUpType::DoubleDaub, PowerUpType::Cluster));
    EXPECT_THAT(_wallet->Spent, ElementsAre(SkuId::PowerUpDoubleDaub, SkuId::PowerUpCluster));
}

// What the power-up wins counts even if the last daub of the round has filled it.
TEST_F(PowerUpsTests, TheEndOfTheRoundWaitsForAFullPowerUp) {
    std::vector<PowerUpType> used;
    auto subscription =
        _room.Bus->Subscribe<Room::PowerUpUsedEvent>([&](const auto& event) { used.push_back(event.PowerUpType); });
    const std::vector queue{
        MakePowerUp(PowerUpType::SingleDaub, 1, {{1, 0}}), MakePowerUp(PowerUpType::Cluster, 1, {{2, 10}, {2, 11}}),
        MakePowerUp(PowerUpType::InstantBingo, 1, {{1, 9}}), MakePowerUp(PowerUpType::CharacterCharge, 1)};
    Start(queue);
    // Each power-up needs one daub, so daub i fills the one at position i: cell 20 the single
    // daub, 21 the cluster, 22 the instant bingo and 23 the character charge.
    for (std::size_t i = 0; i < queue.size(); i++) {
        Daub({1, 20 + static_cast<int>(i)});
        // Starts to wait right after the daub, with no frame between, so the power-up must have
        // reported its task by then. The wait may take up to 150 frames of 0.1, which is 15
        // seconds of game time.
        auto end = _room.Resolve<Room::IRoundEndTaskAwaiter>()->WaitAllAsync();
        for (int frame = 0; frame < 150 && !end.IsFinished(); frame++) {
            _room.Game.StepFrame(0.1);
        }
        EXPECT_TRUE(end.IsFinished());
        // The loop ends here if a use is missing, since the later counts would be off as well.
        ASSERT_THAT(used, SizeIs(i + 1));
    }
    EXPECT_EQ(SourceAt({1, 0}), DaubSource::DaubPowerUp);
    EXPECT_EQ(SourceAt({2, 10}), DaubSource::ClusterPowerUp);
    EXPECT_TRUE(Cell({1, 9})->IsModifierActive(ModifierType::InstantBingo));
}

TEST_F(PowerUpsTests, ModifiersActWhenTheirCellIsDaubed) {
    // The experience id on the target picks the entry of the round's modifiers that tells which
    // cells the explosion reaches.
    auto powerUp = [](PowerUpType type, int cell, int experience) {
        auto made = MakePowerUp(type, 1, {{1, cell}});
        (*(*made->Details)->Targets)[0]->ExperienceId = experience;
        return made;
    };
    // Entry 1 reaches {1, 2} and {1, 3}, entry 2 reaches {1, 3} and {2, 5}. The bomb at {1, 1}
    // uses entry 1 and so hits the candy at {1, 2}, which uses entry 2. They share {1, 3}, where
    // the bomb comes first, so only {2, 5} proves that the candy went off.
    _data.Experience = Round::ExperienceDataModel{
        .Modifiers = {{{1, MakeTestDetails({{1, 2}, {1, 3}})}, {2, MakeTestDetails({{1, 3}, {2, 5}})}}}};
    _data.PotentialRewards = Round::PotentialRewardsDataModel{{{{1, 8, {SkuExtensions::Create(SkuId::Coins, 70)}}}}};
    int bingos = 0;
    std::vector<int> coins;
    auto instant = _room.Bus->Subscribe<Room::InstantBingoEvent>([&](const auto&) { bingos++; });
    auto rewards = _room.Bus->Subscribe<Room::InRoundRewardGrantedEvent>(
        [&](const auto& event) { coins.push_back(event.Amount); });
    Start({powerUp(PowerUpType::Bomb, 1, 1), powerUp(PowerUpType::Candy, 2, 2), powerUp(PowerUpType::Gacha, 8, 0),
           powerUp(PowerUpType::InstantBingo, 9, 0)});
    // The daubs fill the bomb, the candy, the capsule and the instant bingo in turn. The capsule
    // is third, hence the special case for 22.
    for (int daub : {20, 21, 22, 23}) {
        Daub({2, daub});
        if (daub == 22) {
            // Daubs the cell while the capsule is on its way there.
            _room.Game.Step(0.6);
            Daub({1, 8});
        }
        _room.Game.Step(3);
    }
    EXPECT_TRUE(Cell({1, 1})->IsModifierActive(ModifierType::Bomb));
    EXPECT_TRUE(Cell({1, 2})->IsModifierActive(ModifierType::Candy));
    EXPECT_TRUE(Cell({1, 9})->IsModifierActive(ModifierType::InstantBingo));
    // Looks the capsule up by its modifier, because cell 8 was taken during the flight and the
    // test leaves open which free cell it chose instead.
    auto capsule = std::ranges::find_if(Cards[0]->Cells(),
                                        [](const auto& cell) { return cell->IsModifierActive(ModifierType::Gacha); });
    ASSERT_NE(capsule, Cards[0]->Cells().end());
    EXPECT_NE((*capsule)->Index(), 8);

    Daub({1, 1});
    auto end = _room.Resolve<Room::IRoundEndTaskAwaiter>();
    EXPECT_TRUE(end->HasTasks()) << "The round waits for what the explosions still win.";
    _room.Game.Step(4);
    EXPECT_EQ(SourceAt({1, 2}), DaubSource::BombPowerUp);
    EXPECT_EQ(SourceAt({1, 3}), DaubSource::BombPowerUp);
    EXPECT_EQ(SourceAt({2, 5}), DaubSource::CandyPowerUp) << "The bomb has set off the candy.";
    if (!IsDaubed(**capsule)) {  // the explosions may have reached it
        Daub({1, (*capsule)->Index()});
    }
    // The reward was set for cell 8, but must be granted once, from the cell where the capsule
    // landed.
    EXPECT_THAT(coins, ElementsAre(70)) << "The reward has moved with its capsule.";
    Daub({1, 9});
    // Checked without a step, so the event has to come with the daub itself and not after an
    // effect.
    EXPECT_EQ(bingos, 1);
    _room.Game.Step(4);
    EXPECT_FALSE(end->HasTasks());
}

// The player has paid for these power-ups.
TEST_F(PowerUpsTests, WhatAimsAtAFinishedCardGoesToAnOpenOne) {
    // Both the bomb and the cells its explosion reaches lie on card 1, which is finished before
    // the first daub. Bomb and explosion have to move to card 2 together.
    const auto bomb = MakePowerUp(PowerUpType::Bomb, 1, {{1, 1}});
    (*(*bomb->Details)->Targets)[0]->ExperienceId = 1;
    _data.Experience = Round::ExperienceDataModel{.Modifiers = {{{1, MakeTestDetails({{1, 0}, {1, 2}})}}}};
    Start({bomb, MakePowerUp(PowerUpType::Cluster, 1, {{1, 10}, {1, 11}, {1, 14}}),
           MakePowerUp(PowerUpType::Cluster, 1, {{2, 4}}), MakePowerUp(PowerUpType::Bomb, 1, {{2, 4}})});
    Cards[0]->Deactivate();
    Daub({2, 20});
    _room.Game.Step(3);
    // Does two things at once: it sets off the bomb, which has moved from {1, 1} to {2, 1}, and it
    // fills the first cluster.
    Daub({2, 1});
    _room.Game.Step(3);
    EXPECT_EQ(SourceAt({2, 0}), DaubSource::BombPowerUp);
    EXPECT_EQ(SourceAt({2, 2}), DaubSource::BombPowerUp);
    // The cluster's view is up already while the bomb's cells are being checked. Its daubs are
    // counted only after the next five seconds.
    EXPECT_TRUE(_room.Game.World->Find("_cloud"));
    const auto byCluster = [](const auto& cell) { return cell->DaubState().DaubSource == DaubSource::ClusterPowerUp; };
    _room.Game.Step(5);
    EXPECT_EQ(std::ranges::count_if(Cards[1]->Cells(), byCluster), 3);

    // From here on no card is open. The two daubs fill the second cluster and the last bomb, which
    // now have nowhere to go, so no cloud may appear and no bomb may land.
    Cards[1]->Deactivate();
    for (const int daub : {21, 22}) {
        Daub({2, daub});
        _room.Game.Step(0.5);
        EXPECT_FALSE(_room.Game.World->Find("_cloud"));
        _room.Game.Step(4);
    }
    EXPECT_FALSE(Cell({2, 4})->IsModifierActive(ModifierType::Bomb));
}

TEST_F(PowerUpsTests, ADaubWhoseCardIsFinishedMeanwhileGoesToAnOpenOne) {
    Start({MakePowerUp(PowerUpType::SingleDaub, 1, {{1, 0}})});
    Daub({2, 20});
    _room.Game.Step(1);
    ASSERT_EQ(SourceAt({1, 0}), DaubSource::None) << "It is on its way.";
    // The target was still open when the daub took off, so the choice has to be made again on
    // arrival.
    Cards[0]->Deactivate();
    _room.Game.Step(3);
    EXPECT_EQ(SourceAt({1, 0}), DaubSource::None);
    // One is the player's cell 20, the other the power-up's.
    EXPECT_THAT(GetDaubedCellIndexes(*Cards[1]), SizeIs(2));
}

TEST_F(PowerUpsTests, TwoOfAKindThatMeetTakeACellEach) {
    Start({MakePowerUp(PowerUpType::Bomb, 1, {{1, 1}}), MakePowerUp(PowerUpType::Bomb, 1, {{1, 1}})});
    // No step lies between the two daubs, so both bombs are under way before either has landed.
    // The second can't tell from the cell alone that it is taken.
    Daub({2, 20});
    Daub({2, 21});
    _room.Game.Step(6);
    EXPECT_EQ(std::ranges::count_if(Cards[0]->Cells(),
                                    [](const auto& cell) { return cell->IsModifierActive(ModifierType::Bomb); }),
              2);
}

TEST_F(PowerUpsTests, TheLastChanceWaitsOnlyUntilACapsuleIsOpen) {
    _data.PotentialRewards = Round::PotentialRewardsDataModel{{{{1, 8, {SkuExtensions::Create(SkuId::Coins, 70)}}}}};
    Start({MakePowerUp(PowerUpType::Gacha, 1, {{1, 8}})});
    Daub({2, 20});
    _room.Game.Step(3);
    Daub({1, 8});
    // Two awaiters are compared here: this one has to run empty once the capsule is open, while
    // the one for the end of the round still waits for the flying coins.
    const auto lastChance = _room.Resolve<Round::IModifierEffectsTaskAwaiter>();
    EXPECT_TRUE(lastChance->HasTasks());
    // Allows 200 frames of 0.05, so 10 seconds of game time.
    for (int i = 0; i < 200 && lastChance->HasTasks(); i++) {
        _room.Game.StepFrame(0.05);
    }
    EXPECT_FALSE(lastChance->HasTasks());
    EXPECT_TRUE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks()) << "The coins are still in the air.";
}

// A reward that can't be read costs the player neither the other rewards nor the daub.
TEST_F(PowerUpsTests, ARewardWithoutSenseCostsNoOther) {
    // The unreadable reward comes first, so that a failure there would also stop the coins behind
    // it.
    _data.PotentialRewards = Round::PotentialRewardsDataModel{
        {{{1, 8, {{15430001, {{"amount", "many"}}}, SkuExtensions::Create(SkuId::Coins, 70)}}}}};
    Start({MakePowerUp(PowerUpType::Gacha, 1, {{1, 8}})});
    std::vector<int> coins;
    auto rewards = _room.Bus->Subscribe<Room::InRoundRewardGrantedEvent>(
        [&](const auto& event) { coins.push_back(event.Amount); });
    Daub({2, 20});
    _room.Game.Step(3);
    Daub({1, 8});
    EXPECT_THAT(coins, ElementsAre(70));
    _room.Game.Step(6);
    EXPECT_FALSE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
    // The bad reward is reported once, and the coins and the daub add no error.
    EXPECT_THAT(TestGame::TakeErrors(), SizeIs(1));
}

TEST(NoPowerUpsTests, ModifiersExplodeInRoomsWithoutPowerUps) {
    PowerUpsRoom room(false);
    room._data.Experience = Round::ExperienceDataModel{.Modifiers = {{{1, MakeTestDetails({{1, 2}})}}}};
    room.Start({});
    // Puts the candy into the cell by hand, as no power-up can bring it here. The model holds the
    // cell index 1, the type, the experience id 1, which leads to {1, 2}, and the state.
    room.Cell({1, 1})->TryToAddMod(
        std::make_shared<CellModifierModel>(CellModifierModel{1, ModifierType::Candy, 1, CellModState::Active}));
    room.Daub({1, 1});
    room._room.Game.Step(2);
    EXPECT_EQ(room.SourceAt({1, 2}), DaubSource::CandyPowerUp);
}

// Leaves the room at each frame, in the midst of flights, explosions and lightning. The end of the game finds what is
// left behind.
TEST(LeftRoomTests, ARoomThatIsLeftLeavesNothingBehind) {
    // The lambda builds a whole new room on each run, because the one before has been disposed of.
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        PowerUpsRoom room;
        auto bomb = MakePowerUp(PowerUpType::Bomb, 1, {{1, 1}});
        (*(*bomb->Details)->Targets)[0]->ExperienceId = 1;
        room._data.Experience = Round::ExperienceDataModel{.Modifiers = {{{1, MakeTestDetails({{1, 2}, {1, 3}})}}}};
        room.Start({std::move(bomb), MakePowerUp(PowerUpType::Cluster, 1, {{2, 10}, {2, 11}}),
                    MakePowerUp(PowerUpType::DoubleDaub, 1, {{2, 5}, {1, 6}}),
                    MakePowerUp(PowerUpType::Gacha, 1, {{1, 8}}), MakePowerUp(PowerUpType::InstantBingo, 1, {{1, 9}}),
                    MakePowerUp(PowerUpType::SuperCharger, 1)});
        // Fills the bomb and lets it land before the break-ins begin, so that the daub on {1, 1}
        // further down can set it off.
        room.Daub({2, 20});
        room._room.Game.Step(3);
        breakIn.With(room._room.Game, [&] {
            // The root with its controllers goes first, while the services of the scope still
            // exist.
            room._room.Root->Dispose();
            room._room.Scope->Dispose();
        });
        room.Daub({1, 1});
        // With {1, 1} these make six daubs for the five power-ups left in the queue, all without a
        // frame between them. Flights, bolts, the capsule and the explosion are therefore under
        // way together.
        for (int daub : {21, 22, 23, 24, 19}) {
            room.Daub({2, daub});
        }
        // Gives the break-ins 40 frames of 0.15, or 6 seconds, to fall into.
        for (int i = 0; i < 40; i++) {
            room._room.Game.StepFrame(0.15);
        }
    });
}

TEST_F(PowerUpsTests, APowerUpThatFailsCostsNoOther) {
    const Annalo::CapturedLog log;
    // Paying for the bomb throws, while the type 77 isn't one the game knows. The single daub
    // behind them must still get its turn.
    _wallet->Broken = SkuId::PowerUpBomb;
    Start({MakePowerUp(PowerUpType(77), 1), MakePowerUp(PowerUpType::Bomb, 1, {{1, 4}}),
           MakePowerUp(PowerUpType::SingleDaub, 1, {{1, 5}})});
    for (int daub : {20, 21, 22}) {
        Daub({2, daub});
        _room.Game.Step(3);
    }
    // The bomb lands although its payment threw, so paying and acting must not hang on each other.
    EXPECT_TRUE(Cell({1, 4})->IsModifierActive(ModifierType::Bomb));
    EXPECT_EQ(SourceAt({1, 5}), DaubSource::DaubPowerUp);
    EXPECT_THAT(TestGame::TakeErrors(), SizeIs(2)) << "No such power-up can be paid, and the wallet is stuck.";
}

// Power-ups whose views fail are used up already, so they have to act all the same.
TEST_F(PowerUpsTests, PowerUpsActThoughNobodySeesThem) {
    const Annalo::CapturedLog log;
    // Replaces four prefabs with empty objects, so the views that should come from them fail. Two
    // belong to power-ups being applied, the other two to explosions.
    for (const auto* view : {"ClusterPowerUp/ClusterPowerUpApplyView", "CandyPowerUp/CandyExplosionView",
                             "BombPowerUp/BombExplosionView", "InstantBingoPowerUp/InstantBingoApplyView"}) {
        Assets::Add(std::string("BingoRoom/Prefabs/RoomPlugins/") + view, "{}");
    }
    _data.Experience =
        Round::ExperienceDataModel{.Modifiers = {{{1, MakeTestDetails({{1, 2}})}, {2, MakeTestDetails({{1, 3}})}}}};
    Start({MakePowerUp(PowerUpType::Cluster, 1, {{2, 10}, {2, 11}}),
           MakePowerUp(PowerUpType::InstantBingo, 1, {{1, 9}})});
    Daub({2, 20});
    Daub({2, 21});
    // Needs no power-up: the modifier is put into the cell in active state, and the daub sets it
    // off at once. The experience id again picks the cells it reaches.
    const auto explode = [&](ModifierType type, int index, int experience) {
        Cell({1, index})
            ->TryToAddMod(
                std::make_shared<CellModifierModel>(CellModifierModel{index, type, experience, CellModState::Active}));
        Daub({1, index});
    };
    // The bomb on cell 0 reaches cell 2, and the candy on cell 1 reaches cell 3. As the cells
    // differ, each explosion is checked by itself.
    explode(ModifierType::Bomb, 0, 1);
    explode(ModifierType::Candy, 1, 2);
    _room.Game.Step(3);
    EXPECT_EQ(SourceAt({2, 10}), DaubSource::ClusterPowerUp);
    EXPECT_EQ(SourceAt({2, 11}), DaubSource::ClusterPowerUp);
    EXPECT_TRUE(Cell({1, 9})->IsModifierActive(ModifierType::InstantBingo));
    EXPECT_EQ(SourceAt({1, 2}), DaubSource::BombPowerUp);
    EXPECT_EQ(SourceAt({1, 3}), DaubSource::CandyPowerUp);
    // A view that fails must still end its task, or the round would wait for it.
    EXPECT_FALSE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
    // Takes the errors of the failed views without counting them.
    TestGame::TakeErrors();
}

// Without the bar each step of the charger fails.
TEST_F(PowerUpsTests, AChargerWithoutBarsFiresAllTheSame) {
    Start({MakePowerUp(PowerUpType::SingleDaub, 1, {{1, 5}}), MakePowerUp(PowerUpType::SingleDaub, 1, {{1, 6}})});
    // Removed after Start, when the charger has already been set up, so both charges run without
    // it.
    Destroy(_room.Game.World->Find("_segmentedProgressBar2"));
    for (int daub : {20, 21}) {
        Daub({2, daub});
        _room.Game.Step(3);
    }
    EXPECT_EQ(SourceAt({1, 5}), DaubSource::DaubPowerUp);
    EXPECT_EQ(SourceAt({1, 6}), DaubSource::DaubPowerUp);
}

// There are sounds for three segments only, so the last one repeats.
TEST_F(PowerUpsTests, EachDaubOfALongChargeIsHeard) {
    Start({MakePowerUp(PowerUpType::SingleDaub, 5, {{1, 5}})});
    for (int daub : {20, 21, 22, 23, 24}) {
        Daub({2, daub});
        _room.Game.Step(1);
    }
    // Works on a copy, so the filter below leaves the recorded sounds alone.
    auto sounds = _room.Sounds->Played;
    std::erase_if(sounds, [](const auto& cue) { return !cue.starts_with(AudioCueIds::InRoundPUChargerPrefix); });
    // Daubs 1 to 3 play their own cue, and daubs 4 and 5 repeat the third.
    EXPECT_THAT(sounds, ElementsAre("InRoundPUCharger1", "InRoundPUCharger2", "InRoundPUCharger3", "InRoundPUCharger3",
                                    "InRoundPUCharger3"));
}

TEST_F(PowerUpsTests, SuperChargersMakeAllLaterOnesCheaper) {
    auto superCharger = [](int amount) {
        auto made = MakePowerUp(PowerUpType::SuperCharger, 1);
        (*made->Details)->SuperChargerAmount = amount;
        return made;
    };
    // Kept in a variable because the room shares these models and lowers their DaubsToCharge in
    // place.
    std::vector<Ref<Round::PowerUpDataModel>> queue{superCharger(2), superCharger(3),
                                                    MakePowerUp(PowerUpType::SingleDaub, 3, {{1, 0}}),
                                                    MakePowerUp(PowerUpType::SingleDaub, 7, {{1, 1}})};
    Start(queue);
    for (int daub : {20, 21, 22}) {
        Daub({2, daub});
        _room.Game.Step(3);
    }
    // The amounts 2 and 3 come off in turn, but not below one daub: 3 becomes 1 and stays there,
    // while 7 becomes 5 and then 2. The third daub only fills the first single daub and changes
    // neither number.
    EXPECT_EQ(queue[2]->DaubsToCharge, 1);
    EXPECT_EQ(queue[3]->DaubsToCharge, 2);
}

TEST_F(PowerUpsTests, LargeNumbersMakeNoPowerUpDearer) {
    using Limits = std::numeric_limits<int>;
    std::vector<Ref<Round::PowerUpDataModel>> queue;
    // Subtracting the largest int from the smallest leaves the range of int, which is undefined
    // behaviour in C++, so the reduction has to cope with it. A need of zero or less must not take
    // more than one daub either.
    for (const int daubs : {0, Limits::min(), Limits::min()}) {
        queue.push_back(MakePowerUp(PowerUpType::SuperCharger, daubs));
        (*queue.back()->Details)->SuperChargerAmount = Limits::max();
    }
    Start(queue);
    for (int daub : {20, 21, 22}) {
        Daub({2, daub});
        _room.Game.Step(3);
    }
    // Three daubs have used up three power-ups, so none of them needed a second one.
    EXPECT_FALSE(_room.Resolve<IPowerUpService>()->CurrentPowerUp());
}

TEST_F(PowerUpsTests, ASuperChargerCutsAPictureOfTheBars) {
    Start({MakePowerUp(PowerUpType::SuperCharger, 1), MakePowerUp(PowerUpType::SingleDaub, 3, {{1, 0}})});
    Daub({2, 20});
    // Searches anew on each call, as the halves appear during the effect and are gone at its end.
    // A missing object gives null rather than a failure.
    auto half = [this](const char* name) {
        auto object = _room.Game.World->Find(name);
        return object ? object->Get<TextureImage>() : nullptr;
    };
    // The object alone isn't enough, because the checks below read its texture.
    for (int i = 0; i < 200 && !(half("_left") && half("_left")->Texture); i++) {
        _room.Game.StepFrame();
    }
    ASSERT_TRUE(half("_left"));
    const auto height = half("_left")->OwnTransform().Position().Y;
    EXPECT_EQ(half("_right")->OwnTransform().Position().Y, height);
    // Each half has its side of the full ring.
    for (auto [name, isLeft] : {std::pair("_left", true), std::pair("_right", false)}) {
        const auto size = half(name)->Texture->Size();
        const auto pixels = half(name)->Texture->Draw(static_cast<int>(size.X), static_cast<int>(size.Y));
        auto alpha = [&](int x) {
            // Reads the middle row. A pixel has four bytes with alpha at offset 3, so x = 8 in a
            // picture 100 wide and high is byte (50 * 100 + 8) * 4 + 3 = 20035.
            return pixels.Rgba[static_cast<std::size_t>(pixels.Height / 2 * pixels.Width + x) * 4 + 3];
        };
        // The columns 8 and Width - 9 mirror each other, with eight pixels between each and its
        // edge. The left half must show something in the first and nothing in the second, the
        // right half the reverse.
        EXPECT_EQ(alpha(8) > 0, isLeft);
        EXPECT_EQ(alpha(pixels.Width - 9) > 0, !isLeft);
    }
    _room.Game.Step(0.8);
    // By now the left half has a smaller Y than at the start, and the two have different X. A
    // second later both checks would find nothing, since the halves are removed.
    EXPECT_LT(half("_left")->OwnTransform().Position().Y, height);
    EXPECT_LT(half("_left")->OwnTransform().Position().X, half("_right")->OwnTransform().Position().X);
    _room.Game.Step(1);
    EXPECT_FALSE(half("_left"));
}

TEST(DiagonalSplitTests, EachPixelGoesToOneHalf) {
    // 3 by 2 pixels of four bytes make 24 bytes. They are all 9, so a zero in a half can only mean
    // that the pixel went to the other one.
    Pixels whole{3, 2, std::vector<std::uint8_t>(24, 9)};
    const auto halves = SuperChargerPowerUp::SplitDiagonally(whole);
    std::string shown;
    for (std::size_t i = 0; i < 24; i += 4) {
        EXPECT_NE(halves.LowerLeft.Rgba[i], halves.UpperRight.Rgba[i]);
        shown += halves.LowerLeft.Rgba[i] ? 'L' : 'R';
    }
    // Read as rows of three, this is LRR and LLR: the lower left half gets one pixel in the first
    // row and two in the second.
    EXPECT_EQ(shown, "LRRLLR");
}

TEST_F(PowerUpsTests, TargetsMoveToTheBestFreeCell) {
    // Nine daubs keep this power-up charging for the whole test, so its claim on cell 6 stays.
    Start({MakePowerUp(PowerUpType::SingleDaub, 9, {{1, 6}})});
    auto resolver = _room.Resolve<IPowerUpDaubTargetsResolver>();
    BingoCardList cards{Cards.begin(), Cards.end()};
    // Builds new targets for each call, since Resolve changes the list in place and may shorten
    // it. The result is what is left, in the resolver's order.
    auto resolve = [&](std::vector<CardCellData> places, IPowerUpDaubTargetsResolver::Options options) {
        Targets targets = *MakeTestDetails(places)->Targets;
        resolver->Resolve(targets, cards, options);
        places.clear();
        for (const auto& target : targets) {
            places.push_back({target->CardId, target->CellIndex});
        }
        return places;
    };
    // Daubs all of card 1 but four cells. Each of these would win a bingo, and a power-up aims at cell 6.
    for (int index = 0; index < 25; index++) {
        if (index != 4 && index != 6 && index != 8 && index != 12) {
            // Leaves out the event that the fixture's Daub publishes. These are 21 daubs, and nine
            // events would be enough to fill the power-up and free cell 6.
            Cell({1, index})->Daub(DaubSource::Player, true);
        }
    }
    using Place = CardCellData;
    // The cell is daubed already, but without a rematch the target stays where it is.
    EXPECT_THAT(resolve({{1, 0}}, {.CanRematch = false}), ElementsAre(Place{1, 0}));
    // Card 7 and cell 77 don't exist, so three targets shrink to one instead of being moved.
    EXPECT_THAT(resolve({{1, 4}, {7, 1}, {1, 77}}, {}), ElementsAre(Place{1, 4})) << "There are no such cells.";
    EXPECT_EQ(resolve({{1, 0}}, {.CanUseOtherCards = true})[0].CardId, 2) << "All cells of card 1 win something.";
    // Cells 4, 6, 8 and 12 are free on card 1, and any but 6 will do.
    EXPECT_NE(resolve({{1, 0}}, {})[0], (Place{1, 6})) << "That one is another power-up's.";
    // Four targets meet four free cells. The first takes 4, and 8 and 12 are aimed at too, so only
    // 6 is left for the second target on 4.
    EXPECT_THAT(resolve({{1, 4}, {1, 4}, {1, 8}, {1, 12}}, {}), testing::Contains(Place{1, 6})) << "Unless it must.";
    Cards[1]->Deactivate();
    EXPECT_EQ(resolve({{1, 0}}, {.CanUseOtherCards = true})[0].CardId, 1) << "A finished card takes no daub.";
}

TEST_F(PowerUpsTests, ThingsThatTrembleTwiceComeBackToTheirPlace) {
    auto tremor = Make<ClusterPowerUp::Tremor>();
    auto card = Cards[0]->View()->Layout()->CardTransform();
    const auto place = card->LocalPosition();
    auto first = tremor->Shake({card}, {}, 1);
    _room.Game.Step(0.1);
    // Begins while the first shake has moved the card, so the position it finds isn't the card's
    // own. Taking that one as the place to return to would leave the card askew at the end.
    auto second = tremor->Shake({card}, {}, 1);
    EXPECT_NE(card->LocalPosition(), place);
    first.Reset();
    _room.Game.Step(0.1);
    // Ending the first shake must not stop the second, which is still running.
    EXPECT_NE(card->LocalPosition(), place);
    second.Reset();
    // No step follows the reset, so the card has to be back at once and exactly where it was.
    EXPECT_EQ(card->LocalPosition(), place);
}

}  // namespace Kavo::Bingo::PowerUps
