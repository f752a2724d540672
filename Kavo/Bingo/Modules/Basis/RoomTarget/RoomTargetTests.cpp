/*
 * Runs the room target module in a test room and checks that the progress service and the
 * displayed number move independently. Bingo events must raise the progress without changing the
 * text, and granted drops must raise the text one arrival at a time. The whole scenario runs
 * twice, once with the normal controller and once with one that leaves the view hidden, and
 * expects the same numbers.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/RoomTarget/RoomTargetModule.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/Testing/TestWallet.h"

namespace Kavo::Bingo::RoomTarget {

using Features::Room::TestRoomProgress;
using testing::ElementsAre;

namespace {

// Pays 3 for a card's first bingo, 1 for each further one.
class Rewards final : public Object, public Features::Room::IBingoRewardsService {
public:
    // Coins come first, so the controller has to search for the room target entry and cannot just
    // take the first reward.
    std::vector<SkuItemDataModel> GetRewards(int, int bingoNumber) const override {
        return {SkuExtensions::Create(SkuId::Coins, 50),
                SkuExtensions::Create(SkuId::RoomTarget, bingoNumber == 1 ? 3 : 1)};
    }
    std::vector<SkuItemDataModel> GetRewards(int, int, int) const override { return {}; }
    std::vector<SkuItemDataModel> GetRoundCompletionRewards(int) const override { return {}; }
};

// Stands for a controller that shows the target later: everything is loaded and counted, but the
// view stays inactive.
class HiddenRoomTargetController final : public RoomTargetController {
public:
    using RoomTargetController::RoomTargetController;

private:
    void ShowRoomTarget() override {}
};

}  // namespace

TEST(RoomTargetTests, ShowsEachDropAndCountsEachBingo) {
    for (bool isHidden : {false, true}) {
        SCOPED_TRACE(isHidden);
        auto wallet = Make<Features::SkuSystem::TestWallet>();
        // The starting balance is what makes the first text 18/20.
        wallet->Set(SkuId::RoomTarget, 18);
        TestRoomScope room([&](ContainerBuilder& builder) {
            builder.RegisterInstance(wallet).As<Features::SkuSystem::IBalanceService>();
            builder.Register<Rewards>(Lifetime::Singleton).As<Features::Room::IBingoRewardsService>();
            builder.Register<TestRoomProgress>(Lifetime::Singleton).As<Features::Room::IRoomProgressService>();
            builder.Register<Features::Room::TestRoomConfigs>(Lifetime::Singleton)
                .As<Features::Room::IRoomConfigsService>();
            Make<RoomTargetModule>()->Load(builder);
            RoomTargetModule::LoadAtBootstrap(builder);
            // Registered after the module's own controller and under the same type. The check of
            // IsActiveSelf below holds only if this later registration is the one that gets
            // resolved.
            if (isHidden) {
                builder.Register<HiddenRoomTargetController>(Lifetime::Transient).As<RoomTargetController>();
            }
        });
        room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                           "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                       &room.Layout->Place->Owner())
                               ->TopPanel();
        room.Root->Execute<RoomTargetController>();
        // Lets the controller's flow run, so that the provider has a view by the next line.
        room.Game.Step(0.1);
        auto view = room.Resolve<IRoomTargetViewProvider>()->View();
        EXPECT_EQ(view->ViewObject()->IsActiveSelf(), !isHidden);
        // A reference to the label's text, so the checks below read its current value without
        // looking the label up again.
        const auto& text = view->ViewObject()->Find("_content/_roomProgression")->Get<Label>()->Text;
        EXPECT_EQ(text, "18/20");

        room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
        room.Bus->Publish(Room::BingoReceivedEvent{1, 2});
        // The first bingo pays 3 and the second 1, which makes 4. No drop has flown yet, so the
        // text must not have moved.
        EXPECT_EQ(room.Resolve<TestRoomProgress>()->Progress, 4);
        EXPECT_EQ(text, "18/20");
        std::vector<std::string> shown;
        const auto grant = [&](int points) {
            // The animation given here has no real flight: it calls onArrived in a loop and
            // records the text after each call. That is why the task must already be finished when
            // AnimateAsync returns.
            const auto drops = room.Resolve<Room::IBingoRoomAnimationMediator>()->AnimateAsync(
                Room::RoomTargetRewardGrantedAnimation{points, [&](auto target, int amount, auto onArrived, auto) {
                                                           EXPECT_TRUE(target);
                                                           for (int i = 0; i < amount; i++) {
                                                               onArrived();
                                                               shown.push_back(text);
                                                           }
                                                           return ReadyTask();
                                                       }});
            EXPECT_TRUE(drops.IsFinished());
        };
        grant(3);
        // Three points make three drops of one point each, counted up from 18. The last one goes
        // past the target of 20 and is not clamped.
        EXPECT_THAT(shown, ElementsAre("19/20", "20/20", "21/20"));
        EXPECT_EQ(std::ranges::count(room.Sounds->Played, "InRoundRoomTargetArrival"), 3);
        shown.clear();
        grant(100'000);
        // The controller caps the flight at 36 drops. The batches must still add up to the full
        // amount: 21 + 100000 = 100021.
        EXPECT_LT(shown.size(), 50u) << "Each drop stands for many.";
        EXPECT_EQ(text, "100021/20");
        room.Game.Step(0.1);
    }
}

}  // namespace Kavo::Bingo::RoomTarget
