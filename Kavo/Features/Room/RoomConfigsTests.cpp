/*
 * Checks the room feature at its edges: files that survive a restart or are damaged, downloads
 * that can't be played, listeners that throw, and shipped rooms that the server describes badly.
 * The storage and service tests use real files in the rooms' folder and step the game to let
 * background work go on. The fakes below stand in for the server, the list of shipped rooms and
 * the player's segment. The last test builds a container of its own instead of using the fixture.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Kavo/Core/Events/CacheErrorEvent.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Room/RoomConfigsService.h"
#include "Kavo/Features/Room/RoomProgressService.h"
#include "Kavo/Features/Room/RoomTargetCarryOverService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Room {

using testing::Contains;
using testing::ElementsAre;

namespace {

// Gives the same room for every number.
class Server final : public Object, public IRemoteRoomConfigsDataService {
public:
    Task<std::optional<RoomDataModel>> LoadConfigAsync(int, CancellationToken) override {
        return ReadyTask(std::optional(Room));
    }
    RoomDataModel Room;
};

// Names the first room twice.
class ShippedRooms final : public Object, public ILocalRoomsResolver {
public:
    std::optional<std::string> GetFileName(int) const override { return {}; }
    std::vector<LocalRoundSetConfig> GetRoundSets(const std::string&) const override { return {}; }
    std::vector<std::string> GetLocalRoomFileNames() const override { return {"room_1", "room_1", "room_2"}; }
};

// A fixed seed, so that whatever depends on it comes out the same in each run.
class Seed final : public Object, public IUserSegmentSeed {
public:
    int Value() override { return 0; }
    int KnownValue() const noexcept override { return 0; }
};

}  // namespace

class RoomConfigsTests : public testing::Test {
protected:
    // Tests call Step on it after starting background work, so that reads and writes get time to
    // finish.
    TestGame _game;
};

// Plays three lives of the storage on one folder: the first writes room 7 twice, and the other two
// start from what lies on the disk.
TEST_F(RoomConfigsTests, DownloadedRoomsOutliveARestartAndDamagedOnesAreForgotten) {
    auto events = Make<EventBus>();
    std::vector<std::string> errors;
    auto subscription =
        events->Subscribe<CacheErrorEvent>([&](const CacheErrorEvent&) { errors.push_back("damaged"); });
    {
        auto storage = Make<RoomConfigsDataStorage>(events);
        storage->AddOrReplace({.RoomNumber = 7, .RoomId = "old"});
        // Gives the first write time to end, so that it doesn't run into the second one on the
        // same file.
        _game.Step(0.2);
        storage->AddOrReplace({.RoomNumber = 7, .RoomId = "new"});
        // Asked before the next step, so the new room has to come from memory and not from the
        // file.
        EXPECT_EQ(storage->TryGet(7)->RoomId, "new");
        _game.Step(0.2);
    }
    auto damaged = AppStorage::RoomConfigurationsDirectory() / "room_8.json";
    // Written directly and not through DoubledFile, so room 8 has no second copy. The JSON breaks
    // off after the colon and can't be parsed.
    Files::Write(damaged, "{ \"roomNumber\": ");
    // Spoils this file of room 7 after the storage has written the room twice, so "new" has to
    // come back from the other copy.
    Files::Write(AppStorage::RoomConfigurationsDirectory() / "room_7.json", "{}");
    // The first start moves room_8.json aside. The list of errors is shared by both starts, so a
    // second report would make it two entries long.
    for (int start = 0; start < 2; start++) {
        auto storage = Make<RoomConfigsDataStorage>(events);
        auto init = storage->InitAsync({});
        _game.Step(0.2);
        ASSERT_TRUE(init.IsFinished());
        EXPECT_EQ(storage->TryGet(7)->RoomId, "new");
        EXPECT_FALSE(storage->TryGet(8));
        EXPECT_THAT(errors, ElementsAre("damaged")) << "Only the first start hears of it.";
    }
    EXPECT_THAT(TestGame::TakeErrors(), testing::SizeIs(1)) << "That one had a copy.";
}

// Downloaded rooms are kept for good, and an error at the start would come back at each start.
TEST_F(RoomConfigsTests, RoomsThatCannotBePlayedNeitherStayNorKeepTheGameFromStarting) {
    // The run logs an error for the room shipped twice and a warning for each refused room, so the
    // log is captured.
    const Annalo::CapturedLog log;
    const auto server = Make<Server>();
    const auto loader = Make<RoomConfigLoadService>(Make<ShippedRooms>(), server, Make<TestAnalytics>(),
                                                    Make<Core::TestRoomProgress>());
    const auto rooms =
        Make<RoomConfigsService>(loader, Make<RoomConfigsDataStorage>(Make<EventBus>()),
                                 Make<RoomTargetCarryOverService>(Make<RoomTargetCarryOverFeatureState>()));
    const auto init = rooms->InitAsync({});
    _game.Step(0.2);
    // The shipped list names room_1 twice. That is logged, but it may not make the start fail.
    EXPECT_EQ(init.Status(), TaskStatus::Completed);
    EXPECT_TRUE(rooms->HasConfig(1) && rooms->HasConfig(2));

    // Each case spoils one thing in a room that could otherwise be played, so a refusal points to
    // that one rule. Failed is the default result, and just the last case sets another.
    struct {
        const char* Case;
        std::function<void(RoomDataModel&)> Change;
        RoomConfigEnsureResult Result = RoomConfigEnsureResult::Failed;
    } cases[]{{"no modes", [](auto& room) { room.Bcs.Modes.reset(); }},
              {"no cards", [](auto& room) { room.Modules.Cards.reset(); }},
              {"no balls", [](auto& room) { room.Modules.Balls.reset(); }},
              {"all balls at once", [](auto& room) { room.Modules.Balls->IntervalMs = 0; }},
              {"nothing to win", [](auto& room) { room.Modules.Cards->MaxBingoOnCard = 0; }},
              {"no end", [](auto& room) { room.Modules.RoundEndGracePeriod = {{.GracePeriodMs = 2'000'000'000}}; }},
              {"a reward of nobody knows how much",
               [](auto& room) { room.Bcs.BaseBingoRewards = {.Unique = {{{.SkuData = {{"amount", nullptr}}}}}}; }},
              {"as it should be", [](auto&) {}, RoomConfigEnsureResult::Loaded}};
    // The good room has to come last: once room 8 is stored, EnsureConfigLoadedAsync finds it and
    // no longer asks the server.
    for (const auto& [name, change, result] : cases) {
        // Has the least that a room needs: one mode, balls every 2500 ms and one possible bingo.
        // It names no grace period, which counts as 0 and is accepted.
        server->Room = {.RoomNumber = 8,
                        .Bcs = {.Modes = {{{.Id = 1}}}},
                        .Modules = {.Balls = {{.IntervalMs = 2500}}, .Cards = {{.MaxBingoOnCard = 1}}}};
        change(server->Room);
        // No step follows, as the server's answer is a finished task and the result can be read at
        // once.
        const auto ensured = rooms->EnsureConfigLoadedAsync(8, {});
        EXPECT_EQ(Outcome(ensured.State()).Value(), result) << name;
        EXPECT_EQ(rooms->HasConfig(8), result == RoomConfigEnsureResult::Loaded) << name;
    }
    // Lets the file of the accepted room be written before the game is torn down.
    _game.Step(0.2);
}

// The room changes in the transaction that pays its target, so a listener's error would undo all of it.
TEST_F(RoomConfigsTests, NobodyWhoFailsKeepsThePlayerInHisRoom) {
    const auto progress = Make<RoomProgressService>(Make<RoomFeatureState>());
    progress->Init();
    // Both listeners throw, and the room must change all the same. Each error has to be reported,
    // which makes the two counted at the end.
    const auto completed = progress->RoomCompleted().Subscribe([](int, int) { throw IoError("no report"); });
    const auto changed = progress->RoomChanged().Subscribe([] { throw IoError("no picture"); });
    progress->ChangeRoom(2);
    EXPECT_EQ(progress->CurrentRoomNumber(), 2);
    EXPECT_THAT(TestGame::TakeErrors(), testing::SizeIs(2));
}

TEST_F(RoomConfigsTests, ARoundStaysInItsRoom) {
    const auto progress = Make<RoomProgressService>(Make<RoomFeatureState>());
    progress->Init();
    // While this handle is held, the round's room stays 1 although the player moves on to 3. After
    // the reset it follows the current room again.
    auto round = progress->HoldRoundRoom();
    progress->ChangeRoom(3);
    EXPECT_EQ(progress->RoundRoomNumber(), 1);
    round.Reset();
    EXPECT_EQ(progress->RoundRoomNumber(), 3);
}

// The server's configuration says which rooms are shipped.
TEST(ShippedRoomsTests, StayKnownWhateverTheServerSaysOfThem) {
    const Annalo::CapturedLog log;
    TestFeatures features([](ContainerBuilder& builder) {
        builder.Register<RoomFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
        builder.Register<Seed>(Lifetime::Singleton).As<IUserSegmentSeed>();
        builder.Register<LocalRoomsResolver>(Lifetime::Singleton);
    });
    // The hash is the length of the rooms' text, here 32 and then 57, so the second configuration
    // differs from the first in its hash as well.
    const auto say = [&](const std::string& rooms) {
        features.Server->Say("room", R"({"eventId":"default","configHash":")" + std::to_string(rooms.size()) +
                                         R"(","configuration":{"rooms":)" + rooms + "}}");
    };
    // A room without variants is refused by the configuration's IsValid, so room_1 has to be known
    // from elsewhere.
    say(R"([{"roomNumber":1,"variants":[]}])");
    // The second start also meets whatever the first one kept, and must give the same answer.
    for (int start = 0; start < 2; start++) {
        features.Start();
        EXPECT_THAT(features.Resolve<LocalRoomsResolver>()->GetLocalRoomFileNames(), Contains("room_1"));
    }

    say(R"([{"roomNumber":9,"variants":[{"roomFileName":"room_9"}]}])");
    features.Start();
    EXPECT_EQ(features.Resolve<LocalRoomsResolver>()->GetFileName(9), "room_9");
    // Clearing the configuration while the game runs must not take away a file name that was
    // already known.
    features.Resolve<RoomFeatureConfiguration>()->ClearData();
    EXPECT_EQ(features.Resolve<LocalRoomsResolver>()->GetFileName(9), "room_9");
}

}  // namespace Kavo::Features::Room
