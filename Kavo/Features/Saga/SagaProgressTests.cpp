/*
 * Checks the rules of the saga without its popups: what is asked from the server, how a new map is
 * merged with what is known, how purchases are stored, and where the player stands when the map
 * changes. TestSaga plays the server: Say sets the answer, Start begins the game anew with it, and
 * Sync delivers it to the running game. So a test has to call one of these two after Say before it
 * can expect an effect. The last test needs no game and applies the migration directly to a
 * progress and a map.
 */
#include <gmock/gmock.h>

#include "Kavo/Features/Saga/Commands/SagaProgressionMigration.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"
#include "Kavo/Features/Saga/Testing/TestSaga.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Saga {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class SagaProgressTests : public testing::Test {
protected:
    // The services are looked up on each call, so a test can use these helpers before and after a
    // Start without holding on to an old object.
    ISagaProgressionModel& Progression() { return *_saga.Resolve<ISagaProgressionModel>(); }
    SagaSceneDataProvider& Scene() { return *_saga.Resolve<SagaSceneDataProvider>(); }
    SagaSceneCompletionChecker& Completion() { return *_saga.Resolve<SagaSceneCompletionChecker>(); }
    // The parameters of the request are compared as JSON text, which fixes the order of the ids
    // too.
    std::string Asked() {
        return Json::Write(_saga.Resolve<SagaFeatureConfiguration>()->GetEventRequestParameters("default"));
    }

    TestSaga _saga;
};

TEST_F(SagaProgressTests, AsksForThePlayersIslandAndTheNext) {
    // The islands are sent out of order with the indexes 3, 1 and 2, so that going by the order of
    // arrival would give "c" as the first.
    _saga.Say({.Map = {{"c", 3}, {"a", 1}, {"b", 2}}, .Scenes = {TestScene("a: palm 1")}});
    _saga.Start();
    EXPECT_EQ(Progression().CurrentSceneId(), "a") << "The first by its index.";
    // No saved island counts as the first one, and the last has no next. An id that isn't on the
    // map is asked for alone, and an old name is turned into its new id first.
    const struct {
        const char* Saved;
        const char* Asked;
    } cases[] = {
        {"", R"({"sceneIds":["a","b"]})"},
        {"b", R"({"sceneIds":["b","c"]})"},
        {"c", R"({"sceneIds":["c"]})"},
        {"gone", R"({"sceneIds":["gone"]})"},
        {"Community Resort", R"({"sceneIds":["SagaScene_002_CommunityResort"]})"},
    };
    for (const auto& [saved, asked] : cases) {
        _saga.Resolve<SagaFeatureState>()->Data()->CurrentSceneId = saved;
        EXPECT_EQ(Asked(), asked);
    }
    // The ids belong to the request for "default". Another event gets no parameters from the saga.
    EXPECT_TRUE(_saga.Resolve<SagaFeatureConfiguration>()->GetEventRequestParameters("e1").empty());
}

TEST_F(SagaProgressTests, IslandsThatAreNoLongerAskedForStayKnown) {
    _saga.Say(TestSaga::Map({"a", "b", "c"}, {"a: palm 1", "b: hut 2"}));
    _saga.Start();
    // The second answer leaves out the items of "a" and brings a new list for "b". The first must
    // be kept and the second replaced, so "b" has 2 items and not 1.
    _saga.Say(TestSaga::Map({"a", "b", "c"}, {"b: hut 2, boat 1", "c: pool 3"}));
    _saga.Start();
    const auto saga = _saga.Resolve<ISagaModel>();
    EXPECT_THAT(saga->GetSagaSceneData("a")->Items, ElementsAre(SagaItemData{"palm", 1}));
    EXPECT_EQ(saga->GetSagaSceneData("b")->ItemsCount(), 2);
    // The reward of an island that was left out must be known as well, since it may still have to
    // be paid.
    EXPECT_EQ(_saga.Resolve<SkuSystem::IRewardsRegistry>()->GetRewardContent("a_rewards").Skus.size(), 1u);
    // While the game runs, too, the items of an island stay known if the server no longer sends them.
    _saga.Say(TestSaga::Map({"a", "b", "c", "d"}, {"c: pool 3"}));
    _saga.Sync();
    EXPECT_EQ(saga->GetSagaSceneData("b")->ItemsCount(), 2);
    EXPECT_EQ(saga->ScenesCount(), 4);
}

TEST_F(SagaProgressTests, AMapThatNamesSomethingTwiceIsRefused) {
    _saga.Say(TestSaga::Map({"a", "b"}, {"a: palm 1"}));
    _saga.Start();
    const Annalo::CapturedLog log;
    // An island twice on the map, an island with two lists of items, and an item twice in a list.
    // Each is refused as a whole: the map keeps its 2 islands, where taking it over would give 3
    // or 1.
    for (const auto& odd :
         {TestSaga::Map({"a", "b", "b"}, {"a: palm 1"}), TestSaga::Map({"a"}, {"a: palm 1", "a: hut 1"}),
          TestSaga::Map({"a"}, {"a: palm 1, palm 2"})}) {
        _saga.Say(odd);
        _saga.Sync();
        EXPECT_EQ(_saga.Resolve<ISagaModel>()->ScenesCount(), 2);
    }
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("failed validation")));
}

TEST_F(SagaProgressTests, WhatIsPaidForAndItsPriceAreStoredTogether) {
    _saga.Say(TestSaga::Map({"a"}, {"a: palm 3, shell 0"}));
    _saga.Start();
    _saga.SetStars(3);
    const auto save = _saga.Resolve<SagaSaveCommand>();
    const auto buy = [&] { EXPECT_TRUE(Progression().BuyItem("palm", 3)); };
    {
        // The store can't write.
        const Annalo::CapturedLog log;
        // While this transaction is open the save can't get its own, so ExecuteWith throws.
        // Afterwards the stars and the items must be as they were, however far the purchase had
        // come.
        const auto blocking = _saga.Resolve<IDatabase>()->BeginTransaction();
        EXPECT_THROW(save->ExecuteWith(buy), InvalidOperationError);
    }
    EXPECT_EQ(_saga.Stars(), 3);
    EXPECT_THAT(Scene().PurchasedItemsIds(), IsEmpty());
    save->Execute();
    save->ExecuteWith(buy);
    // Starting anew reads everything from the store, so the checks below see what was written and
    // not what is in memory.
    _saga.Start();
    EXPECT_EQ(_saga.Stars(), 0);
    EXPECT_THAT(Scene().PurchasedItemsIds(), ElementsAre("palm"));

    const Annalo::CapturedLog log;
    EXPECT_FALSE(Progression().BuyItem("palm", 1));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Not enough stars to buy item 'palm' for 1 stars.")));
    // The balance is 0 by now, and a price of 0 is still covered by it.
    EXPECT_TRUE(Progression().BuyItem("shell", 0)) << "It is free.";
    EXPECT_TRUE(Completion().IsAllContentCompleted());
}

TEST_F(SagaProgressTests, KnowsHowFarThePlayerIs) {
    _saga.Say(TestSaga::Map({"a", "b", "c"}, {"a: palm 1", "b: hut 1, boat 2 hut"}));
    _saga.Start();
    EXPECT_FALSE(Completion().HasCompletedFirstScene());
    EXPECT_EQ(Scene().UnpurchasedItemsPriceInStars(), 1);
    // The purchase is entered directly into the progress, without paying, because only the
    // conclusions drawn from it matter here.
    Progression().GetOrAddSceneProgression("a").PurchasedItems = {"palm"};
    EXPECT_TRUE(Completion().HasCompletedFirstScene() && Completion().HasNewAreaAvailable());
    EXPECT_EQ(Completion().GetNextUncompletedSceneId(), "b");
    EXPECT_FALSE(Scene().HasUnpurchasedItems());
    Progression().SetCurrentScene("b");
    EXPECT_TRUE(Completion().HasCompletedFirstScene());
    EXPECT_FALSE(Completion().IsCurrentSceneCompleted());
    // An island without items has nothing unbought, but that must not make it completed, or the
    // player would be paid for an island he hasn't seen.
    Progression().SetCurrentScene("c");
    EXPECT_FALSE(Scene().HasScene()) << "Its items are unknown.";
    EXPECT_FALSE(Completion().IsCurrentSceneCompleted() || Scene().HasUnpurchasedItems());
    Progression().SetCurrentScene("gone");
    EXPECT_FALSE(Completion().GetNextUncompletedSceneId() || Completion().IsAllContentCompleted());
    // Without a known island this throws instead of giving an empty list, which could be taken for
    // an island where all is bought.
    EXPECT_THROW(Scene().AllItems(), InvalidOperationError);
}

TEST_F(SagaProgressTests, AnIslandThatLosesWhatWasBoughtIsNotFinishedByIt) {
    _saga.Say(TestSaga::Map({"a"}, {"a: palm 1, hut 1"}));
    _saga.Start();
    Progression().GetOrAddSceneProgression("a").PurchasedItems = {"palm"};
    _saga.Resolve<SagaSaveCommand>()->Execute();
    for (const bool isRestarted : {false, true}) {
        // The palm was bought and then vanishes from the island. One purchase stands against one
        // item, so comparing the numbers would call the island finished. The ids have to be
        // compared, first in the running game and then after a restart.
        _saga.Say(TestSaga::Map({"a"}, {isRestarted ? "a: boat 1" : "a: hut 1"}));
        isRestarted ? _saga.Start() : _saga.Sync();
        EXPECT_FALSE(Completion().IsCurrentSceneCompleted());
        EXPECT_EQ(Scene().UnpurchasedItemsCount(), 1);
    }
}

TEST_F(SagaProgressTests, WhoIsOnAnIslandThatIsGoneWaitsOnTheLastOne) {
    _saga.Say(TestSaga::Map({"a", "b", "c"}, {"b: hut 1"}));
    _saga.Start();
    Progression().SetCurrentScene("b");
    _saga.Resolve<SagaSaveCommand>()->Execute();
    // The saved island "b" is missing from this map, so the player is placed on "c", the last one.
    _saga.Say(TestSaga::Map({"a", "c"}, {}));
    _saga.Start();
    EXPECT_EQ(Progression().CurrentSceneId(), "c");
    std::string shown;
    const auto navigation = _saga.Resolve<IEventBus>()->Subscribe<SagaNavigationEvent>(
        [&](const SagaNavigationEvent& event) { shown = event.Id; });
    _saga.Say(TestSaga::Map({"a", "b", "c"}, {"b: hut 1"}));
    _saga.Sync();
    // He returns to "b" as soon as it is back, so the stay on "c" must not have overwritten where
    // he belongs. The event makes the lobby's view follow.
    EXPECT_EQ(Progression().CurrentSceneId(), "b");
    EXPECT_EQ(shown, "b");
}

TEST_F(SagaProgressTests, AMapThatComesLateHasAPlaceForThePlayer) {
    for (const auto* saved : {"", "b", "gone"}) {
        SCOPED_TRACE(saved);
        // The game starts without any island, so there is no place for the player until the next
        // answer brings the map.
        _saga.Say(TestSaga::Map({}, {}));
        _saga.Start();
        _saga.Resolve<SagaFeatureState>()->Data()->CurrentSceneId = saved;
        Progression().SetCurrentScene(saved);
        _saga.Say(TestSaga::Map({"a", "b", "c"}, {"a: palm 1"}));
        _saga.Sync();
        // A new player gets the first island, a known id is kept, and an unknown one leads to the
        // last.
        EXPECT_EQ(Progression().CurrentSceneId(), std::string(saved) == ""    ? "a"
                                                  : std::string(saved) == "b" ? "b"
                                                                              : "c");
    }
}

TEST(SagaProgressionMigrationTests, OldIdsBecomeNewOnesAndWhatLiesBehindIsFinished) {
    const auto scene = [](const char* id, std::vector<SagaItemData> items) {
        return std::make_shared<const SagaSceneData>(SagaSceneData{.Id = id, .AssetId = id, .Items = std::move(items)});
    };
    const SagaScenes map{scene("SagaScene_001_IntroScene", {{"palm"}, {"hut"}}),
                         scene("SagaScene_002_CommunityResort", {{"pool"}}), scene("SagaScene_100_A_TamboBeach", {}),
                         scene("SagaScene_100_B_AmusementPark", {{"Step_4_RollerCoaster_Base1"}, {"gate"}})};
    // The current island isn't on the map under its old name. "lost" is an item that no longer
    // exists, and the roller coaster's old id is spelled differently from the new one.
    SagaProgressionDto progression{.CurrentSceneId = "Surfing Bay 4",
                                   .SceneProgressions = {{.Id = "Tambo Island 1", .PurchasedItems = {"palm"}},
                                                         {.Id = "Amusement Park",
                                                          .PurchasedItems = {"lost", "Step_4_RollerCoster_Base1"},
                                                          .RevealedItemIds = {"Step_4_RollerCoster_Base1", "gate"}}}};
    EXPECT_TRUE(SagaProgressionMigration::TryApply(progression, map));
    // The player lands on the last island. Those before it are completed and marked as paid: the
    // intro gets its missing hut, and the resort gets an entry it never had. The island without
    // items gets none. On the last one "lost" is dropped and the old id is replaced in both lists.
    const SagaProgressionDto expected{
        .CurrentSceneId = "SagaScene_100_B_AmusementPark",
        .SceneProgressions = {{"SagaScene_001_IntroScene", {"palm", "hut"}, {"palm", "hut"}, true},
                              {"SagaScene_100_B_AmusementPark",
                               {"Step_4_RollerCoaster_Base1"},
                               {"Step_4_RollerCoaster_Base1", "gate"},
                               false},
                              {"SagaScene_002_CommunityResort", {"pool"}, {"pool"}, true}}};
    EXPECT_EQ(progression, expected);
    // A second run finds nothing to change and says so, so the migration can be applied again to a
    // progress that has already been converted.
    EXPECT_FALSE(SagaProgressionMigration::TryApply(progression, map));
    EXPECT_EQ(progression, expected);
}

}  // namespace Kavo::Features::Saga
