/*
 * Runs two kinds of flight on simulated game time: rewards that fly to a chest and out again,
 * counted through their callbacks, and power-ups that fly to a cell of a card and set off an
 * effect. FakeCharger takes the place of both the effect player and its provider, so a power-up
 * hits as soon as it is handed over. The fixture builds a container for each test, and time moves
 * on only when a test steps _game.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RewardFlightAnimator.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/UI/SceneInstaller.h"

namespace Kavo::Bingo {

using Round::PowerUpType;
using testing::ElementsAre;

namespace {

// Lets every object hit its target at once, and remembers the effects.
class FakeCharger final : public Object, public PowerUps::IPowerUpA2bFxPlayer, public PowerUps::IPowerUpA2BFxProvider {
public:
    void Initialize(Ref<ICameraProvider>) override {}
    // Does the whole hit in one call. The item has to come in inactive, its effect is noted, and
    // the completion callback runs before the flying object is destroyed.
    Task<> PlayA2bItemSequence(PowerUps::FlyingItemData item, CancellationToken) override {
        EXPECT_FALSE(item.FlyingItem->Owner().IsActiveSelf());
        Effects.push_back(item.ItemFx.Object);
        item.OnItemComplete();
        Destroy(&item.FlyingItem->Owner());
        return ReadyTask();
    }
    Handle<PowerUps::IPowerUpA2bFxPlayer> PowerUpA2bFxView() const override {
        // The getter is const, but the handle has to point to a mutable player, hence the cast.
        return {const_cast<FakeCharger*>(this), _life};
    }
    void SetPowerUpView(Handle<PowerUps::IPowerUpA2bFxPlayer>) override {}
    void SetFlyingObjectSettings(Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings>) override {}
    Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> PowerUpFlyingObjectsByTypeSettings() const override {
        // Stars has a weight of 0 and Coins a weight of 1, so a weighted choice can only fall on
        // Coins, the item with an effect. That keeps chance out of the test.
        return std::make_shared<const PowerUps::PowerUpFlyingObjectsByTypeSettings>(
            Json::Read<PowerUps::PowerUpFlyingObjectsByTypeSettings>(R"({ "Settings": [{ "PowerUpType": "Bomb",
                "WeightedItems": [
                    { "FlyingItemData": { "FlyingObject": "Flying/3D/Stars" }, "Weight": 0 },
                    { "FlyingItemData": { "FlyingObject": "Flying/3D/Coins", "Fx": "TestFx" }, "Weight": 1 }] }] })"));
    }
    std::vector<Handle<SceneObject>> Effects;

private:
    Ref<LifeMark> _life = std::make_shared<LifeMark>();
};

class FlightsTests : public testing::Test {
protected:
    FlightsTests() {
        // The settings in FakeCharger name this effect, so it has to exist as an asset before a
        // power-up flies.
        Assets::Add("TestFx", R"({ "PoolableImpactFx": {} })");
        ContainerBuilder builder;
        builder.Install(SceneInstaller{*_scene});
        builder.Install<A2BAnimationInstaller>();
        // As a singleton, the charger that a test resolves is the one the animator works with, so
        // its Effects list shows what the animator sent.
        builder.Register<FakeCharger>(Lifetime::Singleton).As<PowerUps::IPowerUpA2BFxProvider>();
        builder.Register<BingoFlyingObjectsAnimator>(Lifetime::Scoped).As<IBingoFlyingObjectsAnimator>();
        _scope = builder.Build();
    }
    // A test may have disposed of the scope already, so this can be the second call.
    ~FlightsTests() override { _scope->Dispose(); }

    Handle<RectTransform> Put(Vector3 place) {
        auto object = SceneObject::Create("Place", nullptr);
        object->OwnTransform().SetPosition(place);
        return &object->OwnTransform();
    }

    TestGame _game;
    Handle<SceneObject> _scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    Ref<Resolver> _scope;
};

}  // namespace

TEST_F(FlightsTests, RewardsFlyToTheChestAndOutAgain) {
    auto cameras = _scope->Resolve<ICameraProvider>();
    auto presets = _scope->Resolve<IA2BPresetProvider>();
    auto prefabs = _scope->Resolve<IA2BFlyingPrefabProvider>();
    Room::RewardFlightAnimator::Means means{*presets, *prefabs, *cameras};
    auto from = Put({-3, -5, 0});
    auto to = Put({3, 6, 0});
    // The number of flying objects is not the amount: 1 coin sends 3 objects, 40 coins send 15,
    // and 12 stars send 10.
    const struct {
        SkuId Item;
        int Amount;
        int Flying;
    } cases[] = {{SkuId::Coins, 1, 3}, {SkuId::Coins, 40, 15}, {SkuId::Stars, 12, 10}};
    for (const auto& [item, amount, flying] : cases) {
        int arrived = 0;
        int approached = 0;
        auto flight = Room::RewardFlightAnimator::PlayAsync({.Amount = amount, .Origin = from, .SkuId = item}, to,
                                                            {[&] { arrived++; }, [&] { approached++; }}, means, {});
        _game.Step(0.3);
        // The target moves in mid-flight, and still every object has to arrive. The shift adds up
        // over the cases, as they share the target.
        to->SetPosition(to->Position() + Vector3(1, 0, 0));
        _game.Step(7);
        EXPECT_TRUE(flight.IsFinished());
        EXPECT_EQ(arrived, flying) << amount;
        EXPECT_EQ(approached, flying) << amount;
    }
    int released = 0;
    auto release =
        Room::RewardFlightAnimator::PlayChestReleaseAsync(SkuId::Stars, 12, to, from, [&] { released++; }, means, {});
    _game.Step(0.3);
    Destroy(&from->Owner());  // the target is destroyed during the flight
    _game.Step(7);
    // Losing the target must neither stall the flight nor swallow callbacks: 12 stars still report
    // 10 objects.
    EXPECT_TRUE(release.IsFinished());
    EXPECT_EQ(released, 10);
}

TEST_F(FlightsTests, PowerUpsHitTheirCellAndShareTheirEffects) {
    auto card = BingoCards::MakeTestCard(1, 3);
    auto animator = _scope->Resolve<IBingoFlyingObjectsAnimator>();
    auto charger = _scope->Resolve<PowerUps::IPowerUpA2BFxProvider>();
    // The cast holds because the fixture registers FakeCharger as the provider.
    auto& effects = static_cast<FakeCharger&>(*charger).Effects;
    auto play = [&](PowerUpType type, CancellationToken token = {}) {
        return animator->PlayFlyingObjectAnimationAsync(type, card->Cells()[3]->View(), card->View(), std::move(token));
    };
    EXPECT_TRUE(play(PowerUpType::Cluster).IsFinished()) << "Nothing flies for it.";
    CancellationSource leaving;
    auto cancelled = play(PowerUpType::Bomb, leaving.Token());
    leaving.Cancel();
    // A cancelled flight has to end as Completed, without waiting for a step of the game. It must
    // not reach the charger either, as only the two later flights may count below.
    EXPECT_EQ(cancelled.Status(), TaskStatus::Completed);
    auto first = play(PowerUpType::Bomb);
    _game.Step(0.2);
    auto second = play(PowerUpType::Bomb);
    _game.Step(0.2);
    EXPECT_TRUE(first.IsFinished() && second.IsFinished());
    ASSERT_EQ(effects.size(), 2u);
    // The second flight has to reuse the effect object of the first instead of making another.
    EXPECT_EQ(effects[0], effects[1]);
    auto effect = effects[0];
    _scope->Dispose();
    _game.StepFrame();
    EXPECT_FALSE(effect) << "The container outlives the round, its effects don't.";
    card->Dispose();
}

}  // namespace Kavo::Bingo
