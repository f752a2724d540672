/*
 * Tests how links, ids and push tokens travel from a client through the service to handlers and
 * waiters. The login and the client's start stay open until a test raises Ended or completes Id,
 * and time passes only by Game.Step(). StartTurn() builds a new scope around the same fakes, which
 * stands for a restart of the app within one run of the program.
 */
#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Attribution/AppsFlyerInstaller.h"
#include "Kavo/Core/Attribution/AppsFlyerService.h"
#include "Kavo/Core/Attribution/LaunchLinkClient.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Logs in when told.
struct Login final : ILoginStateProvider {
    Event<LoginState, LoginState>& StateChanged() override { return Changed; }
    // The three outcomes share one event, so any status raised on Ended finishes the wait below.
    Event<LoginStatus>& LoggedIn() override { return Ended; }
    Event<LoginStatus>& LoginFailed() override { return Ended; }
    Event<LoginStatus>& AuthorizationFailed() override { return Ended; }
    LoginState State() const override { return LoginState::LoggingIn; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken token) override {
        // Waits for the next raise, so each new turn needs its own raise of Ended after
        // StartTurn().
        return WaitForNext(Ended, nullptr, std::move(token));
    }
    Event<LoginState, LoginState> Changed;
    Event<LoginStatus> Ended;
};

struct PushTokens final : IFcmTokenProvider {
    // Gives its token once and an empty text from then on, so a second turn has none to send at
    // its start.
    Task<std::string> GetTokenAsync(CancellationToken) override { return ReadyTask(std::exchange(First, "")); }
    Event<std::string>& TokenRefreshed() override { return Refreshed; }
    std::string First = "first";
    Event<std::string> Refreshed;
};

struct Client final : IAttributionClient {
    // Stays open until a test completes Id, so a turn can be ended in the middle of its start.
    Task<std::string> StartAsync() override { return Id.Task(); }
    Event<DeepLinkData>& LinkReceived() override { return Received; }
    void SetUninstallToken(const std::string& token) override { UninstallTokens.push_back(token); }
    CompletionSource<std::string> Id;
    Event<DeepLinkData> Received;
    std::vector<std::string> UninstallTokens;
};

class Handler final : public DeepLinkHandler<std::string> {
public:
    explicit Handler(std::string value = "referral") : _value(std::move(value)) {}
    std::string Value() const override { return _value; }
    std::vector<std::string> Payloads;

private:
    std::optional<std::string> Parse(const std::array<std::string, 10>& subValues) const override {
        // Only deep_link_sub1 counts here; if it is empty, the parse fails.
        return subValues[0].empty() ? std::nullopt : std::optional(subValues[0]);
    }
    void HandlePayload(std::string payload, bool) override {
        // The payload "!" makes the handler throw, to show that the dispatcher catches it.
        if (payload == "!") {
            throw IoError("no disk");
        }
        Payloads.push_back(std::move(payload));
    }
    std::string _value;
};

DeepLinkData LinkTo(const std::string& value, const std::string& payload) {
    return DeepLinkData::CreateFound(value, {{"deep_link_sub1", payload}}, false);
}

struct AttributionTests : testing::Test {
    // Starts the app anew, with the first login under way.
    Ref<Resolver> StartTurn(const Ref<IAttributionClient>& client) {
        ContainerBuilder builder;
        // The fakes belong to the test and not to the scope, so they carry their state into the
        // next turn.
        builder.RegisterInstance(client);
        builder.RegisterInstance<ILoginStateProvider>(Player);
        builder.RegisterInstance<IFcmTokenProvider>(Tokens);
        builder.Install<AppsFlyerInstaller>();
        auto scope = builder.Build();
        scope->Resolve<IAppsFlyerService>()->Initialize({});
        return scope;
    }

    TestGame Game;
    const Ref<Login> Player = std::make_shared<Login>();
    const Ref<PushTokens> Tokens = std::make_shared<PushTokens>();
    const Ref<Handler> Referrals = Make<Handler>();
};

TEST_F(AttributionTests, ALinkFindsItsHandler) {
    Window::Current().LaunchLink = "kavoplay://invite?deep_link_value=referral&deep_link_sub1=abc%20d";
    const auto client = Make<LaunchLinkClient>();
    client->Initialize();
    auto scope = StartTurn(client);
    auto links = scope->Resolve<IDeepLinkProvider>();
    auto registration = scope->Resolve<IDeepLinkService>()->Register(Referrals);
    // The client holds the launch link until it is started, and the service starts it only after
    // the login, so no link has arrived yet.
    EXPECT_EQ(links->CurrentDeepLink(), "kavoplay://?src=organic");
    {
        const Annalo::CapturedLog log;
        // A cancelled login lets the service start just as a successful one does.
        Player->Ended.Raise(LoginStatus::Canceled());
        // The log shows the link up to the "?" only, so the payload "abc d" must not appear in it.
        EXPECT_THAT(log.Lines(), Contains(HasSubstr("'kavoplay://invite'")));
        EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("abc"))));
    }
    EXPECT_THAT(Referrals->Payloads, ElementsAre("abc d"));
    EXPECT_EQ(links->CurrentDeepLink(), Window::Current().LaunchLink);
    EXPECT_EQ(scope->Resolve<IAppsFlyerIdProvider>()->GetAppsflyerId().State()->Value, "");

    // This link has no deep_link_value, so the client drops it and only "e" is added.
    Window::Current().LinkActivated.Raise("kavoplay://somewhere?else=1");
    Window::Current().LinkActivated.Raise("kavoplay://invite?deep_link_value=referral&deep_link_sub1=e");
    EXPECT_THAT(Referrals->Payloads, ElementsAre("abc d", "e"));
    scope->Dispose();

    // After a restart, the app only gets the link that came during the restart.
    Window::Current().LinkActivated.Raise("kavoplay://invite?deep_link_value=referral&deep_link_sub1=f");
    // The old turn's subscription is gone, so the client has put "f" aside and raises it when this
    // turn starts it. The links "abc d" and "e" were raised before and do not come again.
    scope = StartTurn(client);
    registration = scope->Resolve<IDeepLinkService>()->Register(Referrals);
    Player->Ended.Raise(LoginStatus::Success());
    EXPECT_THAT(Referrals->Payloads, ElementsAre("abc d", "e", "f"));
    scope->Dispose();
}

TEST_F(AttributionTests, NothingReachesATurnThatIsOver) {
    const auto client = std::make_shared<Client>();
    auto over = StartTurn(client);
    auto links = over->Resolve<DeepLinkDispatcher>();
    auto id = over->Resolve<IAppsFlyerIdProvider>()->GetAppsflyerId();
    Player->Ended.Raise(LoginStatus::Success());
    Tokens->Refreshed.Raise("second");
    over->Dispose();
    // The client has not answered its start; it is the end of the scope that finishes the wait,
    // with an empty id.
    EXPECT_EQ(id.State()->Value, "");

    auto scope = StartTurn(client);
    Player->Ended.Raise(LoginStatus::Success());
    Tokens->Refreshed.Raise("third");
    // The first turn sent "first" and "second". The second turn got an empty token at its start
    // and sent only "third", which is there once because the first turn no longer listens.
    EXPECT_THAT(client->UninstallTokens, ElementsAre("first", "second", "third"));
    client->Received.Raise(LinkTo("referral", "abc"));
    // The old dispatcher must not take the link as its current one, nor keep it pending: otherwise
    // the Register() below would hand it to the handler at once.
    EXPECT_EQ(links->CurrentDeepLink(), "kavoplay://?src=organic");
    auto late = links->Register(Referrals);
    EXPECT_THAT(Referrals->Payloads, IsEmpty());

    // This turn ends while it still waits for the login, and a login that ends afterwards adds no
    // token.
    auto never = StartTurn(client);
    never->Dispose();
    Player->Ended.Raise(LoginStatus::Success());
    EXPECT_EQ(client->UninstallTokens.size(), 3u);
    scope->Dispose();
}

TEST_F(AttributionTests, TheIdIsAwaitedForAWhile) {
    Annalo::CapturedLog log;
    const auto client = std::make_shared<Client>();
    auto scope = StartTurn(client);
    auto ids = scope->Resolve<IAppsFlyerIdProvider>();
    Player->Ended.Raise(LoginStatus::Success());
    auto early = ids->GetAppsflyerId();
    // Steps to just before the limit and then onto it: 39.9 + 0.1 = 40 seconds.
    Game.Step(39.9);
    EXPECT_FALSE(early.IsFinished());
    Game.Step(0.1);
    EXPECT_EQ(early.State()->Value, "");
    EXPECT_THAT(log.Lines(), ElementsAre(EndsWith("was not received in 40 seconds")));
    // The limit ended one caller's wait but published nothing, and the service still awaits the
    // start. So a late answer is published, and the next caller gets it at once.
    client->Id.TryComplete("17-23");
    EXPECT_EQ(ids->GetAppsflyerId().State()->Value, "17-23");
    scope->Dispose();
}

TEST_F(AttributionTests, TheLatestLinkWaitsForItsHandler) {
    Annalo::CapturedLog log;
    auto links = Make<DeepLinkDispatcher>();
    links->Dispatch(LinkTo("referral", "a"));
    // Case matters: "Referral" is kept under a value of its own and leaves "a" alone, while "c"
    // then takes the place of "a".
    links->Dispatch(LinkTo("Referral", "b"));
    links->Dispatch(LinkTo("referral", "c"));
    auto registration = links->Register(Referrals);
    EXPECT_THAT(Referrals->Payloads, ElementsAre("c"));
    // Both handlers are refused, the first because "referral" is taken by then, the second because
    // its value is empty.
    EXPECT_THROW((void)links->Register(Make<Handler>()), InvalidOperationError);
    EXPECT_THROW((void)links->Register(Make<Handler>("")), ArgumentError);

    // One link for each way to fail: no value, a payload that cannot be parsed, and a handler that
    // throws. Each is reported, and Dispatch() returns as usual.
    for (const auto& [value, payload] : {std::pair("", "a"), {"referral", ""}, {"referral", "!"}}) {
        links->Dispatch(LinkTo(value, payload));
    }
    auto lines = log.Lines();
    // Looks at the last three lines only, because the links kept pending above were logged too.
    EXPECT_THAT(std::vector(lines.end() - 3, lines.end()),
                ElementsAre(HasSubstr("has no deep_link_value"), HasSubstr("Failed to parse"),
                            HasSubstr("'referral' failed --> IOException : no disk")));

    // Ending the registration frees the value: "d" is kept pending, and the next handler for
    // "referral" gets it in place of the old one.
    registration.Reset();
    links->Dispatch(LinkTo("referral", "d"));
    auto other = Make<Handler>();
    registration = links->Register(other);
    EXPECT_THAT(other->Payloads, ElementsAre("d"));
    EXPECT_THAT(Referrals->Payloads, ElementsAre("c"));
}

TEST_F(AttributionTests, ALinkIsReadFromWhatTheServiceTells) {
    auto link = DeepLinkData::CreateFound(
        "referral",
        {{"deep_link_sub1", ""}, {"deep_link_sub2", 5}, {"click_event", {{"deep_link_sub1", "a"}, {"link", "x://y"}}}},
        true);
    // The empty deep_link_sub1 is filled with "a" from click_event, the number 5 becomes text, and
    // the missing deep_link_sub10 adds nothing: "a" + "5" + "".
    EXPECT_EQ(link.DeepLinkSubValues[0] + link.DeepLinkSubValues[1] + link.DeepLinkSubValues[9], "a5");
    EXPECT_EQ(link.Link, "x://y");
    link = DeepLinkData::CreateFound("r", {{"a b", "c&d"}, {"none", nullptr}, {"e", {{"f", 1}, {"g", "h"}}}}, true);
    // Without a click_event the link is made from all the data: names and values are encoded, the
    // null is left out, and the names within "e" get the prefix "e.".
    EXPECT_EQ(link.Link, "kavoplay://generated_params?a%20b=c%26d&e.f=1&e.g=h");
}

}  // namespace
}  // namespace Kavo::Core
