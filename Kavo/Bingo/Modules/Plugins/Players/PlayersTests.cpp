/*
 * Plays the players panel in a test room with a simulated clock. The fixture starts the
 * controller, and the tests then raise joins, place winners or publish room events, step the clock
 * and read the labels, pictures and active flags of the real view. The step lengths are chosen to
 * fall within or after the view's animations, so changing a duration there may call for new steps
 * here.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersModule.h"
#include "Kavo/Bingo/Testing/TestPlayers.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::Players {

using testing::ElementsAre;
using testing::SizeIs;

namespace {

// The name doubles as the id, so two winners with the same name are the same player to the
// controller.
Social::LeaderboardEntry Winner(int place, const char* name, const char* type = "") {
    return {{.Id = name, .Name = name, .AvatarId = "Avatar3", .AvatarType = type}, place};
}

struct PlayersRoom {
    PlayersRoom() {
        // Set before the controller starts, because it reads the count once as soon as its view is
        // loaded.
        Joining->Count = 7;
        // Starts as false so that a test can see the controller turn the panel on.
        Room.Layout->HasPanel.SetValue(false);
        Forget(Room.Root->ExecuteAndWaitResultAsync<PlayersController>(Visit.Token()));
        Room.Game.Step(0.1);
    }
    // Looked up anew each time, even after the view has hidden itself. Throws if no view was
    // loaded.
    Handle<PlayersView> View() const { return Room.Layout->Place->Owner().AllInChildren<PlayersView>(true).at(0); }
    const std::string& TextOf(const char* path) const { return View()->Owner().Find(path)->Get<Label>()->Text; }
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (int place = 1; place <= 4; place++) {
            names.push_back(TextOf(("_place" + std::to_string(place) + "/_animation/_nameText").c_str()));
        }
        return names;
    }
    Ref<const Picture> PictureAt(const char* place) const {
        return View()->Owner().Find(place)->Find("_avatarImage")->Get<Image>()->Sprite;
    }

    // Members are built in this order: the room needs to exist before the two services are
    // resolved from it, and the token source outlives the room.
    CancellationSource Visit;
    TestRoomScope Room{[](ContainerBuilder& builder) {
        Social::RegisterTestPlayers(builder);
        Make<PlayersModule>()->Load(builder);
        PlayersModule::LoadAtBootstrap(builder);
    }};
    const Ref<Social::TestSocialService> Winners = Room.Resolve<Social::TestSocialService>();
    const Ref<Social::TestPlayerJoining> Joining = Room.Resolve<Social::TestPlayerJoining>();
};

}  // namespace

TEST(PlayersTests, CountsThoseWhoHaveLanded) {
    PlayersRoom room;
    EXPECT_TRUE(room.Room.Layout->HasPanel.Value());
    EXPECT_EQ(room.TextOf("_playersCountView/_content/_jumpingText"), "7");
    room.Joining->PlayerJoining().Raise("Avatar1");
    room.Joining->PlayerJoining().Raise("Avatar2");
    // An avatar flies for 0.55 seconds, so after 0.3 both are still on their way and the count
    // must not have changed.
    room.Room.Game.Step(0.3);
    EXPECT_THAT(room.View()->Owner().AllInChildren<JoiningPlayerAvatarView>(), SizeIs(2));
    EXPECT_EQ(room.Joining->Count, 7);
    // Now 0.7 seconds have passed and both have landed. Their views went back to the pool
    // inactive, so none is found below.
    room.Room.Game.Step(0.4);
    EXPECT_EQ(room.TextOf("_playersCountView/_content/_jumpingText"), "9");
    EXPECT_THAT(room.View()->Owner().AllInChildren<JoiningPlayerAvatarView>(), SizeIs(0));

    // This avatar is still flying when the round starts and the counter hides.
    room.Joining->PlayerJoining().Raise("Avatar1");
    room.Room.Bus->Publish(Room::RoundStartedEvent{});
    room.Room.Game.Step(1);
    EXPECT_FALSE(room.View()->Counter()->Owner().IsActiveSelf());
    room.Room.Bus->Publish(Room::LastChanceStartedEvent{});
    // The panel takes 0.1 + 0.25 = 0.35 seconds to leave.
    room.Room.Game.Step(0.5);
    EXPECT_FALSE(room.View()->Owner().IsActiveSelf());
}

TEST(PlayersTests, ShowsTheFirstThreeAndTheLatest) {
    PlayersRoom room;
    room.Winners->Place({Winner(1, "Maya")});
    room.Winners->Place({Winner(1, "Maya"), Winner(2, "Leo", "facebook"), Winner(3, "Me"), Winner(7, "Ana")});
    // Takes Ana's place before her picture is loaded.
    room.Winners->Place({Winner(1, "Maya"), Winner(2, "Leo", "facebook"), Winner(3, "Me"), Winner(8, "Me")});
    room.Room.Game.Step(0.5);
    EXPECT_THAT(room.Names(), ElementsAre("Maya", "Leo", "Me", "Me"));
    EXPECT_EQ(room.TextOf("_placeText"), "8");
    // Maya and Me have the same avatar and no avatar type, so they share a picture. Leo's type
    // gives him another one.
    EXPECT_EQ(room.PictureAt("_place1"), room.PictureAt("_place3"));
    EXPECT_NE(room.PictureAt("_place1"), room.PictureAt("_place2"));
    // Place 9 replaces place 8 in the shared view although the player is the same, because the
    // place counts as well.
    room.Winners->Place({Winner(1, "Maya"), Winner(9, "Me")});
    room.Room.Game.Step(0.5);
    EXPECT_EQ(room.TextOf("_placeText"), "9");
}

// A tag for the size in a player's name would let the name cover everybody's cards, and so would fifty letters.
TEST(PlayersTests, ANameStaysInItsPlace) {
    PlayersRoom room;
    room.Winners->Place({Winner(1, "<size=20000%>A")});
    room.Room.Game.Step(0.5);
    EXPECT_EQ(room.Names()[0], EscapeTags("<size=20000%>A"));
    EXPECT_TRUE(room.View()->Owner().Find("_place1/_animation/_nameText")->Get<Label>()->Masked);
}

// Leaves the room at different frames of a whole visit, to catch tasks that touch the view or the
// services after cancellation.
TEST(PlayersTests, TheRoomMayBeLeftAtAnyTime) {
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        PlayersRoom room;
        breakIn.With(room.Room.Game, [&] { room.Visit.Cancel(); });
        const auto step = [&](int frames) {
            // Stops stepping once the room has been left. Six frames are 0.36 seconds, so the
            // first avatar is still in the air when the round starts.
            for (; frames > 0 && !breakIn.Happened(); frames--) {
                room.Room.Game.StepFrame(0.06);
            }
        };
        room.Joining->PlayerJoining().Raise("Avatar1");
        step(6);
        room.Winners->Place({Winner(1, "Maya")});
        room.Room.Bus->Publish(Room::RoundStartedEvent{});
        step(6);
        room.Room.Bus->Publish(Room::LastChanceStartedEvent{});
        step(7);
        // Gives whatever was still running time to finish after the visit was cancelled.
        room.Room.Game.Step(0.2);
    });
}

}  // namespace Kavo::Bingo::Players
