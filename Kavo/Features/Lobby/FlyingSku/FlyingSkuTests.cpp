/*
 * Checks the batch command with a fake single flight and the real pending balance service. The
 * fake only records starts and waits, and never confirms anything, so a balance that is no longer
 * pending was confirmed by the batch command itself. Time moves only as the tests step the game,
 * which makes the recorded start times exact.
 */
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuCommand.h"
#include "Kavo/Features/SkuSystem/PendingBalanceService.h"

namespace Kavo::Features::Lobby {

using SkuSystem::FlyingSkuAnimation;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Records what starts to fly and when. Each flight takes a second.
class Flights final : public Object, public SkuSystem::IFlyingSkuCommand {
public:
    Task<> ExecuteAsync(FlyingSkuAnimation animation, CancellationToken token) override {
        Started.push_back(std::string(Enums::Name(SkuExtensions::GetSkuId(animation.CollectedSku))) + "@" +
                          Text::AtMost(FrameClockOfProcess().Scaled() - Begin, 1));
        co_await Delay(1, token);
        if (IsBroken) {
            throw InvalidOperationError("The wings are gone.");
        }
    }
    std::vector<std::string> Started;
    double Begin = FrameClockOfProcess().Scaled();
    bool IsBroken = false;
};

}  // namespace

class FlyingSkuTests : public testing::Test {
protected:
    // Registers the same amounts as pending that the animations carry. Pass each id once: a
    // repeated one would get two animations, but still only 5 pending.
    FlyingSkuAnimationBatch BatchOf(std::initializer_list<SkuId> skuIds, FlyingSkuAnimationBatch::Order kind) {
        FlyingSkuAnimationBatch batch{.Kind = kind, .StartIntervalSeconds = 0.2f};
        OrderedMap<SkuId, int> amounts;
        for (const auto skuId : skuIds) {
            amounts[skuId] = 5;
            batch.Animations.push_back({.CollectedSku = SkuExtensions::Create(skuId, 5), .RewardId = "gift"});
        }
        _pending->Add("gift", SkuExtensions::ToCollection(amounts, "gift"));
        return batch;
    }

    // The order of these members counts: the flights read the frame clock while they are built,
    // and the command needs both objects above it.
    TestGame _game;
    const Ref<SkuSystem::PendingBalanceService> _pending = Make<SkuSystem::PendingBalanceService>();
    const Ref<Flights> _flights = Make<Flights>();
    const Ref<FlyingSkuBatchCommand> _command = Make<FlyingSkuBatchCommand>(_flights, _pending);
};

TEST_F(FlyingSkuTests, TheMostValuableFlyFirst) {
    const auto batch = BatchOf({SkuId::PowerUpBomb, SkuId::Coins, SkuId::PowerUpCandy, SkuId::Stars},
                               FlyingSkuAnimationBatch::Order::Parallel);
    const auto flight = _command->ExecuteAsync(batch, {});
    // The last of the four starts at 0.6 and takes a second, so the batch ends at 1.6: still
    // running at 1.5, finished at 2.
    _game.Step(1.5);
    EXPECT_THAT(_flights->Started, ElementsAre("Stars@0", "Coins@0.2", "PowerUpCandy@0.4", "PowerUpBomb@0.6"));
    EXPECT_FALSE(flight.IsFinished());
    _game.Step(0.5);
    EXPECT_TRUE(flight.IsFinished());
}

TEST_F(FlyingSkuTests, NothingStaysPendingHoweverItEnds) {
    const auto isPending = [&] { return _pending->GetPendingAmount(SkuId::Coins) > 0; };
    CancellationSource source;
    auto flight = _command->ExecuteAsync(
        BatchOf({SkuId::Coins, SkuId::Stars}, FlyingSkuAnimationBatch::Order::Sequential), source.Token());
    // Stars sort before Coins and are halfway through their second here. The cancellation
    // therefore comes before Coins start, yet their amount has to be confirmed as well.
    _game.Step(0.5);
    EXPECT_TRUE(isPending());
    source.Cancel();
    EXPECT_FALSE(isPending());
    EXPECT_THAT(_flights->Started, ElementsAre("Stars@0"));

    _flights->IsBroken = true;
    flight = _command->ExecuteAsync(BatchOf({SkuId::Coins}, FlyingSkuAnimationBatch::Order::Parallel), {});
    // The flight throws after one second, so the failure has arrived by 1.1.
    _game.Step(1.1);
    EXPECT_TRUE(flight.Status() == TaskStatus::Failed);
    EXPECT_FALSE(isPending());
    // An empty batch has nothing to wait for and finishes within the call.
    EXPECT_TRUE(_command->ExecuteAsync({}, {}).IsFinished());
}

}  // namespace Kavo::Features::Lobby
