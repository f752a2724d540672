/*
 * Runs the friends service in a test game with two scripted servers: `_features.Server` answers
 * the syncs that bring the lists, and `_api.Server` takes the searches and actions. The tests line
 * up answers, act, step the game's clock, and compare the lists and the calls that were made. Both
 * servers' work moves on with that clock, so what is checked before a step is what the player sees
 * before any answer.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Core/Testing/TestApi.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/Friends/Cheats/FriendsMocks.h"
#include "Kavo/Features/Friends/FriendsInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Friends {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class FriendsServiceTests : public testing::Test {
protected:
    // With one player in each list, Shown() begins as "Ann |Bo |Cy |Di |".
    FriendsServiceTests() { Say("h1", "Ann", "Bo", "Cy", "Di"); }

    // Has the server send one player for each list, whose id is also his name.
    void Say(const std::string& hash, const char* friends, const char* invites, const char* requests,
             const char* suggestions) {
        const auto page = [](const char* name, const char* player) {
            // Only {0} and {1} are filled in; unlike with std::format, the JSON's own braces
            // aren't doubled.
            return Text::Format(R"("{0}":{"content":[{"userId":"{1}","profile":{"name":"{1}","roomNumber":3}}]})", name,
                                player);
        };
        _features.Server->Say("friends_center", R"({"eventId":"default","stateHash":")" + hash + R"(","state":{)" +
                                                    page("friends", friends) + "," + page("invites", invites) + "," +
                                                    page("requests", requests) + "," +
                                                    page("suggestedUsers", suggestions) + "}}");
    }
    // The players in each list: friends, invites, pending, suggestions.
    std::string Shown() {
        const auto sections = Service()->GetSections();
        std::string shown;
        for (const auto* list : {&sections.Friends, &sections.Invites, &sections.Pending, &sections.Suggestions}) {
            for (const auto& player : *list) {
                shown += player.Name + " ";
            }
            // The bar closes a list even if it is empty: "Ann ||Cy |Di |" has no invites.
            shown += "|";
        }
        return shown;
    }
    // Asks the server for news, and returns the game's request.
    std::string Sync() {
        // Drops earlier requests, so that the first one left after the step belongs to this sync.
        _features.Server->TakeAsked();
        _features.Resolve<IFeatureRefreshRequester>()->RequestRefresh(FriendsCenterState::Id, RefreshMode::Enforce);
        _features.Game.Step(2);
        return _features.Server->TakeAsked().at(0);
    }
    Ref<FriendsService> Service() { return _features.Resolve<FriendsService>(); }

    // The function uses _api, which is declared later because it needs this member's clock. It may
    // therefore run only once both have been built.
    TestFeatures _features{[this](ContainerBuilder& builder) {
        _api.Install(builder);
        builder.Install<FriendsInstaller>();
        builder.Register<FriendsOverlayCheat>(Lifetime::Singleton);
    }};
    TestApi _api{_features.Game.Clock};
};

// Checks each action twice: the lists right after the call, before the clock moves, and then what
// the server was told.
TEST_F(FriendsServiceTests, ActionsShowAtOnceAndAreTold) {
    const struct {
        Task<> (IFriendsService::*Act)(std::string playerId, CancellationToken token);
        const char* Player;
        const char* Shown;
        const char* Call;
    } cases[] = {
        {&IFriendsService::AcceptInviteAsync, "Bo", "Bo Ann ||Cy |Di |",
         R"(POST /friends-center-service/public/v1/friends/requests/accept {"userId":"Bo"})"},
        {&IFriendsService::RejectInviteAsync, "Bo", "Ann ||Cy |Di |",
         R"(POST /friends-center-service/public/v1/friends/requests/decline {"userId":"Bo"})"},
        {&IFriendsService::CancelRequestAsync, "Cy", "Ann |Bo ||Di |",
         R"(POST /friends-center-service/public/v1/friends/requests/cancel {"userId":"Cy"})"},
        {&IFriendsService::RemoveFriendAsync, "Ann", "|Bo |Cy |Di |",
         "DELETE /friends-center-service/public/v1/friends/Ann"},
        {&IFriendsService::SendFriendRequestAsync, "Di", "Ann |Bo |Di Cy ||",
         R"(POST /friends-center-service/public/v1/friends/suggestions/accept {"userId":"Di"})"},
    };
    std::set<std::string> keys;
    for (int i = 0; const auto& [act, player, shown, call] : cases) {
        // The hashes run from h0 to h4, and the game starts again each time, so every case begins
        // with the same four players.
        Say("h" + std::to_string(i++), "Ann", "Bo", "Cy", "Di");
        _features.Start();
        int changes = 0;
        const auto changed = Service()->Changed().Subscribe([&] { changes++; });
        // The answer names an odd player. The action holds all the same.
        _api.Server.Answer({.Body = R"({"friends":{"content":["Eve"]},"suggestedUsers":[{"userId":"Eve"}]})"});
        const auto acting = (Service().get()->*act)(player, {});
        EXPECT_EQ(Shown(), shown);
        EXPECT_EQ(changes, 1);
        _features.Game.Step(0.1);
        EXPECT_TRUE(Outcome(acting.State()).IsCompleted());
        const auto calls = _api.Server.TakeCalls();
        ASSERT_EQ(calls.size(), 1u);
        // A missing header counts as an empty key, so two calls without one would leave the set
        // too small.
        keys.insert(calls[0]->Headers.Get("Idempotency-Key").value_or(""));
        EXPECT_EQ(TestApi::Describe(*calls[0]), call);
    }
    EXPECT_EQ(keys.size(), std::size(cases)) << "Each action has a key of its own.";
}

// Follows edits through failure, retry and restart. An edit lies over whatever the server sends
// until its call has ended; if the call fails or is cut off, the game asks for the whole state
// again.
TEST_F(FriendsServiceTests, TheNextSyncBringsWhatTheServerHas) {
    _features.Start();
    // While the call is under way, the game still sends the old state's hash. Otherwise the server would send the old
    // state again.
    const auto answer = _api.Server.AnswerLater();
    const auto accepting = Service()->AcceptInviteAsync("Bo", {});
    EXPECT_THAT(Sync(), HasSubstr(R"("stateHash":"h1")"));
    // News of other players don't undo the action either.
    Say("h2", "Eve", "Bo", "Cy", "Di");
    Sync();
    // The server now has Eve as the friend and still lists Bo as an invite. Eve comes through, but
    // the edit keeps Bo on top of the friends and out of the invites.
    EXPECT_EQ(Shown(), "Bo Eve ||Cy |Di |");
    // Said before the call fails, but fetched only by the Sync() further down.
    Say("h3", "Ann", "Bo", "Cy", "Di");
    answer->TryComplete({.Status = 400});
    _features.Game.Step(0.1);
    EXPECT_TRUE(As<ApiException>(Outcome(accepting.State()).Error()));
    // The failure alone doesn't move Bo back, as the server may have taken the call.
    EXPECT_EQ(Service()->GetState("Bo"), FriendState::Friend);
    // Without a hash the server can't take the game's state for current, and so sends its own,
    // which puts Bo back among the invites.
    EXPECT_THAT(Sync(), Not(HasSubstr("stateHash")));
    EXPECT_EQ(Service()->GetState("Bo"), FriendState::Invited);

    // The player leaves the page before the server has taken the call.
    _api.Server.TakeCalls();
    // The first attempt fails with 503, and the empty answer is for the one that follows.
    _api.Server.Answer({.Status = 503});
    _api.Server.Answer({});
    CancellationSource left;
    const auto asking = Service()->CancelRequestAsync("Cy", left.Token());
    _features.Game.Step(0.1);
    left.Cancel();
    // Cancelling ends the wait at once, although the call hasn't succeeded yet.
    EXPECT_TRUE(asking.IsFinished());
    _features.Game.Step(3);
    // The failed attempt and the repeated one, which went out after the page had been left.
    EXPECT_EQ(_api.TakeCalls().size(), 2u);

    // The app ends before the server has answered.
    (void)_api.Server.AnswerLater();
    CancellationSource page;
    const auto removing = Service()->RemoveFriendAsync("Ann", page.Token());
    page.Cancel();
    _features.Server->TakeAsked();
    // Starting again stands for the next launch. The removal was never confirmed, so the game asks
    // without a hash and Ann is a friend again.
    _features.Start();
    EXPECT_THAT(_features.Server->TakeAsked().at(0), Not(HasSubstr("stateHash")));
    EXPECT_EQ(Service()->GetState("Ann"), FriendState::Friend);
}

TEST_F(FriendsServiceTests, PlayersAreFoundByTheirIds) {
    _features.Start();
    const auto search = [&](const char* id) {
        const auto found = Service()->SearchAsync(id, {});
        // Longer than the second that searches keep apart, so the next search isn't held back.
        _features.Game.Step(1.2);
        const auto players = Outcome(found.State()).Value();
        return players.empty() ? "nobody" : players[0].Name + " " + std::to_string(players[0].Level);
    };
    // Too short, with a letter, empty, and with a path in it. The seven digits used below do reach
    // the server.
    for (const auto* id : {"123456", "12345678a", "", "../../1234567"}) {
        EXPECT_EQ(search(id), "nobody") << id;
    }
    EXPECT_THAT(_api.TakeCalls(), IsEmpty()) << "Nobody can have such an id.";

    _api.Server.Answer({.Body = R"({"userId":"1234567","newUser":true,"profile":{"name":"Eve Lee","roomNumber":7}})"});
    EXPECT_EQ(search("1234567"), "Eve Lee 7");
    EXPECT_THAT(_api.TakeCalls(), ElementsAre("GET /friends-center-service/public/v1/friends/search"));
    // That the server doesn't know the player is an ordinary result, not an error for the caller.
    _api.Server.Answer({.Status = 404});
    EXPECT_EQ(search("7654321"), "nobody");
    _api.TakeCalls();
    const Annalo::CapturedLog log;
    // A room number of null can't be read, so the search finds nobody and leaves one line in the
    // log.
    _api.Server.Answer({.Body = R"({"userId":"1234567","profile":{"name":"Eve","roomNumber":null}})"});
    EXPECT_EQ(search("1234567"), "nobody");
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_THAT(log.Lines()[0], HasSubstr("Search for player '1234567' failed"));
    _api.TakeCalls();

    // Players who were found can be asked; others can't.
    _api.Server.Answer({});
    Forget(Service()->SendFriendRequestAsync("1234567", {}));
    // The name is still "Eve Lee" from the first answer, as the unreadable one wasn't remembered.
    EXPECT_EQ(Shown(), "Ann |Bo |Eve Lee Cy |Di |");
    const auto stranger = Service()->SendFriendRequestAsync("5555555", {});
    // The error is found in the task, and the list of calls below shows that nothing was sent for
    // this player.
    EXPECT_EQ(Describe(Outcome(stranger.State()).Error()),
              "InvalidOperationException : Player 5555555 was not found by a search or suggested");
    _features.Game.Step(0.1);
    EXPECT_THAT(_api.TakeCalls(),
                ElementsAre(R"(POST /friends-center-service/public/v1/friends/requests {"userId":"1234567"})"));
}

// The second search is asked for after 0.3 seconds, but has to wait until a full second has passed
// since the first.
TEST_F(FriendsServiceTests, SearchesKeepASecondApart) {
    _features.Start();
    const std::string eve = R"({"userId":"1234567","profile":{"name":"Eve"}})";
    for (int i = 0; i < 2; i++) {
        _api.Server.Answer({.Body = eve});
    }
    Forget(Service()->SearchAsync("1234567", {}));
    _features.Game.Step(0.3);
    Forget(Service()->SearchAsync("1234567", {}));
    _features.Game.Step(0.6);
    // At 0.9 seconds only the first search has gone out. TakeCalls() also empties the list, so the
    // one call counted at 1.1 seconds is the second search.
    EXPECT_EQ(_api.TakeCalls().size(), 1u);
    _features.Game.Step(0.2);
    EXPECT_EQ(_api.TakeCalls().size(), 1u);
}

// Goes through the cheat's scenarios, which replace the backend, and checks that the real server
// hears nothing of them.
TEST_F(FriendsServiceTests, DevelopersMakeFriendsUp) {
    _features.Start();
    const auto cheat = _features.Resolve<FriendsOverlayCheat>();
    const auto apply = [&](std::size_t scenario) {
        // Finished without a step of the clock, so the lists can be read right away.
        EXPECT_TRUE(cheat->ApplyAsync(cheat->Scenarios().at(scenario)).IsFinished());
        return Shown();
    };
    const auto find = [&](const char* id) {
        const auto found = Outcome(Service()->SearchAsync(id, {}).State()).Value();
        return found.empty() ? "nobody" : Text::Format("{0} {1}", found[0].Name, found[0].Level);
    };
    const auto full = apply(0);
    EXPECT_THAT(full, testing::StartsWith("Captain Crumbs Lola Lagoon Otto Bubbles |Coco Breeze "));
    EXPECT_EQ(find("friend-2"), "Lola Lagoon 36");
    // Also makes the service remember this player, without which the friend request below would
    // throw.
    EXPECT_EQ(find("11111111"), "Hugo Hideaway 17");
    EXPECT_EQ(find("22222222"), "nobody");

    const auto accepting = Service()->AcceptInviteAsync("invite-1", {});
    const auto asking = Service()->SendFriendRequestAsync("11111111", {});
    _features.Game.Step(0.2);
    // The made-up backend takes its time too: nothing is finished after 0.2 seconds, and both
    // actions are after 0.4.
    EXPECT_FALSE(accepting.IsFinished() || asking.IsFinished());
    _features.Game.Step(0.2);
    EXPECT_TRUE(Outcome(accepting.State()).IsCompleted() && Outcome(asking.State()).IsCompleted());
    EXPECT_EQ(Service()->GetState("invite-1"), FriendState::Friend);
    EXPECT_EQ(Service()->GetState("11111111"), FriendState::Pending);
    EXPECT_THAT(_api.TakeCalls(), IsEmpty());
    // Applying the scenario again drops the accepted invite and the request.
    EXPECT_EQ(apply(0), full) << "The scenario begins anew.";

    EXPECT_THAT(apply(1), testing::StartsWith("|Coco Breeze "));
    EXPECT_EQ(apply(2), "||||");
    EXPECT_EQ(apply(3), "Ann |Bo |Cy |Di |");
    // Puts made-up friends back, so that Clear() has something to undo before the server's own
    // lists return.
    apply(0);
    cheat->Clear();
    EXPECT_EQ(Shown(), "Ann |Bo |Cy |Di |");
}

}  // namespace Kavo::Features::Friends
