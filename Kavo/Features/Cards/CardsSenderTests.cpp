/*
 * Sends cards through a CardsSender with a built HTTP service to a test server, and unpacks what
 * arrived there. Send sets the server's answer before it starts the request; Files then takes the
 * recorded call and leaves the contents for the checks. One test follows accepted cards with and
 * without feature data, the other makes sure that a refused or unreadable answer fails and sends
 * no event.
 */
#include "Kavo/Features/Cards/CardsSender.h"

#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Base/Testing/Unzip.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Kavo::Features::Cards {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Quests {
    int Stars = 0;
};
BOOST_DESCRIBE_STRUCT(Quests, (), (Stars))

class QuestConfiguration final : public FeatureConfiguration<Quests> {
    std::string Key() const override { return "daily_quests"; }
};
// The slash in the key covers the renaming in FilesOf.
class QuestState final : public FeatureState<Quests> {
    std::string Key() const override { return "local/daily_quests"; }
};

struct Logs final : ILogsProvider {
    // The entry with two lines must arrive whole, and the empty one must add nothing.
    std::vector<std::string> GetLastLogs(std::int32_t) override { return {"first\nsecond", ""}; }
};

}  // namespace

class CardsSenderTests : public testing::Test {
protected:
    Outcome<std::int32_t> Send(bool includeFeatureData, HttpAnswer answer) {
        _server.Answer(std::move(answer));
        return Settle(_sender->SendCardAsync("support", includeFeatureData, {}));
    }
    // Returns the names of the attached files, and keeps their contents in _contents.
    std::vector<std::string> Files() {
        // Taking the calls also removes them, so the first one is the card sent since the last
        // look.
        const auto body = _server.TakeCalls().at(0)->Body;
        // The zip is cut out of the raw body. It begins at the first zip entry's signature and
        // ends at the last boundary; searching from the back passes over the boundary between the
        // two parts.
        const auto start = body.find("PK\3\4");
        const auto end = body.rfind("\r\n--part-");
        std::vector<std::string> names;
        for (const auto& [name, content] : Unzip(std::string_view(body).substr(start, end - start))) {
            names.push_back(name);
            _contents[name] = content;
        }
        return names;
    }

    TestServer _server;
    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<TestAnalytics> _analytics = Make<TestAnalytics>();
    const Ref<QuestConfiguration> _configuration = Make<QuestConfiguration>();
    const Ref<CardsSender> _sender = Make<CardsSender>(
        Veltrano::Http::HttpServiceBuilder(_server.Clock, _server.Clock).Build(),
        Make<ServerConfig>(_server.Address("/")), _login, std::make_shared<Logs>(), _analytics, _server.Clock,
        std::vector<Ref<IFeatureConfiguration>>{_configuration}, std::vector<Ref<IFeatureState>>{Make<QuestState>()});
    std::map<std::string, std::string> _contents;
};

TEST_F(CardsSenderTests, ACardHoldsTheLogsAndOnRequestTheFeatures) {
    _login->Succeed("anna");
    EXPECT_EQ(Send(false, {.Body = R"({"logId": 123})"}).Value(), 123);
    EXPECT_THAT(_analytics->Take(),
                ElementsAre(R"(LOGS_SENT {"Source":"support","Destination":"cards","LogId":"123"})"));
    EXPECT_THAT(Files(), ElementsAre("System Info.txt", "Game Logs.log"));
    // The branch depends on the build, so the expected text copies it, and all that follows, from
    // the log itself. 8 is the length of "branch: ". The next check covers the ending.
    EXPECT_EQ(_contents["Game Logs.log"],
              "user_id: anna\nsession_id: session of anna\nserver_env: prod\nbuild_configuration: Release\nbranch: " +
                  _contents["Game Logs.log"].substr(_contents["Game Logs.log"].find("branch: ") + 8));
    EXPECT_THAT(_contents["Game Logs.log"], EndsWith("\n\nfirst\nsecond\n"));

    _configuration->ApplyLocal({.Stars = 5});
    // The answer has no logId, so the number keeps its default.
    EXPECT_EQ(Send(true, {.Body = "{}"}).Value(), 0);
    EXPECT_THAT(Files(), ElementsAre("System Info.txt", "Game Logs.log", "Config_daily_quests.txt",
                                     "State_local_daily_quests.txt"));
    EXPECT_THAT(_contents["Config_daily_quests.txt"], HasSubstr("5"));
    // This state was never given a value, so its file holds a JSON null.
    EXPECT_EQ(_contents["State_local_daily_quests.txt"], "null");
}

TEST_F(CardsSenderTests, ACardThatIsNotTakenFails) {
    const auto refused = Send(false, {.Status = 500, .Body = "busy"});
    const auto* error = As<CardsServiceException>(refused.Error());
    ASSERT_TRUE(error);
    EXPECT_EQ(error->ResponseCode, 500);
    EXPECT_EQ(error->ResponseBody, "busy");
    // Here the empty body is what fails, because it can't be read as JSON.
    EXPECT_TRUE(Send(false, {}).IsFailed());
    EXPECT_THAT(_analytics->Take(), IsEmpty());
}

}  // namespace Kavo::Features::Cards
