/*
 * Follows the coin counter of the page through a claim and two attempts to spend. The taps build
 * on each other, so their order matters: 20,000 stays until Confirm adds the reward's 1,500, Spend
 * takes 500 of the 21,500, and Overspend asks for 21,001 of 21,000 and changes nothing.
 */
#include <gmock/gmock.h>

#include "App/FeaturesInstaller.h"
#include "App/Styles/ScreenPages.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Testing/TestPopups.h"

namespace App {

namespace {

// Makes LoadViewAsync public, so that the test can load a page without a controller of its own for
// it.
class PageHost final : public ViewControllerWithResultBase<> {
public:
    using ViewControllerWithResultBase::LoadViewAsync;
};

}  // namespace

TEST(EconomyPage, CountersRiseOnceRewardsHaveArrived) {
    TestPopups popups([](ContainerBuilder& builder) {
        builder.Install<CoreInstaller>();
        builder.Register<ScreenStateHolder>(Lifetime::Singleton);
        builder.Install<FeaturesInstaller>();
        builder.Install<EconomyPageInstaller>();
    });
    auto host = popups.Root->Execute<PageHost>();
    auto loading = host->LoadViewAsync("Scenes/Styles/Economy", popups.Resolve<UIPlaceholder>()->ScreensContainer, {});
    popups.Game.Step(0.1);
    auto page = loading.State()->Value.value();
    auto coins = [&] { return page->Find("Coins")->Find("_balanceText")->FindInChildren<Label>()->Text; };
    // Waits 1.2 s after the tap before it reads the counter, which gives the page time to show the
    // new balance.
    auto tap = [&](const char* button) {
        popups.Game.Tap(page->Find(button)->Path());
        popups.Game.Step(1.2);
        return coins();
    };
    EXPECT_EQ(coins(), "20,000");
    EXPECT_EQ(tap("Grant"), "20,000");
    EXPECT_EQ(tap("Multiply"), "20,000");
    EXPECT_EQ(tap("Confirm"), "21,500");
    EXPECT_EQ(tap("Spend"), "21,000");
    EXPECT_EQ(tap("Overspend"), "21,000");
}

}  // namespace App
