/*
 * Plays whole rounds with path cards in a test room: cells are daubed, time is stepped, and the
 * views and the shown bingos are checked. PathRoom sets up the module with its real services
 * except for the bingo service, which is replaced by one that records what it shows. Start builds
 * the card and lets the first walks end, then Daub plays single cells. Nothing moves between two
 * steps of the game, so a test can look at the state before, during and after a walk.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoDetector.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathCardController.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathModule.h"
#include "Kavo/Bingo/Modules/Plugins/Path/Views/PathViews.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::Path {

using namespace BingoCards;
using testing::ElementsAre;
using testing::IsEmpty;
using enum PathDtoMechanicType;

namespace {

// Waits for the card's effects before it shows a bingo, as the real service does.
class Bingos final : public Object, public IBingoService {
public:
    explicit Bingos(Ref<IPreBingoTaskAwaiter> before) : _before(std::move(before)) {}
    // Completes the patterns at once, but records the bingo as shown only when the batch of the
    // card's effects has ended. The batch is disposed of before the planned failure is thrown, so
    // a failing bingo doesn't keep it.
    Task<> CompleteAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken) override {
        card->CompleteBingoPatterns(patterns);
        auto batch = _before->TakeBatch(card->Id());
        co_await batch.WaitAsync();
        Shown.push_back(patterns.at(0).Indexes());
        batch.Dispose();
        // The exchange resets the flag, so only one bingo fails and the next one succeeds.
        if (std::exchange(FailsNext, false)) {
            throw InvalidOperationError("The bingo has no stamp.");
        }
    }
    std::vector<std::vector<int>> Shown;
    bool FailsNext = false;

private:
    Ref<IPreBingoTaskAwaiter> _before;
};

class PathRoom {
public:
    // There is no card if a test only calls Build.
    ~PathRoom() {
        if (_card) {
            _card->Dispose();
        }
    }

    // Returns the task of the decorator, so that a test can see whether building the cards has
    // failed. It may be called again in the same room: data with paths replaces the config and the
    // failure of the round before.
    Task<> Build(PathDtoMechanicType mechanic, std::optional<Round::PathDataModel> path, BingoCardList cards) {
        Room::RoomModulesDataModel settings;
        settings.Path = {.MechanicType = mechanic};
        _room.Resolve<PathInfoProvider>()->Collect(settings, Room::ModuleUpdateSource::CitySelect);
        (void)_room.Resolve<PathRoundConfigService>();
        // Published only after the variant is collected and the config service exists, because
        // that service hears of rounds only once it has subscribed.
        _room.Bus->Publish(Room::RoundDataLoadedEvent{
            std::make_shared<const Round::StartRoundDataModel>(Round::StartRoundDataModel{.Path = std::move(path)})});
        return _room.Resolve<IBingoCardDecorator>()->DecorateAsync(std::move(cards), {});
    }
    void Start(PathDtoMechanicType mechanic, int requiredTargetCount,
               std::vector<Round::PathCharacterDataModel> characters, std::vector<int> predaubed, int maxBingos) {
        _card = MakeTestCard(1, maxBingos, std::move(predaubed));
        _room.Resolve<IBingoDetector>()->Start({});
        _room.Root->Execute<EachCardController<PathCardController>>();
        const auto building =
            Build(mechanic, Round::PathDataModel{requiredTargetCount, std::move(characters)}, {_card});
        // The cards have to be complete before they are announced as ready. The two seconds after
        // that leave time for walks over the cells daubed from the start, so that tests begin with
        // characters at rest.
        _room.Game.Step(0.1);
        ASSERT_EQ(building.Status(), TaskStatus::Completed);
        _room.Bus->Publish(Room::CardsReadyEvent{{_card}});
        _room.Game.Step(2);
    }
    Handle<PathCharacterView> Character() const {
        return _card->View()->Layout()->AnimationContainer()->Owner().AllInChildren<PathCharacterView>().at(0);
    }
    void Daub(int cellIndex) {
        // The cell is daubed before the event is published, so that listeners already find it
        // among the card's daubed cells.
        const auto& cell = _card->Cells()[static_cast<std::size_t>(cellIndex)];
        cell->Daub(DaubSource::Player, true);
        _room.Bus->Publish(Room::CellValidDaubedEvent{cell, DaubSource::Player, 1});
    }
    // Counts the views whose own object is active, so a hidden character or a reached target isn't
    // seen.
    template <class TView>
    std::size_t Seen() const {
        return static_cast<std::size_t>(
            std::ranges::count_if(_card->View()->Layout()->AnimationContainer()->Owner().AllInChildren<TView>(true),
                                  [](const auto& view) { return view->Owner().IsActiveSelf(); }));
    }

    TestRoomScope _room{[](ContainerBuilder& builder) {
        Make<PathModule>()->Load(builder);
        PathModule::LoadAtBootstrap(builder);
        builder.Register<PreBingoTaskAwaiter>(Lifetime::Scoped).As<IPreBingoTaskAwaiter>();
        // Registered under its own type too, because the tests read the shown bingos from it.
        builder.Register<Bingos>(Lifetime::Scoped).As<IBingoService, Bingos>();
    }};
    // Initialised from the room, so it has to be declared after it.
    const Ref<Bingos> _bingos = _room.Resolve<Bingos>();
    Ref<BingoCard> _card;
};

}  // namespace

class PathModuleTests : public testing::Test, public PathRoom {};

// Any two of the targets 2, 4 and 24 make a bingo. Cells 1 and 2 open the way to the first target,
// which is no bingo yet. Cells 3 and 4 open the way to the second, and complete the pattern.
TEST_F(PathModuleTests, CharactersWalkBeforeTheBingoIsShown) {
    Start(OneToX, 2, {{0, {2, 4, 24}}}, {0}, 3);
    EXPECT_EQ(Seen<PathTargetView>(), 3);
    EXPECT_EQ(_room.Game.World->Find("_background")->Parent()->Children().size(), 3u) << "Two slots.";
    Daub(1);
    Daub(2);
    _room.Game.Step(2);
    EXPECT_EQ(Seen<PathTargetView>(), 2);
    EXPECT_THAT(_bingos->Shown, IsEmpty());
    Daub(3);
    Daub(4);
    // No time has passed since the daub, so the walk is still to come. It has to hold up both the
    // bingo and the end of the round.
    EXPECT_TRUE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
    EXPECT_THAT(_bingos->Shown, IsEmpty());
    _room.Game.Step(2);
    EXPECT_FALSE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
    EXPECT_THAT(_bingos->Shown, ElementsAre(std::vector{0, 1, 2, 3, 4}));
    EXPECT_EQ(Seen<PathTargetView>(), 1);
    EXPECT_EQ(Seen<PathCharacterView>(), 1) << "It wants the last one, too.";
}

// Cell 20 completes the first column, and with it the only bingo that the card allows. No
// character may be left on the card afterwards.
TEST_F(PathModuleTests, TheLastBingoHasTheCardForItself) {
    Start(Column, 1, {{0, {20}}, {1, {21}}}, {0, 5, 10, 15, 1, 6, 11, 16, 21}, 1);
    // One column is complete from the start. Its character has walked it and is hidden.
    EXPECT_EQ(Seen<PathCharacterView>(), 1);
    Daub(20);
    _room.Game.Step(3);
    EXPECT_THAT(_bingos->Shown, ElementsAre(std::vector{0, 5, 10, 15, 20}));
    EXPECT_EQ(Seen<PathCharacterView>(), 0);
}

// Cells 1 and 2 connect only the character on 0 with the target. The one on 4 still lacks cell 3,
// so the target and both characters have to stay until that cell is daubed, too.
TEST_F(PathModuleTests, OneGoalIsReachedTogether) {
    Start(XToOne, 1, {{0, {2}}, {4, {2}}}, {0, 4}, 2);
    Daub(1);
    Daub(2);
    _room.Game.Step(2);
    EXPECT_EQ(Seen<PathTargetView>(), 1);
    EXPECT_EQ(Seen<PathCharacterView>(), 2);
    Daub(3);
    _room.Game.Step(2);
    EXPECT_EQ(Seen<PathTargetView>() + Seen<PathCharacterView>(), 0);
    EXPECT_EQ(_bingos->Shown.size(), 1);
}

// The card may still be moving into the room while its characters walk over the cells that are daubed from the start.
TEST_F(PathModuleTests, CharactersKeepToACardThatMoves) {
    Start(OneToOne, 1, {{0, {4}}}, {0}, 1);
    Daub(1);
    _room.Game.Step(0.06);
    // The card jumps shortly after the walk to cell 1 has begun. A walk towards a position fixed
    // at its start would end beside the cell.
    _card->View()->Layout()->CardTransform()->SetPosition({7, 0, 0});
    _room.Game.Step(1);
    EXPECT_EQ(Character()->OwnTransform().Position(), _card->Cells()[1]->View()->CellTransform()->Position());
}

TEST_F(PathModuleTests, AWalkThatFailsHoldsNobodyUp) {
    Start(OneToOne, 1, {{0, {2}}}, {0}, 2);
    Daub(1);
    Daub(2);
    // The character is gone before it can walk. The bingo has to be shown all the same, and no
    // task may be left that keeps the round from ending.
    Destroy(&Character()->Owner());
    _room.Game.Step(2);
    EXPECT_THAT(_bingos->Shown, ElementsAre(std::vector{0, 1, 2}));
    EXPECT_FALSE(_room.Resolve<Room::IRoundEndTaskAwaiter>()->HasTasks());
}

// Cell 1 connects 0 with both targets at once, so one daub gives two bingos. The first is recorded
// as shown and then throws: this has to give one error in the log, and the second bingo has to
// follow.
TEST_F(PathModuleTests, ABingoThatFailsLeavesTheNextOneOfItsDaub) {
    Start(OneToX, 1, {{0, {2, 3}}}, {0, 2, 3}, 3);
    const Annalo::CapturedLog log(Annalo::LogLevel::Error);
    _bingos->FailsNext = true;
    Daub(1);
    _room.Game.Step(3);
    EXPECT_THAT(log.Lines(), testing::SizeIs(1));
    EXPECT_THAT(_bingos->Shown, ElementsAre(std::vector{0, 1, 2}, std::vector{0, 1, 2, 3}));
}

// Building the cards fails, so that the player doesn't pay for such a round.
TEST_F(PathModuleTests, ARoundThatNobodyCanWinIsNotBuilt) {
    using Round::PathDataModel;
    const struct {
        const char* What;
        PathDtoMechanicType Mechanic;
        std::optional<PathDataModel> Path;
    } cases[] = {
        {"without paths", XToOne, std::nullopt},
        {"off the card", OneToOne, PathDataModel{1, {{0, {24}}, {3, {25}}}}},
        {"without characters", OneToOne, PathDataModel{1, {}}},
        {"without targets", XToOne, PathDataModel{1, {{0, {}}, {4, {}}}}},
        {"with too few targets", OneToX, PathDataModel{3, {{0, {4, 24}}}}},
        {"with none in its column", Column, PathDataModel{1, {{0, {21}}}}},
    };
    // No cards are passed, so the failure has to come from the round's data. In the last case, for
    // example, cell 0 lies in column 0 and cell 21 in column 1, so no straight way can connect
    // them.
    for (const auto& [what, mechanic, path] : cases) {
        EXPECT_EQ(Build(mechanic, path, {}).Status(), TaskStatus::Failed) << what;
    }
}

// Leaves the room at each frame, while a character walks. The end of the game finds what is left behind.
TEST(LeftPathRoomTests, NobodyWalksOn) {
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        // Made anew within the callback, because leaving disposes of the room's root and scope.
        PathRoom room;
        room.Start(OneToX, 2, {{0, {10, 11, 20}}}, {0, 11}, 3);
        breakIn.With(room._room.Game, [&] {
            room._room.Root->Dispose();
            room._room.Scope->Dispose();
        });
        // Cells 5 and 10 lead from 0 to the target 10, and from there to 11, which is daubed
        // already. That makes the two targets of a bingo, so the room can be left during the walk
        // as well as around the bingo.
        room.Daub(5);
        room.Daub(10);
        // The 24 frames of 0.04 seconds make just under one second of play.
        for (int i = 0; i < 24; i++) {
            room._room.Game.StepFrame(0.04);
        }
    });
}

}  // namespace Kavo::Bingo::Path
