/*
 * Checks flying items in a small test game: that a trail stays behind and fades after its item is
 * destroyed, that layers reach an item's children unless it ignores the call, and that a picture
 * keeps facing the camera. The items come from JSON templates which a helper registers anew for
 * each one.
 */
#include <gmock/gmock.h>

#include "Engine/Scene/Layers.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"

namespace Kavo::Core {

namespace {

// `members` is JSON text that goes inside the component's braces, so an empty string leaves all
// its fields at their defaults.
Handle<Flying3DObject> MakeItem(const char* members, SceneObject* parent = nullptr) {
    Assets::Add("TestTrail", R"({ "FlyingTrail": {}, "layer": "A2B3D", "children": {
        "Sparks": { "Particles": { "lifetime": 2, "startDelay": 0.5 } }, "Line": { "Trail": { "lifetime": 1 } } } })");
    Assets::Add("TestItem", std::string(R"({ "Flying3DObject": { )") + members + R"( }, "children": { "Body": {} } })");
    return Instantiate(Assets::Load<Template<Flying3DObject>>("TestItem"), parent);
}

}  // namespace

TEST(FlyingObjectTests, ATrailOutlivesItsItem) {
    TestGame game;
    auto room = SceneObject::Create("Room");
    auto item = MakeItem(R"("trailPrefab": "TestTrail")", room.Get());
    // Taken before the release, because Trail() returns null afterwards.
    auto trail = item->Trail();
    item->Initialize({1, 2, 3}, 2);
    int resets = 0;
    auto reset = item->ResetEvent.Subscribe(trail.Get(), [&](auto*) { resets++; });
    auto gone = trail->WaitUntilDestroyedAsync();
    item->Release(false);
    Destroy(item->ItemObject());
    // The sparks last 0.5 + 2 seconds and get 0.2 more, which is longer than the line's 1.2 and
    // the fallback of 1.5. The trail therefore goes at 2.7: it is still there at 2.6 and gone
    // after the next step, at 2.8.
    game.Step(2.6);
    EXPECT_EQ(resets, 1);
    ASSERT_TRUE(trail);
    // Release(false) hands the trail to the item's parent, so destroying the item doesn't take it
    // along.
    EXPECT_EQ(trail->Owner().Parent(), room.Get());
    EXPECT_LT((trail->OwnTransform().Position() - Vector3(1, 2, 3)).Length(), 1e-5f);
    game.Step(0.2);
    EXPECT_FALSE(trail);
    EXPECT_TRUE(gone.IsFinished());
}

TEST(FlyingObjectTests, ItemsTakeTheLayerTheyMay) {
    TestGame game;
    const int shadows = Layers::Index("UIShadows");
    const int flying = Layers::Index("A2B3D");
    auto free = MakeItem("");
    auto stubborn = MakeItem(R"("shouldIgnoreLayerOverride": true)");
    for (const auto& item : {free, stubborn}) {
        // The template names no layer, so creation has put the item and its body on this one, even
        // for the item that ignores SetLayer().
        EXPECT_EQ(item->Owner().Find("Body")->Layer(), flying);
        item->SetLayer(shadows);
    }
    EXPECT_EQ(free->Owner().Find("Body")->Layer(), shadows);
    EXPECT_EQ(stubborn->Owner().Find("Body")->Layer(), flying);
}

TEST(FlyingObjectTests, PicturesFaceTheCameraAndTurnInTheirPlane) {
    TestGame game;
    auto item = MakeItem("");
    auto picture = item->Owner().Find("Body");
    picture->Add<FacesCamera>();
    item->SetRotation(Quaternion::FromEuler({0, 90, 30}));
    // The picture is turned in LateUpdate(), so a frame has to pass before its rotation can be
    // checked.
    game.StepFrame();
    const auto rotation = picture->OwnTransform().Rotation();
    EXPECT_NEAR((rotation * Vector3(0, 0, 1)).Z, 1, 1e-5f);
}

}  // namespace Kavo::Core
