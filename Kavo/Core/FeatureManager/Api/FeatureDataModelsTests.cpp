#include <gmock/gmock.h>

#include "Kavo/Core/FeatureManager/Api/DailyQuestsDataModels.h"
#include "Kavo/Core/FeatureManager/Api/FriendsDataModels.h"
#include "Kavo/Core/FeatureManager/Api/LeaguesDataModels.h"
#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Core/FeatureManager/Api/UserProfileDataModels.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

template <class T>
bool CanRead(const char* json) {
    try {
        Json::Read<T>(json);
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

class Offers final : public OvraFeatureConfigurationBase {
public:
    std::string Key() const override { return "ovra_offer"; }
    using OvraFeatureConfigurationBase::IsValid;
};

}  // namespace

TEST(FeatureDataModelsTests, QuestTargetsOfKindsToComeAreLeftOut) {
    const auto quest = Json::Read<DailyQuestsQuestDataModel>(R"({"targets":[
        {"targetType":2,"pointPerAction":1,"targetPoints":40,"numbers":[5]},
        {"targetType":"3","pointPerAction":1,"targetPoints":3,"types":["Bomb"]},
        {"targetType":9,"pointPerAction":1,"targetPoints":1}, {}, null]})");
    ASSERT_EQ(quest.Targets.size(), 5u);
    EXPECT_EQ(quest.Targets[0]->TargetType, DailyQuestsTargetType::Daub);
    EXPECT_THAT(quest.Targets[0]->Numbers, ElementsAre(5));
    EXPECT_EQ(quest.Targets[1]->TargetType, DailyQuestsTargetType::PowerUp);
    EXPECT_FALSE(quest.Targets[2] || quest.Targets[3] || quest.Targets[4]);
    EXPECT_FALSE(CanRead<DailyQuestsQuestDataModel>(R"({"targets":[{"targetType":5,"pointPerAction":1}]})"));
    // As the game saves it.
    const auto saved = Json::Write(quest);
    EXPECT_EQ(Json::Write(Json::Read<DailyQuestsQuestDataModel>(saved)), saved);
}

TEST(FeatureDataModelsTests, WhatIsRequiredMustBeThere) {
    EXPECT_TRUE(CanRead<LeaguesStateDataModel>(R"({"leagueLevel":2})"));
    EXPECT_TRUE(CanRead<LeaguesEntryDataModel>(R"({"userId":"u","points":5})"));
    EXPECT_FALSE(CanRead<LeaguesScoringDataModel>(R"({"pointsPerDaub":1,"pointsPerBingo":1})"));
    EXPECT_TRUE(CanRead<UserProfileStateDataModel>(R"({"name":"Anna","roomNumber":3})"));
    EXPECT_FALSE(CanRead<InviteLinkConfigurationDataModel>("{}"));
    EXPECT_TRUE(CanRead<SagaItemDataModel>(R"({"itemId":"i","price":2,"prerequisiteItems":[]})"));
    EXPECT_FALSE(CanRead<SagaItemDataModel>(R"({"itemId":"i","price":2})"));
    EXPECT_TRUE(CanRead<OvraCostOptionDataModel>(R"({"type":"REAL_MONEY","skuCostObject":null})"));
    EXPECT_FALSE(CanRead<OvraCostOptionDataModel>(R"({"type":"GOLD"})"));
    EXPECT_FALSE(CanRead<OvraCostOptionDataModel>(R"({"type":"REAL_MONEY","realMoneyCostObject":{}})"));
}

TEST(FeatureDataModelsTests, OddFriendsCostNoOther) {
    const auto friends = Json::Read<FriendsCenterStateDataModel>(R"({"friends":{"content":[
        {"userId":"ann","profile":{"name":"Ann"}}, {"profile":{"name":"Bo"}}, null, "Cy",
        {"userId":"di","profile":{"name":"Di","roomNumber":"the third"}}, {"userId":"eve"}]}})")
                             .Friends.Content;
    ASSERT_EQ(friends.size(), 2u);
    EXPECT_EQ(friends[0].Profile->Name, "Ann");
    EXPECT_EQ(friends[1].UserId, "eve");
    EXPECT_EQ(Json::Write(friends), R"([{"userId":"ann","profile":{"name":"Ann","avatarId":"","avatarType":"",)"
                                    R"("roomNumber":0,"online":false}},{"userId":"eve"},{"profile":{"name":"Bo"}},)"
                                    R"(null,"Cy",{"userId":"di","profile":{"name":"Di","roomNumber":"the third"}}])")
        << "A later version of the game may read them from the stored list.";
}

// Whoever is missing in a league moves all those below him up, to prizes that aren't theirs.
TEST(FeatureDataModelsTests, AnOddPlayerKeepsHisPlaceInTheLeague) {
    const auto league = [](const std::string& player) {
        return R"({"leagueId":"l","bucketId":"b","leagueLevel":1,"entries":[)" + player +
               R"(,{"userId":"eve","points":4}]})";
    };
    const auto read = Json::Read<LeagueStateDataModel>(
        league(R"({"userId":"ann","points":5,"name":["Ann"],"avatarId":{},"avatarType":"x","isActive":"no"})"));
    EXPECT_EQ(Json::Write(read), league(R"({"userId":"ann","points":5,"avatarType":"x"})"));
    for (const auto* odd : {R"({"userId":"ann","points":"many"})", R"({"userId":["ann"],"points":5})",
                            R"({"userId":"ann","points":5,"lastUpdateTs":"today"})", R"({"points":5})", "null"}) {
        EXPECT_FALSE(CanRead<LeagueStateDataModel>(league(odd).c_str())) << odd;
    }
}

TEST(FeatureDataModelsTests, TiersOfOneRunArriveLittleByLittle) {
    auto offers = Make<Offers>();
    auto apply = [&](const char* json) {
        offers->ApplyConfiguration({.Data = offers->ReadData(Json::Parse(json)), .EventId = "e"});
        std::vector<std::string> tiers;
        for (const auto& tier : offers->GetEntry("e")->Data->Tiers) {
            tiers.push_back(tier.TierId + std::to_string(tier.Milestones.size()));
        }
        return tiers;
    };
    EXPECT_THAT(apply(R"({"manifestId":"m","tiers":[{"tierId":"a","milestones":[{}]},{"tierId":"b"}]})"),
                ElementsAre("a1", "b0"));
    EXPECT_FALSE(offers->IsValid(*offers->GetEntry("e")->Data)) << "A tier has no milestones.";
    EXPECT_THAT(apply(R"({"tiers":[{"tierId":"c"},{"tierId":"b","milestones":[{},{}]}]})"),
                ElementsAre("a1", "b2", "c0"));
    EXPECT_EQ(offers->GetEntry("e")->Data->ManifestId, "m");
    EXPECT_THAT(apply(R"({"tiers":[{"milestones":[{}]}]})"), ElementsAre("1")) << "Without ids nothing is merged.";

    EXPECT_TRUE(OvraRequestParameters::Build("", "").empty());
    EXPECT_EQ(Json::Write(OvraRequestParameters::Build("", "m1")), R"({"completedMilestoneId":"m1"})");
}

}  // namespace Kavo::Core
