#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Events/CacheErrorEvent.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Room/LocalRoomsResolver.h"
#include "Kavo/Features/Room/RoomConfigsDataStorage.h"

namespace Kavo::Features::Room {

using testing::ElementsAre;
using testing::IsEmpty;

class RoomConfigsTests : public testing::Test {
protected:
    TestGame _game;
};

TEST_F(RoomConfigsTests, DownloadedRoomsOutliveARestartAndDamagedOnesAreForgotten) {
    auto events = Make<EventBus>();
    std::vector<std::string> errors;
    auto subscription =
        events->Subscribe<CacheErrorEvent>([&](const CacheErrorEvent&) { errors.push_back("damaged"); });
    {
        auto storage = Make<RoomConfigsDataStorage>(events);
        storage->AddOrReplace({.RoomNumber = 7, .RoomId = "old"});
        _game.Step(0.2);
        storage->AddOrReplace({.RoomNumber = 7, .RoomId = "new"});
        EXPECT_EQ(storage->TryGet(7)->RoomId, "new");
        _game.Step(0.2);
    }
    auto damaged = AppStorage::RoomConfigurationsDirectory() / "room_8.json";
    Files::Write(damaged, "{ \"roomNumber\": ");
    for (int start = 0; start < 2; start++) {
        auto storage = Make<RoomConfigsDataStorage>(events);
        auto init = storage->InitAsync({});
        _game.Step(0.2);
        ASSERT_TRUE(init.IsFinished());
        EXPECT_EQ(storage->TryGet(7)->RoomId, "new");
        EXPECT_FALSE(storage->TryGet(8));
        EXPECT_THAT(errors, ElementsAre("damaged")) << "Only the first start hears of it.";
    }
}

}  // namespace Kavo::Features::Room
