/*
 * Taps every button on six of the pages and expects that nothing is logged. The pages are loaded
 * one after another into the same container, through one host and one set of services. Each is
 * destroyed before the next is loaded, so a page starts without the views of the last one, though
 * the services keep their state.
 */
#include "App/Styles/ScreenPages.h"

#include <gmock/gmock.h>

#include "App/FeaturesInstaller.h"
#include "Engine/UI/Button.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/Audio/AudioInstaller.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Navigation/TransitionScreenController.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

namespace {

class PageHost final : public ViewControllerWithResultBase<> {
public:
    using ViewControllerWithResultBase::LoadViewAsync;
};

}  // namespace

TEST(ScreenPages, EverythingCanBeTried) {
    TestPopups popups([](ContainerBuilder& builder) {
        builder.Install<CoreInstaller>();
        builder.Register<ScreenStateHolder>(Lifetime::Singleton);
        builder.Install<FeaturesInstaller>();
        builder.Install<ScreenPagesInstaller>();
        builder.Install<A2BAnimationInstaller>();
        builder.Install<FlightPageInstaller>();
        builder.Install<AudioSettingsInstaller>();
        builder.Install<SoundPageInstaller>();
    });
    popups.Root->Execute<TransitionScreenController>();
    popups.Root->Execute<FingerPointerFeatureRootController>();
    auto host = popups.Root->Execute<PageHost>();
    // Begins to listen after the set-up, so only lines that are written while pages are loaded and
    // tapped count.
    const Annalo::CapturedLog log;
    for (const auto* name : {"Transitions", "Popups", "Spotlight", "Construction", "Flights", "Sounds"}) {
        auto loading = host->LoadViewAsync(std::string("Scenes/Styles/") + name,
                                           popups.Resolve<UIPlaceholder>()->ScreensContainer, {});
        popups.Game.Step(0.1);
        auto page = loading.State()->Value.value();
        for (const auto& button : page->Find("Buttons")->Children()) {
            popups.Game.Tap(button->Path());
            popups.Game.Step(0.6);
            // If the tap has opened a popup, 0.6 s are enough for it to be there, and its first
            // button is tapped to close it. Otherwise there is nothing to find and the test goes
            // on.
            if (auto close = popups.Game.World->Find("PopupsContainer")->FindInChildren<Button>()) {
                popups.Game.Tap(close->Owner().Path());
            }
            // Long enough for the slower answers, such as the spotlight's pause of 2 s or the
            // popup that is closed after 3 s, to end before the next tap.
            popups.Game.Step(4);
        }
        Destroy(page);
        popups.Game.StepFrame();
    }
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

}  // namespace App
