/*
 * Checks that booths are created side by side and lent again, and that a figure in a booth reaches
 * the screen only through an active image. The tests use the real loader and provider, and step
 * the frames of the game themselves.
 */
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/SpriteRenderer.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/PhotoBooth/PhotoBoothProvider.h"

namespace Kavo::Features::PhotoBooth {

class PhotoBoothTests : public testing::Test {
protected:
    // Loading takes frames, so they are stepped here, but no more than 60, so that a load which
    // never ends can't hang the test.
    Handle<PhotoBooth> Get() {
        auto booth = _booths->GetAsync({});
        for (int i = 0; i < 60 && !booth.IsFinished(); i++) {
            _tree.Game.StepFrame();
        }
        return Outcome<Handle<PhotoBooth>>(booth.State()).Value();
    }

    TestTree _tree{[](ContainerBuilder& builder) {
        builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
        builder.Register<PhotoBoothProvider>(Lifetime::Singleton).As<IPhotoBoothProvider>();
    }};
    Ref<IPhotoBoothProvider> _booths = _tree.Resolve<IPhotoBoothProvider>();
};

TEST_F(PhotoBoothTests, BoothsStandApartAndAreLentAgain) {
    const auto first = Get();
    const auto second = Get();
    EXPECT_EQ(first->OwnTransform().Position().X, 100);
    EXPECT_EQ(second->OwnTransform().Position().X, 200);
    _booths->Release(second);
    // The second release no longer finds the booth among the active ones and changes nothing.
    _booths->Release(second);
    EXPECT_FALSE(second->Owner().IsActiveSelf());
    EXPECT_EQ(Get(), second);
}

TEST_F(PhotoBoothTests, AFigureIsSeenInItsFrameAndNowhereElse) {
    Engine::Screen::Current().SetSize({270, 480});
    auto canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    auto frame = SceneObject::Create("Frame", canvas.Get());
    frame->OwnTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    frame->OwnTransform().SetSize({200, 200});
    auto image = frame->Add<CameraImage>();

    const auto booth = Get();
    auto figure = SceneObject::Create("Figure", &booth->BustModelContainer()->Owner())->Add<SpriteRenderer>();
    figure->Sprite = Picture::Read(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><rect width="100" height="100" fill="#F00"/></svg>)");
    figure->Size = {50, 50};
    const auto colourAt = [&](int x, int y) { return TestGame::ColourAt(ReadPixels(_tree.Game.Screenshot()), x, y); };
    EXPECT_NE(colourAt(135, 240), "#FF0000");
    booth->Activate(image);
    EXPECT_EQ(colourAt(135, 240), "#FF0000");
    // The figure is 50 wide and centred at (135, 240), so it reaches 25 to each side. This point
    // is 20 from the middle and inside; the next is 29 away and outside, although still within the
    // frame of 200.
    EXPECT_EQ(colourAt(115, 220), "#FF0000");
    EXPECT_NE(colourAt(106, 211), "#FF0000");
    // Release() also deactivates the booth, which takes the camera from the image.
    _booths->Release(booth);
    EXPECT_NE(colourAt(135, 240), "#FF0000");
}

}  // namespace Kavo::Features::PhotoBooth
