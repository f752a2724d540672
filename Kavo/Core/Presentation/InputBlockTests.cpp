/*
 * Checks with simulated taps that input blocks and overlay locks are counted by name, so that
 * input comes back only when the last one has ended. The fixture puts one button on the screens
 * container; the tests block and release in turn and look whether a tap still reaches that button.
 * Both tests finish by disposing the service while a block is still held, which must free the
 * input too.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"

#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/InputBlockService.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/Testing/TestPopups.h"

namespace Kavo::Core {

namespace {

class InputBlockTests : public testing::Test {
protected:
    InputBlockTests() {
        auto placeholder = popups.Resolve<UIPlaceholder>();
        button = SceneObject::Create("Button", placeholder->ScreensContainer.Get());
        button->Add<Image>();
        button->Add<Button>();
    }
    bool TakesTaps() { return popups.Game.Tap("Button") == button; }

    TestPopups popups{[](ContainerBuilder& builder) { builder.Install<PresentationInstaller>(); }};
    Handle<SceneObject> button;
};

}  // namespace

TEST_F(InputBlockTests, InputComesBackWithTheLastBlock) {
    auto service = popups.Resolve<IInputBlockService>();
    auto canvas = popups.Game.World->Find("A2BCanvas")->Get<CanvasRaycaster>();
    // Off before the first block, so the service must leave it off when the blocks end.
    canvas->SetEnabled(false);
    EXPECT_TRUE(TakesTaps());
    service->BlockInput("reward");
    service->BlockInput("reward");
    service->BlockInput("scene");
    service->UnblockInput("reward");
    service->UnblockInput("scene");
    // One "reward" of the three blocks is left here, and an unknown name must not end it.
    service->UnblockInput("nobody");
    EXPECT_FALSE(TakesTaps());
    service->UnblockInput("reward");
    EXPECT_TRUE(TakesTaps());
    EXPECT_FALSE(canvas->IsEnabled());

    InputBlockOptions worldOnly;
    worldOnly.ShouldBlockCanvasRaycaster = [](const CanvasRaycaster&) { return false; };
    // The canvas raycasters stay out of this block, so the button takes taps although the world
    // raycaster is off.
    service->BlockInput("spotlight", worldOnly);
    auto world = popups.Game.World->Find("MainCamera")->Get<WorldRaycaster>();
    EXPECT_TRUE(TakesTaps());
    EXPECT_FALSE(world->IsEnabled());
    popups.Resolve<InputBlockService>()->Dispose();
    EXPECT_TRUE(world->IsEnabled());
}

TEST_F(InputBlockTests, TheOverlayStaysWhileAnybodyHoldsIt) {
    auto overlay = popups.Resolve<IInputBlockOverlay>();
    overlay->Lock("lobby");
    overlay->Lock("lobby");
    overlay->Unlock("lobby");
    overlay->Unlock("nobody");
    EXPECT_FALSE(TakesTaps());
    overlay->Unlock("lobby");
    EXPECT_TRUE(TakesTaps());

    overlay->Lock("lobby");
    popups.Resolve<InputBlockOverlay>()->Dispose();
    EXPECT_TRUE(TakesTaps()) << "whoever held it has gone with the app scope";
}

}  // namespace Kavo::Core
