/*
 * Runs the real controller and view in a test scene, with fakes for rooms and points, and reads
 * the labels as the player would see them. The test goes from the first display through arriving
 * points to a change of room, and each step builds on the numbers of the one before.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Kavo/Features/Room/RoomTargetViewController.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"

namespace Kavo::Features::Room {

namespace {

// Plays both the balance and the pending service, so the test can set the two amounts apart from
// each other. It holds one number for each, whatever SKU is asked for.
class Points final : public Object, public SkuSystem::IBalanceService, public SkuSystem::IPendingBalanceService {
public:
    Event<SkuId, int, int>& BalanceChanged() override { return _changed; }
    Event<SkuId>& NotEnoughBalance() override { return _notEnough; }
    int GetBalance(SkuId) override { return Balance; }
    bool EnsureEnoughBalance(SkuId, int) override { return true; }
    // The new amount is stored before the event is raised, so listeners that call GetBalance
    // already read it. The exchange passes on the old one.
    void Set(SkuId skuId, int amount) override { _changed.Raise(skuId, std::exchange(Balance, amount), amount); }
    void Increase(SkuId, int) override {}
    bool TrySpend(SkuId, int) override { return true; }

    Event<SkuId>& PendingChanged() override { return _pendingChanged; }
    void Add(const std::string&, const SkuCollectionDto&) override {}
    void Confirm(const std::string&, SkuId, int) override {}
    void ConfirmAll(const std::string&) override {
        // Cleared first, because the controller reads the pending amount again during the event.
        Pending = 0;
        _pendingChanged.Raise(SkuId::RoomTarget);
    }
    void ConfirmAll(const std::vector<std::string>&) override {}
    int GetPendingAmount(SkuId) const override { return Pending; }
    int GetPendingAmount(const std::string&, SkuId) const override { return Pending; }
    std::optional<SkuCollectionDto> GetPendingReward(const std::string&) const override { return std::nullopt; }

    int Balance = 0;
    int Pending = 0;

private:
    Event<SkuId, int, int> _changed;
    Event<SkuId> _notEnough;
    Event<SkuId> _pendingChanged;
};

// Loads the view in which the test then finds the room's labels.
class Screen final : public ViewControllerWithResultBase<> {
    Task<> FlowAsync(CancellationToken token) override {
        co_await LoadViewAsync<PlayButtonView>("Defaults/PlayButtonView", nullptr, token);
    }
};

}  // namespace

TEST(RoomTargetViewTests, PointsCountOnceTheyHaveArrived) {
    TestScene scene([](ContainerBuilder& builder) {
        builder.Register<TestRoomProgress>(Lifetime::Singleton).As<IRoomProgressService>();
        builder.Register<TestRoomConfigs>(Lifetime::Singleton).As<IRoomConfigsService>();
        builder.Register<RoomTargetCarryOverFeatureState>(Lifetime::Singleton);
        // One instance serves both interfaces, so the controller sees the numbers that the test
        // sets on it.
        builder.Register<Points>(Lifetime::Singleton)
            .As<SkuSystem::IBalanceService, SkuSystem::IPendingBalanceService>();
        RegisterViewController<RoomTargetViewController, RoomTargetView>(builder);
    });
    const auto rooms = scene.Resolve<TestRoomConfigs>();
    const auto points = scene.Resolve<Points>();
    rooms->Config->Name = "Palm Beach";
    // Set without an event, before the screen exists: the first refresh has to pick it up.
    points->Balance = 7;
    points->Pending = 2;
    scene.Root->Execute<Screen>();
    // Gives the asynchronous loading time to finish.
    scene.Game.Step(0.5);
    auto text = [&](const char* name) { return scene.Game.World->Find(name)->Get<Label>()->Text; };
    EXPECT_EQ(text("_roomNameText"), "Palm Beach");
    // 7 points less the 2 pending ones.
    EXPECT_EQ(text("_roomTarget/_progressView/_text"), "5/20");
    points->ConfirmAll("round");
    // No step in between: the event alone redraws the progress.
    EXPECT_EQ(text("_roomTarget/_progressView/_text"), "7/20");
    points->Set(SkuId::RoomTarget, 9);
    EXPECT_EQ(text("_roomTarget/_progressView/_text"), "9/20");

    // The new name and target have to be in place before ChangeRoom, whose event makes the
    // controller read them.
    rooms->Config->Name = "Lagoon";
    rooms->Target.TargetValue = 30;
    scene.Resolve<TestRoomProgress>()->ChangeRoom(2);
    scene.Game.Step(0.5);
    EXPECT_EQ(text("_roomNameText"), "Lagoon");
    // The balance stays at 9; only the target is new.
    EXPECT_EQ(text("_roomTarget/_progressView/_text"), "9/30");
}

}  // namespace Kavo::Features::Room
