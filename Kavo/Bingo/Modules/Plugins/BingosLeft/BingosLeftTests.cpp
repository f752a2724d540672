/*
 * Runs the counter in a test room with the real layout prefab and checks its text and colour as
 * the count changes. The test players stand in for both services, so the test sets the total and
 * raises the changes itself.
 */
#include <gtest/gtest.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/BingosLeft/BingosLeftModule.h"
#include "Kavo/Bingo/Testing/TestPlayers.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::BingosLeft {

TEST(BingosLeftTests, FlashesMoreUrgentlyTheFewerAreLeft) {
    TestRoomScope room([](ContainerBuilder& builder) {
        Social::RegisterTestPlayers(builder);
        Make<BingosLeftModule>()->Load(builder);
        BingosLeftModule::LoadAtBootstrap(builder);
    });
    room.Layout->Top =
        Instantiate(
            Assets::Load<Template<Room::RoomLayoutView>>("BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
            &room.Layout->Place->Owner())
            ->TopPanel();
    const auto social = room.Resolve<Social::TestSocialService>();
    const auto joining = room.Resolve<Social::TestPlayerJoining>();
    social->Total = 10;
    joining->Bingos = 4;
    room.Root->Execute<BingosLeftController>();
    // Gives the controller time to load its view, which the label is then looked up in.
    room.Game.Step(0.1);
    const auto label = room.Layout->Top->BingosLeftPlaceholder()->Owner().Find("_jumpingText")->Get<Label>();
    const auto atRest = label->Colour;
    const auto colourAt = [&](int bingosLeft) {
        social->SetBingosLeft(bingosLeft);
        EXPECT_EQ(label->Text, std::to_string(bingosLeft));
        // The colour is reached after 0.05 seconds and held until 0.35, so 0.2 falls where it is
        // pure.
        room.Game.Step(0.2);
        const auto colour = label->Colour;
        // Green alone tells the colours apart: 0.986, 0.6 and 0.133.
        return colour == atRest ? "" : colour.G > 0.9f ? "yellow" : colour.G > 0.5f ? "orange" : "red";
    };
    EXPECT_EQ(label->Text, "4");
    joining->BingosLeftChanged().Raise(9);
    room.Game.Step(0.2);
    EXPECT_EQ(label->Colour, atRest) << "The room fills.";
    // Up from 9, so no flash; from here on each count is lower than the one before.
    EXPECT_STREQ(colourAt(10), "");
    EXPECT_STREQ(colourAt(4), "yellow");
    EXPECT_STREQ(colourAt(3), "orange");
    EXPECT_STREQ(colourAt(1), "red");
    // A whole flash takes 0.65 seconds, so it is over by now.
    room.Game.Step(1);
    EXPECT_EQ(label->Colour, atRest);
    social->Total = 0;
    // With a total of 0 no share can be worked out, and the mildest colour is used.
    EXPECT_STREQ(colourAt(0), "yellow");
}

}  // namespace Kavo::Bingo::BingosLeft
