/*
 * Tests item views, the reward panel, the balance counter and the landing registry on a test
 * canvas with the default assets. Most tests make a component with Show(), which lays changes over
 * its default look, and drive it through its public methods. Time is moved on by hand with
 * Game.Step(), so that an animation can be looked at half way. Objects inside a view are found by
 * name, so renaming them in the assets breaks these tests.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Engine/UI/Testing/TestCanvas.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/SkuSystem/Views/SkuViewWorld.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuSettings.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

using SkuExtensions::Create;
using testing::ElementsAre;

class SkuWidgetTests : public TestCanvas, public testing::Test {
protected:
    // Shows the component with its default look and these changes.
    template <class T>
    Handle<T> Show(const std::string& changes = "") {
        const auto name = ComponentType::Of<T>().Name;
        // Changes are JSON members without the outer braces, and the comma before them is added
        // here: "active": false for a PrimeSkuView gives { "use": "Defaults/PrimeSkuView",
        // "active": false}. The name Shown is used at each call, so the template is loaded and
        // instantiated straight away.
        Assets::Add("Shown", R"({ "use": "Defaults/)" + name + '"' + (changes.empty() ? "" : ", ") + changes + "}");
        return Instantiate(Assets::Load<Template<T>>("Shown"), Root.Get());
    }
    static std::string TextOf(const Handle<SceneObject>& object) { return object->FindInChildren<Label>(true)->Text; }
    static float YOf(const Handle<SceneObject>& object) { return object->OwnTransform().LocalPosition().Y; }
};

TEST_F(SkuWidgetTests, EveryItemHasAPicture) {
    const auto icons = Assets::Load<SkuIconSettings>(SkuIconSettings::Key);
    for (const auto skuId : Enums::All<SkuId>()) {
        if (skuId != SkuId::Unknown) {
            EXPECT_NO_THROW((void)icons->GetSpriteForSku(skuId)) << Enums::Name(skuId);
        }
    }
    EXPECT_EQ(icons->GetPrimeSpritesForSize(PileSize::Huge).size(), 2u);
    EXPECT_NE(icons->GetSpriteForPrimeSku(SkuId::Coins, PileSize::Small, false), icons->GetSpriteForSku(SkuId::Coins));
    EXPECT_THROW((void)icons->GetSpriteForPrimeSku(SkuId::FreeRound, PileSize::Small, false), ArgumentError);
    // Each item that flies needs a preset and an object that flies, or its flight fails.
    const auto flights = Assets::Load<FlyingSkuSettings>(FlyingSkuSettings::Key);
    for (const auto& setting : flights->Settings) {
        EXPECT_TRUE(setting.Preset && Assets::Contains("Flying/3D/" + Enums::Name(setting.SkuId)));
    }
}

TEST_F(SkuWidgetTests, AmountsCountUpAndViewsGrowAsAWhole) {
    auto view = Show<SkuView>();
    view->SetSku(Create(SkuId::Coins, 250), "+");
    EXPECT_EQ(TextOf(view->Owner().Find("_amountText")), "+250");
    view->TweenAmountBy(250);
    // 250 more on top of 250: still on the way after 0.1 seconds, at 500 after 0.4 at the latest.
    Game.Step(0.1);
    EXPECT_LT(std::stoi(TextOf(view->Owner().Find("_amountText"))), 500);
    Game.Step(0.3);
    EXPECT_EQ(TextOf(view->Owner().Find("_amountText")), "500");
    view->OwnTransform().SetSize({380, 460});
    EXPECT_EQ(view->Owner().Find("_content")->OwnTransform().LocalScale().X, 2);
}

TEST_F(SkuWidgetTests, AViewInTheWorldFindsItsPicturesByItself) {
    Assets::Add("Shown",
                R"({ "SkuViewWorld": {}, "children": { "_amountText": { "Label": {} }, "_icon": { "Image": {} } } })");
    // No icon settings are given to the view here; it still has to get its sprite.
    const auto view = Instantiate(Assets::Load<Template<SkuViewWorld>>("Shown"), Root.Get());
    view->SetSku(Create(SkuId::Coins, 5), "");
    EXPECT_TRUE(view->Owner().Find("_icon")->Get<Image>()->Sprite);
}

TEST_F(SkuWidgetTests, APrimeRewardShowsWhatItWasBefore) {
    auto view = Show<PrimeSkuView>();
    auto& object = view->Owner();
    auto sku = Create(SkuId::Coins, 1500);
    sku.SkuData["oldAmount"] = 2000;
    view->SetSku(sku);
    EXPECT_EQ(TextOf(object.Find("_amountText")), "1,500");
    EXPECT_TRUE(object.Find("_oldAmountGroup")->IsActiveSelf());
    // The place with an old amount shown is the one to return to; it is compared again after other
    // items were shown.
    const auto authored = YOf(object.Find("_amountText"));
    EXPECT_FLOAT_EQ(object.Find("_crossline")->OwnTransform().Size().X,
                    object.Find("_oldAmountText")->Get<Label>()->PreferredSize(0).X + 8);

    view->ClearOldAmount();
    EXPECT_FALSE(object.Find("_oldAmountGroup")->IsActiveSelf());
    // Without an old amount, icon and amount stand in the middle.
    const auto icon = object.Find("_icon");
    // Y runs upwards, so half the height is added for the top of the icon and subtracted for the
    // bottom of the amount. Both are equally far from 0, which puts the pair in the middle.
    const auto top = YOf(icon) + icon->OwnTransform().Size().Y / 2;
    EXPECT_FLOAT_EQ(top, -(YOf(object.Find("_amountText")) - object.Find("_amountText")->OwnTransform().Size().Y / 2));

    view->SetSku(Create(SkuId::PowerUpBomb, 3));
    EXPECT_EQ(TextOf(object.Find("_amountText")), "x3");
    EXPECT_EQ(icon->OwnTransform().Size(), Vector2(240, 240));
    // A repeated layout has to start from the authored places, or the amount would move further
    // with each call.
    const auto lowered = YOf(object.Find("_amountText"));
    view->RefreshLayout();
    EXPECT_EQ(YOf(object.Find("_amountText")), lowered);
    view->SetSku(sku);
    EXPECT_EQ(YOf(object.Find("_amountText")), authored);

    // A view may get its item before it is active for the first time.
    const auto late = Show<PrimeSkuView>(R"("active": false)");
    late->SetSku(sku);
    late->Owner().SetActive(true);
    EXPECT_EQ(YOf(late->Owner().Find("_amountText")), authored);
}

TEST_F(SkuWidgetTests, APanelUsesThePrimeViewThatStandsInIt) {
    auto panel = Show<RewardPanelWidgetView>(
        R"("RewardPanelWidgetView": { "displayPrime": true }, "children": { "_primeContainer": {
             "rect": [0, 0, 300, 300], "children": { "Mine": { "use": "Defaults/PrimeSkuView" } } } })");
    auto mine = panel->Owner().Find("Mine");
    const auto size = mine->OwnTransform().Size();
    panel->Setup({Create(SkuId::Coins, 7), Create(SkuId::Stars, 2), Create(SkuId::FreeRound, 1)});
    // Three items but two views: the prime view was there before, so the panel does not list it,
    // resize it or destroy it.
    EXPECT_EQ(panel->SkuViews().size(), 2u);
    EXPECT_EQ(TextOf(mine->Find("_amountText")), "7");
    EXPECT_EQ(mine->OwnTransform().Size(), size);
    panel->Clear();
    // Destroyed objects may last until the frame ends, so a frame passes before the check that the
    // view lives on.
    Game.StepFrame();
    EXPECT_TRUE(mine);
    EXPECT_TRUE(panel->SkuViews().empty());
}

TEST_F(SkuWidgetTests, ItemsAppearOneAfterTheOther) {
    auto panel = Show<RewardPanelWidgetView>(
        R"("RewardPanelWidgetView": { "displayPrime": true, "layout": { "LayoutMode": "FlexibleGrid", "MaxRows": 2 } })");
    panel->Setup(std::vector(6, Create(SkuId::Coins, 7)));
    auto shown = [&] {
        std::vector<int> views;
        for (std::size_t i = 0; i < panel->SkuViews().size(); i++) {
            if (panel->SkuViews()[i]->OwnTransform().LocalScale().X > 0) {
                views.push_back(static_cast<int>(i));
            }
        }
        return views;
    };
    // The prime reward stands above five others, in rows of three and two.
    CancellationSource leaving;
    auto showing = panel->PlayShowAnimationAsync(leaving.Token());
    std::vector<std::vector<int>> steps;
    for (int i = 0; i < 5; i++) {
        // Looks at 0.1, 0.3, 0.5, 0.7 and 0.9 seconds, half way between the starts, which are 0.2
        // apart.
        Game.Step(i == 0 ? 0.1 : 0.2);
        steps.push_back(shown());
    }
    // View 0 is the prime one. View 4 opens the second row and so comes with view 2: row 1 +
    // column 0 equals row 0 + column 1. Views 3 and 5 follow together at 0.6.
    EXPECT_THAT(steps, ElementsAre(ElementsAre(0), ElementsAre(0, 1), ElementsAre(0, 1, 2, 4),
                                   ElementsAre(0, 1, 2, 3, 4, 5), ElementsAre(0, 1, 2, 3, 4, 5)));
    Game.Step(0.3);
    EXPECT_TRUE(showing.IsFinished());
}

TEST_F(SkuWidgetTests, ACounterShakesAndComesToRest) {
    auto counter = Show<BalancePanelWidgetView>();
    auto text = counter->Owner().Find("_balanceText")->FindInChildren<Label>();
    const auto place = text->OwnTransform().LocalPosition();
    const auto colour = text->Colour;
    counter->SetBalance(1000);
    counter->ShowUnsuccessfulSpend();
    Game.Step(0.2);
    EXPECT_NE(text->Colour, colour);
    // A second shake starts while the first still runs, and two more animations join it. None may
    // take the displaced place or the changed colour for the one to return to.
    counter->ShowUnsuccessfulSpend();
    counter->Bounce();
    counter->PlayItemReceivedReactAnimation();
    Game.Step(1);
    EXPECT_EQ(text->Colour, colour);
    EXPECT_EQ(text->OwnTransform().LocalPosition(), place);

    counter->SetBalanceAnimated(2000);
    EXPECT_EQ(text->Text, "1,000");
    Game.Step(0.3);
    EXPECT_EQ(text->Text, "2,000");
    // An inactive counter has no frames to count in, so the new amount has to show at once.
    counter->Owner().SetActive(false);
    counter->SetBalanceAnimated(3000);
    EXPECT_EQ(text->Text, "3,000");
}

// Destroys panel and counter while their animations run, at one frame after another, and checks
// that the tasks end all the same. A task that never finished would leave its awaiter waiting for
// ever.
TEST(SkuWidgetsThatGo, LeaveNothingBehind) {
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        TestCanvas canvas;
        auto panel = Instantiate(Assets::Load<Template<RewardPanelWidgetView>>("Defaults/RewardPanelWidgetView"),
                                 canvas.Root.Get());
        auto counter = Instantiate(Assets::Load<Template<BalancePanelWidgetView>>("Defaults/BalancePanelWidgetView"),
                                   canvas.Root.Get());
        panel->Setup({Create(SkuId::Coins, 7), Create(SkuId::Stars, 2)});
        breakIn.With(canvas.Game, [&] {
            panel->Clear();
            Destroy(&panel->Owner());
            Destroy(&counter->Owner());
        });
        auto showing = panel->PlayShowAnimationAsync({});
        auto claiming = panel->SkuViews()[0]->AnimateAsync({});
        counter->SetBalanceAnimated(5);
        counter->ShowUnsuccessfulSpend();
        counter->PlayAllItemsCompletedAnimation();
        counter->Bounce();
        canvas.Game.Step(0.15);
        // Without a break-in the show animation is still under way after 0.15 seconds, as one item
        // alone takes 0.3.
        if (breakIn.Happened()) {
            canvas.Game.StepFrame();
            EXPECT_TRUE(showing.IsFinished() && claiming.IsFinished());
        }
    });
}

TEST_F(SkuWidgetTests, ThingsLandWhereTheyWereLastAwaited) {
    auto registry = Make<FlyingSkuTargetWidgetsRegistry>();
    auto first = Show<BalancePanelWidgetView>();
    auto second = Show<BalancePanelWidgetView>();
    EXPECT_FALSE(registry->TryGetView(SkuId::Coins));
    // The registration lasts until the returned object is reset; the latest one that is still held
    // gives the target.
    auto firstLanding = registry->RegisterSkuTargetView(SkuId::Coins, first);
    auto secondLanding = registry->RegisterSkuTargetView(SkuId::Coins, second);
    auto target = [&] { return registry->TryGetView(SkuId::Coins); };
    EXPECT_EQ(target(), Handle<IFlyingSkuTargetWidgetView>(second));
    secondLanding.Reset();
    EXPECT_EQ(target(), Handle<IFlyingSkuTargetWidgetView>(first));
    secondLanding = registry->RegisterSkuTargetView(SkuId::Coins, second);
    // Ending the older registration must not remove or replace the newer one.
    firstLanding.Reset();
    EXPECT_EQ(target(), Handle<IFlyingSkuTargetWidgetView>(second)) << "In any order.";
    EXPECT_FALSE(registry->TryGetView(SkuId::Stars));
}

}  // namespace Kavo::Features::SkuSystem
