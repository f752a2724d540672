#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Plugins/Players/PlayersModule.h"
#include "Kavo/Bingo/Testing/TestPlayers.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::Players {

using testing::ElementsAre;
using testing::SizeIs;

class PlayersTests : public testing::Test {
protected:
    PlayersTests() {
        _joining->Count = 7;
        _room.Layout->HasPanel.SetValue(false);
        _room.Root->Execute<PlayersController>();
        _room.Game.Step(0.1);
    }
    Handle<PlayersView> View() const { return _room.Layout->Place->Owner().AllInChildren<PlayersView>(true).at(0); }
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
    static Social::LeaderboardEntry Winner(int place, const char* name, const char* type = "") {
        return {{.Id = name, .Name = name, .AvatarId = "Avatar3", .AvatarType = type}, place};
    }

    TestRoomScope _room{[](ContainerBuilder& builder) {
        Social::RegisterTestPlayers(builder);
        Make<PlayersModule>()->Load(builder);
        PlayersModule::LoadAtBootstrap(builder);
    }};
    const Ref<Social::TestSocialService> _social = _room.Resolve<Social::TestSocialService>();
    const Ref<Social::TestPlayerJoining> _joining = _room.Resolve<Social::TestPlayerJoining>();
};

TEST_F(PlayersTests, CountsThoseWhoHaveLanded) {
    EXPECT_TRUE(_room.Layout->HasPanel.Value());
    EXPECT_EQ(TextOf("_playersCountView/_content/_jumpingText"), "7");
    _joining->PlayerJoining().Raise("Avatar1");
    _joining->PlayerJoining().Raise("Avatar2");
    _room.Game.Step(0.3);
    EXPECT_THAT(View()->Owner().AllInChildren<JoiningPlayerAvatarView>(), SizeIs(2));
    EXPECT_EQ(_joining->Count, 7);
    _room.Game.Step(0.4);
    EXPECT_EQ(TextOf("_playersCountView/_content/_jumpingText"), "9");
    EXPECT_THAT(View()->Owner().AllInChildren<JoiningPlayerAvatarView>(), SizeIs(0));

    _joining->PlayerJoining().Raise("Avatar1");
    _room.Bus->Publish(Room::RoundStartedEvent{});
    _room.Game.Step(1);
    EXPECT_FALSE(View()->Counter()->Owner().IsActiveSelf());
    _room.Bus->Publish(Room::LastChanceStartedEvent{});
    _room.Game.Step(0.5);
    EXPECT_FALSE(View()->Owner().IsActiveSelf());
}

TEST_F(PlayersTests, ShowsTheFirstThreeAndTheLatest) {
    _social->Place({Winner(1, "Maya")});
    _social->Place({Winner(1, "Maya"), Winner(2, "Leo", "facebook"), Winner(3, "Me"), Winner(7, "Ana")});
    // Quicker than Ana's picture.
    _social->Place({Winner(1, "Maya"), Winner(2, "Leo", "facebook"), Winner(3, "Me"), Winner(8, "Me")});
    _room.Game.Step(0.5);
    EXPECT_THAT(Names(), ElementsAre("Maya", "Leo", "Me", "Me"));
    EXPECT_EQ(TextOf("_placeText"), "8");
    EXPECT_EQ(PictureAt("_place1"), PictureAt("_place3"));
    EXPECT_NE(PictureAt("_place1"), PictureAt("_place2"));
    _social->Place({Winner(1, "Maya"), Winner(9, "Me")});
    _room.Game.Step(0.5);
    EXPECT_EQ(TextOf("_placeText"), "9");
}

}  // namespace Kavo::Bingo::Players
