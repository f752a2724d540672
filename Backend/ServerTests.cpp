/*
 * Runs the real Server in a test folder and talks to it over HTTP, on a stepped clock that the
 * tests advance by hand. Register gives a login token and an installation token, LogIn turns the
 * first into a session token and a refresh token, and the session token opens the calls of a
 * player. The services and features defined at the top join the server's own by being constructed.
 * Errors that nobody handles land in `reported`, which the fixture clears for each test.
 */
#include "Backend/Server.h"

#include <gmock/gmock.h>

#include "Backend/Feature.h"
#include "Base/Files.h"
#include "Base/Http.h"
#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"

namespace Backend {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

std::vector<std::string> reported;

struct Reply {
    int Status = 0;
    HeaderMap Headers;
    JsonValue Body;

    // Returns a copy, so it can be used on a reply that is only a temporary. A missing member
    // throws and so fails the test.
    std::string operator[](const char* name) const { return std::string(Body.at(name).as_string()); }
};

// Takes both arguments by value, because the coroutine goes on after Start has returned. An empty
// body becomes a null.
Task<Reply> Read(Ref<HttpTransport> transport, HttpRequest request) {
    const auto reply = co_await transport->Send(std::move(request));
    auto body = co_await reply->ReadText();
    co_return Reply{reply->Status(), reply->Headers(), body.empty() ? JsonValue() : Json::Parse(body)};
}

// A service that stores a text for each player. Its poll waits for ten seconds.
struct Note {
    std::string text;
};
BOOST_DESCRIBE_STRUCT(Note, (), (text))

Answer Write(const Call& call) {
    // Adds to the stored text instead of replacing it: "a b" and then "c" leave "a bc". A player
    // without a note starts with an empty one.
    call.Save(Note{call.Load<Note>().text + call.PathParts.at(0)});
    return {};
}

Answer ReadBack(const Call& call) {
    return call.Load<Note>();
}

Task<HttpAnswer> Poll(OpenCall call) {
    const auto hold = call.Http->Hold();
    co_await call.Delays->Delay(Seconds(10), call.Http->Token);
    co_return HttpAnswer{.Body = Json::Write(Note{call.Player})};
}

const Service notes({
    {"GET", "/notes/mine", Access::Player, &ReadBack},
    {"GET", "/notes/poll", Access::Player, &Poll},
    {"PUT", "/notes/*/text", Access::Player, &Write},
});

// With the clock at 8:00, `day` is in its run from 7:00, which lasts 65 minutes. `always` has no
// period, and so no run id.
const Feature hats("hats", {{.Id = "day",
                             .Configuration = R"({"Colour":"red"})",
                             .MinLevel = 3,
                             .Period = 24 * 60 * 60,
                             .Begins = 7 * 60 * 60,
                             .Lasts = 65 * 60},
                            {.Id = "always", .Configuration = "{}"}});

// Makes the configuration from what the game tells, with defaults for what it leaves out. An index
// above 1 gives an empty text, which takes the event out of the answer.
std::string MakeChain(const EventCall& call) {
    const auto done = call.Parameter("recompletionIndex", 0);
    const auto scenes = call.Parameter<std::vector<std::string>>("sceneIds", {"first"});
    return done > 1 ? "" : Text::Format(R"("{0} in run {1}, room {2}, {3}")", done, call.Run, call.Room, scenes.back());
}
// {begins} and {ends} are filled in with the run's times; the other braces stay as JSON.
const Feature chains("chains", {{.Id = "daily",
                                 .Configuration = &MakeChain,
                                 .Period = 24 * 60 * 60,
                                 .Lasts = 24 * 60 * 60,
                                 .State = R"({"endTimeSec": {ends}, "startTimeSec": {begins}})"}});

}  // namespace

class ServerTests : public testing::Test {
protected:
    // The members, and with them the first server, are made before this body runs, so `reported`
    // doesn't show errors of that first start.
    ServerTests() {
        reported.clear();
        _handler =
            SetUnhandledErrorHandler([](const std::exception_ptr& error) { reported.push_back(Describe(error)); });
    }
    // Puts the old handler back last, so that errors while the two shut down still land in
    // `reported`.
    ~ServerTests() override {
        _transport->Dispose();
        _server->Dispose();
        SetUnhandledErrorHandler(_handler);
    }

    // Sends without waiting, for tests that move the clock while a call is open. Url ends with a
    // slash, so paths here start without one. An empty token sends no header at all.
    Task<Reply> Start(const std::string& method, const std::string& path, const std::string& body = "",
                      const std::string& token = "") {
        HttpRequest request{.Method = method, .Url = _server->Url() + path};
        if (!body.empty()) {
            request.Body = HttpBody{body, "application/json"};
        }
        if (!token.empty()) {
            request.Headers.Set("Authorization", "Bearer " + token);
        }
        return Read(_transport, std::move(request));
    }
    Reply Send(const std::string& method, const std::string& path, const std::string& body = "",
               const std::string& token = "") {
        return Settle(Start(method, path, body, token)).Value();
    }
    Reply Register() { return Send("POST", "installation-id-user-registration-service/public/v1/registration"); }
    Reply Return(const std::string& installationToken) {
        return Send("POST", "installation-id-user-registration-service/public/v1/registration/refresh",
                    R"({"installationToken":")" + installationToken + R"("})");
    }
    // Accepts all consents and logs in.
    Reply LogIn(const std::string& loginToken) {
        // The consents have to be saved first, or the login is refused. Their answer is ignored,
        // so a bad token shows up in the login's reply.
        Send("POST", "consents/public/batch/save",
             R"({"loginToken":")" + loginToken +
                 R"(","consents":[{"consent":"age","parameters":{"age":38}},)"
                 R"({"consent":"tos","parameters":{"isAccepted":true}},)"
                 R"({"consent":"privacy","parameters":{"isAccepted":true}}]})");
        return Send("POST", "login-service/v2/login/mobile", R"({"loginToken":")" + loginToken + R"("})");
    }
    Reply Refresh(const std::string& refreshToken) {
        return Send("POST", "login-service/v2/refresh/mobile", R"({"refreshToken":")" + refreshToken + R"("})");
    }
    Reply Profile(const std::string& sessionToken) { return Send("GET", "login-service/me", "", sessionToken); }

    const TestFolder _folder;
    // 8:00 in the morning, GMT; the times, run ids and Date header that the tests expect follow
    // from it.
    const Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));
    const Ref<HttpTransport> _transport = Make<HttpTransport>(_clock, _clock);
    Ref<Server> _server = Make<Server>(_folder.Path / "store", _clock, _clock);
    UnhandledErrorHandler _handler;
};

// A guest comes back in two ways after a restart: by the refresh token, or by the installation
// token, which gives a new login token. A new registration is somebody else.
TEST_F(ServerTests, KnowsAGuestAgain) {
    const auto guest = Register();
    const auto session = LogIn(guest["loginToken"]);
    EXPECT_EQ(session.Headers.Get("Date"), "Mon, 05 Jan 2026 08:00:00 GMT");
    const auto player = Profile(session["sessionToken"])["userId"];

    _server->Dispose();
    _server = Make<Server>(_folder.Path / "store", _clock, _clock);
    EXPECT_EQ(Profile(Refresh(session["refreshToken"])["sessionToken"])["userId"], player);
    EXPECT_EQ(Profile(LogIn(Return(guest["installationToken"])["loginToken"])["sessionToken"])["userId"], player);
    EXPECT_NE(Profile(LogIn(Register()["loginToken"])["sessionToken"])["userId"], player);

    // The folder goes away under the running server, which then knows none of the old tokens: it
    // answers from the files, not from a memory of its own.
    Files::DeleteFolder(_folder.Path / "store");
    EXPECT_EQ(Refresh(session["refreshToken"])["code"], "10104");
    EXPECT_EQ(Return(guest["installationToken"])["code"], "user_does_not_exist");
}

// A player who can't log in is helped on a page whose address the game has stored.
TEST_F(ServerTests, KeepsItsAddress) {
    const auto folder = _folder.Path / "store";
    const auto first = _server->Url();
    _server->Dispose();
    const auto port = static_cast<std::uint16_t>(std::stoi(first.substr(first.rfind(':') + 1)));
    const auto somebody =
        Make<HttpServer>([](auto) -> Task<HttpAnswer> { co_return HttpAnswer(); }, HttpServerOptions{.Port = port});
    somebody->Start();
    // Finds its port taken and moves to another, but leaves the record alone. That is why the
    // first address comes back below, once the port is free.
    _server = Make<Server>(folder, _clock, _clock);
    EXPECT_NE(_server->Url(), first);
    EXPECT_EQ(Register().Status, 200);
    _server->Dispose();
    somebody->Stop();
    _server = Make<Server>(folder, _clock, _clock);
    EXPECT_EQ(_server->Url(), first);
    EXPECT_EQ(Register().Status, 200);
    EXPECT_THAT(reported, IsEmpty());

    // A damaged record is replaced.
    _server->Dispose();
    const auto record = folder / "server/address.json";
    ASSERT_TRUE(Files::Exists(record));
    // Cut-off JSON, a number above the 65535 that fits into the field, a text, and no port at all,
    // which reads as 0. Each gives one report and a new record, which the second start then uses.
    for (const auto* damaged : {R"({"port": )", R"({"port": 70000})", R"({"port": "a"})", "{}"}) {
        SCOPED_TRACE(damaged);
        reported.clear();
        Files::Write(record, damaged);
        _server = Make<Server>(folder, _clock, _clock);
        EXPECT_EQ(Register().Status, 200);
        EXPECT_THAT(reported, SizeIs(1));
        const auto second = _server->Url();
        _server->Dispose();
        _server = Make<Server>(folder, _clock, _clock);
        EXPECT_EQ(_server->Url(), second);
        _server->Dispose();
    }
    reported.clear();
}

TEST_F(ServerTests, ATokenIsGoodForItsUseAndItsTime) {
    const auto guest = Register();
    const auto session = LogIn(guest["loginToken"]);
    EXPECT_EQ(Profile("").Status, 401);
    // A token shaped like a path is refused like an unknown one, and a login token doesn't pass
    // for a session's.
    EXPECT_EQ(Profile("../players").Status, 401);
    EXPECT_EQ(Profile(guest["loginToken"]).Status, 401);
    EXPECT_EQ(Profile(session["sessionToken"]).Status, 200);
    // The end itself doesn't count: after exactly the lifetime, the token is refused.
    _clock->Advance(Players::LifetimeOf(TokenUse::Session));
    EXPECT_EQ(Profile(session["sessionToken"]).Status, 401);
    EXPECT_EQ(LogIn(guest["loginToken"])["code"], "10101");
}

TEST_F(ServerTests, GivesNoSessionWithoutConsents) {
    const auto token = Register()["loginToken"];
    // One body serves all these calls: it declines `tos` and carries no age. The login is refused
    // with another code once that answer is stored, and works after LogIn has accepted everything.
    const auto body = R"({"loginToken":")" + token + R"(","parameters":{"isAccepted":false}})";
    const auto logIn = [&] { return Send("POST", "login-service/v2/login/mobile", body)["code"]; };
    EXPECT_EQ(logIn(), "10116");
    EXPECT_EQ(Send("POST", "consents/public/nothing", body)["code"], "10114");
    EXPECT_EQ(Send("POST", "consents/public/age", body)["code"], "10104");
    EXPECT_EQ(Send("POST", "consents/public/tos", body)["code"], "10108");
    EXPECT_EQ(logIn(), "10117");
    EXPECT_EQ(LogIn(token).Status, 200);
}

TEST_F(ServerTests, AProfileStaysShort) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    for (const std::string field : {"name", "avatarId", "avatarType", "country"}) {
        const auto change = [&](std::size_t length) {
            const auto body = R"({"entity":{")" + field + R"(":")" + std::string(length, '1') + R"("}})";
            return Send("PUT", "user-profile-service/v2/public/profile", body, anna).Status;
        };
        EXPECT_EQ(change(50), 200) << field;
        EXPECT_EQ(change(51), 400) << field;
    }
}

TEST_F(ServerTests, ProgressHasALimit) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    const auto commit = [](const std::string& partition, int seqNum, std::size_t length) {
        return Text::Format(R"({"featureId":"{0}","version":{"t":1,"seqNum":{1}},"events":[)"
                            R"({"eventId":"default","snapshotAfter":{"text":"{2}"}}]})",
                            partition, seqNum, std::string(length, 'x'));
    };
    // Returns the status of each partition, and its version if the server has sent that.
    const auto sync = [&](const std::string& commits) {
        const auto reply =
            Send("POST", "kavo-user-state/public/user-state/v1/sync", R"({"toCommit":[)" + commits + "]}", anna);
        std::string results;
        for (const auto& [partition, result] : reply.Body.at("features").as_object()) {
            // Partitions that the game commits come back without a version; stored ones that it
            // didn't mention are sent as SERVER_NEWER with theirs.
            const auto* version = result.as_object().if_contains("version");
            results += std::string(partition) + " " + std::string(result.at("status").as_string()) +
                       (version ? " " + Json::Write(version->at("seqNum")) : "") + "\n";
        }
        return results;
    };
    // 800,000 characters fit. Next, notes would bring them to 1,100,000 and so would the grown
    // saga, while room only brings them to 900,000.
    EXPECT_EQ(sync(commit("saga", 1, 700'000) + "," + commit("room", 1, 100'000)), "saga APPLIED\nroom APPLIED\n");
    // Neither a new partition nor one that grows passes the limit, and the others are stored all the same.
    EXPECT_EQ(sync(commit("notes", 1, 300'000) + "," + commit("saga", 2, 1'000'000) + "," + commit("room", 2, 200'000)),
              "notes REFUSED\nsaga REFUSED\nroom APPLIED\n");
    EXPECT_EQ(sync(""), "saga SERVER_NEWER 1\nroom SERVER_NEWER 2\n");
    // What is smaller than before is always welcome.
    EXPECT_EQ(sync(commit("saga", 3, 10) + "," + commit("notes", 2, 300'000)),
              "saga APPLIED\nnotes APPLIED\nroom SERVER_NEWER 2\n");
    // One partition that fills the account keeps none of the small ones, such as the wallet, from being stored.
    EXPECT_EQ(sync(commit("notes", 3, 848'000)), "notes APPLIED\nsaga SERVER_NEWER 3\nroom SERVER_NEWER 2\n");
    // With room's 200,000 and saga's 10, notes made 1,048,010 characters and still fit; 1,000 more
    // pass the limit. wallet is stored although its 10,000 would pass it as well, because it is
    // small.
    EXPECT_EQ(sync(commit("notes", 4, 849'000) + "," + commit("wallet", 1, 10'000)),
              "notes REFUSED\nwallet APPLIED\nsaga SERVER_NEWER 3\nroom SERVER_NEWER 2\n");
    // Small partitions have an end, too.
    std::string many;
    // 40 times 30,000 characters are 1,200,000, more than even small partitions may have together.
    // The first still gets in beside the full account.
    for (int i = 0; i < 40; i++) {
        many += (i > 0 ? "," : "") + commit("p" + std::to_string(i), 1, 30'000);
    }
    EXPECT_THAT(sync(many), AllOf(HasSubstr("p0 APPLIED"), HasSubstr("p39 REFUSED")));
}

TEST_F(ServerTests, AServiceRemembersEachPlayerAndMayWait) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    const auto ben = LogIn(Register()["loginToken"])["sessionToken"];
    Send("PUT", "notes/a%20b/text", "", anna);
    Send("PUT", "notes/c/text", "", anna);
    EXPECT_EQ(Send("GET", "notes/mine", "", anna)["text"], "a bc");
    EXPECT_EQ(Send("GET", "notes/mine", "", ben)["text"], "");

    const auto poll = Start("GET", "notes/poll", "", ben);
    // Lets the poll reach its delay first. Otherwise the clock could move on before the ten
    // seconds begin.
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Profile(ben).Status, 200);
    EXPECT_FALSE(poll.IsFinished());
    _clock->Advance(Seconds(10));
    EXPECT_EQ(Settle(poll).Value()["text"], Profile(ben)["userId"]);
}

TEST_F(ServerTests, EventsOfFeaturesComeAgainAndAgain) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    const auto ask = [&](const std::string& feature, const std::string& path = "") {
        return Json::Write(Send("POST", "kavo-feature-gateway-service/public/features/v2/state" + path,
                                R"({"features":[{"featureKey":)" + feature + "}]}", anna)
                               .Body);
    };
    // At 8:00, the current run is the one from 7:00 to 8:05. The next one begins a day later.
    const auto first = ask(R"("hats")");
    // The run id counts periods since 1970: 20458 days are 1767571200 seconds, and 7 hours more
    // give the start. 65 minutes later, at 1767600300, the run ends.
    EXPECT_THAT(first, HasSubstr(R"({"eventId":"day","runId":"20458","startTimeSec":1767596400,)"
                                 R"("endTimeSec":1767600300,"configHash":")"));
    EXPECT_THAT(first, HasSubstr(R"("configuration":{"Colour":"red"}},{"eventId":"always","startTimeSec":1,)"));
    // Skips the 10 letters of configHash and the 3 characters ":" to reach the 40 of the hash.
    const auto hash = first.substr(first.find("configHash") + 13, 40);
    const auto known = R"("hats","events":[{"eventId":"day","configHash":")" + hash + R"("}])";
    // Moves to the very second of the end, which no longer belongs to the run, so the next one is
    // told. This answer carries only the hash, not the configuration.
    _clock->Advance(Seconds(300));
    EXPECT_EQ(ask(known, "/events"), R"({"features":[{"featureKey":"hats","events":[{"eventId":"day","runId":"20459",)"
                                     R"("startTimeSec":1767682800,"endTimeSec":1767686700,"configHash":")" +
                                         hash + R"("}]}],"errors":[]})");
    EXPECT_THAT(ask(R"("shoes")"), HasSubstr(R"({"features":[],"errors":[{"featureKey":"shoes","code":"FEATURE_NOT)"));
    EXPECT_THAT(
        Json::Write(Send("GET", "qmv-feature-availability-service/public/v1/available-features", "", anna).Body),
        HasSubstr(R"({"id":"hats","launches":[{"id":"day","minLevel":3,"status":"ACTIVE")"));
}

TEST_F(ServerTests, EventsOfFeaturesAnswerWhatTheGameTells) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    const auto ask = [&](const std::string& event) {
        const auto reply = Send("POST", "kavo-feature-gateway-service/public/features/v2/state",
                                R"({"availabilityContext":{"userLevel":7},"features":[{"featureKey":"chains")" +
                                    (event.empty() ? "" : R"(,"events":[{"eventId":"daily",)" + event + "}]") + "}]}",
                                anna);
        return reply.Status == 200 ? Json::Write(reply.Body) : std::to_string(reply.Status);
    };
    // Without parameters, MakeChain falls back to index 0 and the scene "first"; the room is the
    // user level of the request.
    const auto first = ask("");
    EXPECT_THAT(first, HasSubstr(R"("configuration":"0 in run 20458, room 7, first")"));
    // The run lasts as long as its period, so one ends when the next begins: 1767571200 + 86400 =
    // 1767657600.
    EXPECT_THAT(first, HasSubstr(R"("state":{"endTimeSec":1767657600,"startTimeSec":1767571200}})"));
    EXPECT_THAT(ask(R"("parameters":{"recompletionIndex":1,"sceneIds":["s1","s2"]})"),
                HasSubstr("1 in run 20458, room 7, s2"));
    EXPECT_EQ(ask(R"("parameters":{"recompletionIndex":2})"),
              R"({"features":[{"featureKey":"chains","events":[]}],"errors":[]})")
        << "The player has done it all.";
    EXPECT_EQ(ask(R"("parameters":{"recompletionIndex":"many"})"), "400");
}

// The game starts with the islands that it ships and names them when it first asks, so they must be up to date.
TEST_F(ServerTests, TheGameShipsTheIslandsOfNewPlayers) {
    const auto anna = LogIn(Register()["loginToken"])["sessionToken"];
    const auto ask = [&](const std::string& room, const std::string& parameters) {
        const auto reply =
            Send("POST", "kavo-feature-gateway-service/public/features/v2/state",
                 R"({"availabilityContext":{"userLevel":)" + room +
                     R"(},"features":[{"featureKey":"saga","events":[{"eventId":"default","parameters":)" + parameters +
                     "}]}]}",
                 anna);
        return reply.Body.at("features").at(0).at("events").at(0).at("configuration");
    };
    const auto text = Json::WriteIndented(ask("1", "{}")) + "\n";
    const auto path = "Assets/Streaming/Configs/saga.json";
    // With KAVO_DEAL set, the test writes the file.
    if (std::getenv("KAVO_DEAL")) {
        Files::Write(path, text);
    }
    EXPECT_EQ(Files::Read(path), text);

    // With one scene named, just that one comes back, while the map has 4 entries.
    const auto later = ask("3", R"({"sceneIds":["SagaScene_100_B_AmusementPark"]})");
    EXPECT_EQ(later.at("map").as_array().size(), 4u);
    EXPECT_EQ(later.at("scenes").as_array().size(), 1u);
    EXPECT_EQ(later.at("scenes").at(0).at("sceneId"), "SagaScene_100_B_AmusementPark");
}

TEST_F(ServerTests, FailsWhenToldTo) {
    // Register's path begins differently and so uses up neither of the 2 calls. After both, the
    // service's own 401 is back.
    _server->Fail({.path = "/login-service", .calls = 2, .status = 503, .code = "busy"});
    EXPECT_EQ(Register().Status, 200);
    EXPECT_EQ(Profile("").Status, 503);
    EXPECT_EQ(Profile("")["code"], "busy");
    EXPECT_EQ(Profile("").Status, 401);

    // Orders the failure as a developer does while somebody plays.
    Send("POST", "development/failures", R"({"path":"/login-service","cut":true})");
    EXPECT_THROW(Profile(""), NoResponseError);
    Send("POST", "development/failures", R"({"path":"/login-service","change":{"code":["a"],"message":null}})");
    EXPECT_THAT(Json::Write(Profile("").Body), testing::StartsWith(R"({"code":["a"],"incidentId":)"));

    // Both fit all paths, and the older one is taken first: the first call is late by 5 seconds,
    // the second never gets an answer.
    _server->Fail({.seconds = 5});
    _server->Fail({.seconds = -1});
    const auto late = Start("GET", "login-service/me");
    // The first call has to take its failure, and start its wait, before the second is sent and
    // the clock moves.
    Workers::WaitUntilQuiet();
    const auto never = Start("GET", "login-service/me");
    _clock->Advance(Seconds(4));
    EXPECT_FALSE(late.IsFinished());
    _clock->Advance(Seconds(1));
    EXPECT_EQ(Settle(late).Value().Status, 401);
    _clock->Advance(Seconds(50));
    EXPECT_FALSE(never.IsFinished());
    EXPECT_THAT(reported, testing::IsEmpty());
}

TEST_F(ServerTests, ReportsWhatItDoesntKnow) {
    EXPECT_EQ(Send("GET", "login-service/v2/login/mobile").Status, 404);
    EXPECT_THAT(reported, ElementsAre(HasSubstr("GET /login-service/v2/login/mobile")));
    EXPECT_EQ(Send("POST", "login-service/v2/login/mobile", "no JSON").Status, 400);
}

}  // namespace Backend
