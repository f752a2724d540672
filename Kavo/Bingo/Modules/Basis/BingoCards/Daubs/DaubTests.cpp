/*
 * Checks a daub from the choice of its strategy to the dauber in the scene. The first test has the
 * event handlers and the fakes write into one list, so that the order of event, pulse, sound and
 * dauber can be compared. The second asks a provider that holds two strategies of equal priority.
 * The third runs the real appliers with real assets, steps the game's time and counts the views
 * that are left.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Modifiers/ModifierApplier.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/BingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::BingoCards {

using testing::ElementsAre;

namespace {

// Writes down what the player would feel, hear and see of a daub.
class FakeSenses : public Object, public IVibrationSystem, public Room::IAudioPlaybackService, public IDaubApplier {
public:
    void Vibrate(VibrationRequest) override { Notes.push_back("pulse"); }
    void SetEnabled(bool) override {}
    Task<> PreloadAsync(std::vector<std::string>, CancellationToken) override { return ReadyTask(); }
    void Play(const std::string& cueId) override { Notes.push_back(cueId); }
    Task<> FadeOutAndStopAmbientAsync(std::string, int, CancellationToken) override { return ReadyTask(); }
    // The noted count tells whether it was read before or after the event's handlers completed a
    // bingo.
    Task<> ApplyAsync(Ref<ICardCell>, int bingoCount, CancellationToken) override {
        Notes.push_back("dauber " + std::to_string(bingoCount));
        return ReadyTask();
    }
    // Empties the list as well, so that each daub is compared by itself.
    std::vector<std::string> TakeNotes() { return std::exchange(Notes, {}); }
    std::vector<std::string> Notes;
};

class FakeStrategy : public Object, public IDaubStrategy {
public:
    // Takes a plain number, so that a priority such as 999 can lie above all the named ones.
    explicit FakeStrategy(int priority) : _priority(priority) {}
    DaubStrategyPriority Priority() const override { return static_cast<DaubStrategyPriority>(_priority); }
    // Leaves the player's daubs to other strategies, however high its own priority is.
    bool IsApplicable(const ICardCell&, DaubSource source) const override { return IsPowerUp(source); }
    Task<> ApplyAsync(Ref<ICardCell>, Ref<IBingoCard>, DaubSource, CancellationToken) override { return ReadyTask(); }

private:
    int _priority;
};

class DefaultSkin : public Object, public IBingoCardsInfoProvider {
public:
    bool IsActive() const override { return true; }
    std::string Id() const override { return "cards"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    const BingoCardsInfoModel& InfoModel() const override { return _model; }

private:
    BingoCardsInfoModel _model;
};

// Searches all roots, so a view that was loaded but never given to a cell is counted too.
template <class T>
std::size_t CountInScene(const TestGame& game) {
    std::size_t count = 0;
    for (const auto& root : game.World->Roots()) {
        count += root->AllInChildren<T>().size();
    }
    return count;
}

}  // namespace

TEST(DaubTests, ADaubIsAnnouncedBeforeItIsFeltAndShown) {
    TestGame game;
    auto senses = Make<FakeSenses>();
    auto bus = Make<Room::BingoRoomEventBus>();
    // One object is the dauber applier, the vibration system and the playback below the real audio
    // player. All their notes thus land in one list, and the sounds carry the names that the real
    // player asks for.
    auto strategy = Make<NormalDaubStrategy>(bus, senses, Make<Room::BingoRoomAudioPlayer>(senses), senses);
    auto card = MakeTestCard(1, 3);
    // Completes a bingo while the event is being published. The dauber must still be given 0, the
    // count from before.
    auto valid = bus->Subscribe<Room::CellValidDaubedEvent>([&](const auto&) {
        senses->Notes.push_back("valid");
        card->CompleteBingoPatterns({BingoPattern({0}, 0)});
    });
    auto invalid =
        bus->Subscribe<Room::CellInvalidDaubedEvent>([&](const auto&) { senses->Notes.push_back("invalid"); });
    auto daub = [&] {
        EXPECT_TRUE(strategy->ApplyAsync(card->Cells()[0], card, DaubSource::Player, {}).IsFinished());
        return senses->TakeNotes();
    };
    card->Activate();

    // The number hasn't been called yet, so the cell refuses the daub.
    EXPECT_THAT(daub(), ElementsAre("invalid", "pulse", "InvalidDaub"));
    card->CallCell(1);
    // Longer than the 0.2 seconds between pulses, so the next daub is felt again.
    game.Step(0.25);
    EXPECT_THAT(daub(), ElementsAre("valid", "pulse", "ValidDaub", "dauber 0")) << "Its own bingo comes later.";
    // Only 0.1 seconds after the last pulse. The cell is daubed by now, so this daub is invalid
    // and has a sound but no pulse.
    game.Step(0.1);
    EXPECT_THAT(daub(), ElementsAre("invalid", "InvalidDaub")) << "Quick taps pulse once.";
    card->Dispose();
}

TEST(DaubTests, TheHighestStrategyThatAppliesDaubs) {
    TestGame game;
    Annalo::CapturedLog log;
    // The services may be null here, as the provider only asks for the priority and whether the
    // strategy applies.
    Ref<IDaubStrategy> normal = Make<NormalDaubStrategy>(nullptr, nullptr, nullptr, nullptr);
    Ref<IDaubStrategy> first = Make<FakeStrategy>(999);
    // Given out of order: sorting turns 0, 3, 999, 999 into 999, 999, 3, 0. The first of the two
    // equals has to win.
    DaubStrategiesProvider provider({normal, Make<FakeStrategy>(3), first, Make<FakeStrategy>(999)});
    auto card = MakeTestCard(1, 3, {12});
    EXPECT_EQ(provider.GetTopPriority(*card->Cells()[0], DaubSource::BombPowerUp), first);
    EXPECT_EQ(provider.GetTopPriority(*card->Cells()[0], DaubSource::Player), normal);
    EXPECT_TRUE(log.Lines().empty());

    auto& centre = card->Cells()[12];
    // Nothing applies to this cell: the fakes want a power-up, and the normal strategy refuses
    // predaubed cells. That is reported once, and the null strategy comes back.
    auto none = provider.GetTopPriority(*centre, DaubSource::Player);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(none->ApplyAsync(centre, card, DaubSource::Player, {}).IsFinished());
    EXPECT_TRUE(centre->IsPredaubed());
    card->Dispose();
}

TEST(DaubTests, ACellShowsOneDauberAndEachModifierOnce) {
    TestGame game;
    auto loader = Make<AssetLoader>();
    auto paths = Make<BingoCardsAssetPathProvider>(Make<DefaultSkin>(),
                                                   Make<Room::FallbackPathResolver>(Make<Room::ResourceLocator>()));
    auto card = MakeTestCard(1, 3);
    const auto& cell = card->Cells()[7];
    auto daubs = Make<DaubApplier>(loader, paths);
    CancellationSource cancelled;
    // Two daubs start on the same cell with no step between them, and a third on another cell is
    // cancelled before time moves on. One dauber has to remain of the three.
    Forget(daubs->ApplyAsync(cell, 0, {}));
    Forget(daubs->ApplyAsync(cell, 0, {}));
    Forget(daubs->ApplyAsync(card->Cells()[8], 0, cancelled.Token()));
    cancelled.Cancel();
    game.Step(3);
    EXPECT_EQ(CountInScene<IRegularDauberView>(game), 1u);
    EXPECT_FALSE(cell->View()->IsTappable());

    auto bus = Make<Room::BingoRoomEventBus>();
    int applied = 0;
    auto events = bus->Subscribe<Room::ModifierAppliedEvent>([&](const auto&) { applied++; });
    auto modifiers = Make<ModifierApplier>(loader, paths, bus);
    // The cell refuses the second candy, which leaves two events and two views.
    for (auto type : {ModifierType::Candy, ModifierType::Candy, ModifierType::Bomb}) {
        Forget(
            modifiers->ApplyAsync(card, std::make_shared<CellModifierModel>(CellModifierModel{7, type, -1}), {}, {}));
    }
    EXPECT_TRUE(cell->IsModifierActive(ModifierType::Candy)) << "It may fire before it is seen.";
    game.Step(0.1);
    EXPECT_EQ(applied, 2);
    EXPECT_EQ(CountInScene<IModifierView>(game), 2u);
    card->Dispose();
    loader->Dispose();
}

}  // namespace Kavo::Bingo::BingoCards
