/*
 * Checks the router against a fake store with a single launch, and SelectBest on its own. The
 * first test adds a layer that hides and one that supplies an event, changes both and removes them
 * again, and follows what the router answers and how often it reports a change.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/FeatureManager/FeatureAvailabilityRouter.h"

namespace Kavo::Core {

namespace {

class Store final : public Object, public IFeatureAvailabilityStore {
public:
    Ref<const FeatureAvailability> GetAvailability(std::string_view, std::string_view eventId) const override {
        // The feature key is ignored, so the launch listed for offers is found under quests as
        // well, which the check of a feature without layers relies on.
        return eventId == "e" ? Listed : nullptr;
    }
    std::vector<Ref<const FeatureAvailability>> GetAvailabilities(std::string_view) const override { return {Listed}; }
    bool IsReady() const override { return false; }
    Event<>& Ready() override { return _ready; }
    Task<> RefreshAsync(CancellationToken) override { return ReadyTask(); }

    const Ref<const FeatureAvailability> Listed = std::make_shared<FeatureAvailability>("offers", "e", 12);

private:
    Event<> _ready;
};

}  // namespace

TEST(FeatureAvailabilityTests, DevelopersReplaceWhatTheServerSays) {
    auto store = Make<Store>();
    auto router = Make<FeatureAvailabilityRouter>(store);
    int changes = 0;
    auto changed = router->Ready().Subscribe([&] { changes++; });
    store->Ready().Raise();
    EXPECT_EQ(router->GetAvailability("offers", "e"), store->Listed);
    EXPECT_FALSE(router->IsReady());

    auto hide = Make<AvailabilityHideLayer>();
    auto own = Make<AvailabilityOverrideLayer>();
    auto hiding = router->AddLayer("offers", hide);
    auto adding = router->AddLayer("offers", own);
    hide->SetAllHidden(true);
    EXPECT_EQ(router->GetAvailability("offers", "e"), nullptr);
    EXPECT_EQ(router->GetAvailability("quests", "e"), store->Listed) << "Layers are for one feature.";
    const auto test = std::make_shared<const FeatureAvailability>("offers", "test", 1);
    own->Set(test);
    EXPECT_EQ(router->GetAvailability("offers"), test);
    // One from the store's Ready, two from adding the layers, one from hiding and one from setting
    // the own event: 1 + 2 + 1 + 1.
    EXPECT_EQ(changes, 5);
    hiding.Reset();
    adding.Reset();
    // The route outlives its layers, so the router stays ready though the store isn't.
    EXPECT_TRUE(router->IsReady());
    EXPECT_EQ(router->GetAvailability("offers", "e"), store->Listed);
}

TEST(FeatureAvailabilityTests, AnActiveEventIsTheBest) {
    auto make = [](FeatureLaunchStatus status) {
        return std::make_shared<const FeatureAvailability>("offers", "e", 1, status);
    };
    const auto active = make(FeatureLaunchStatus::Active);
    const auto legacy = make(FeatureLaunchStatus::Legacy);
    const auto inactive = make(FeatureLaunchStatus::Inactive);
    // The active launch comes second, so taking the first would fail here.
    EXPECT_EQ(SelectBest({inactive, active}), active);
    EXPECT_EQ(SelectBest({legacy, inactive}), legacy);
    EXPECT_EQ(SelectBest({}), nullptr);
}

}  // namespace Kavo::Core
