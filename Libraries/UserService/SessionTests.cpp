/*
 * Checks how a session behaves from login to logout: when its token is added to requests, when it
 * is renewed, and what is left of it after a restart. The tests queue answers at a test server,
 * act through the real services and then compare the requests that the server has seen. Answers
 * that are held back with AnswerLater put overlapping requests into a fixed order. Waiting until
 * the workers are quiet makes sure that a request has gone out before the next step. Time passes
 * only when a test advances the clock.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/AuthorizationContextProvider.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"
#include "Libraries/UserService/Login/LoginTracking.h"
#include "Libraries/UserService/Login/TrackLogin.h"
#include "Libraries/UserService/Testing/TestUserService.h"

namespace UserService {

using testing::ElementsAre;

// Sends requests with sessions that run out, are renewed or end.
class SessionTests : public testing::Test {
protected:
    // Logs in as a new guest and then drops the calls of the login, so that a test sees only its
    // own requests.
    void Begin() {
        _service.AnswerRegistration("guest-SECRET-1");
        _service.AnswerLogin("session-SECRET-1");
        Settle(_service.LogIn()).Rethrow();
        _service.Server.TakeCalls();
    }
    Task<HttpResponse> Ask(const std::string& path) {
        return _service.Get<AuthorizedHttpServiceDecorator>()->GetStringResponseAsync(
            {.Url = _service.Server.Address(path)});
    }
    // This empties the whole list of calls, also those to other paths, so the next use sees only
    // later requests. Each call to the path must carry an Authorization header, because the result
    // is dereferenced unchecked.
    std::vector<std::string> TakeAuthorizations(const std::string& path) {
        std::vector<std::string> texts;
        for (const auto& call : _service.Server.TakeCalls()) {
            if (call->Path == path) {
                texts.push_back(*call->Headers.Get("Authorization"));
            }
        }
        return texts;
    }

    TestUserService _service;
};

TEST_F(SessionTests, RefusedRequestsShareARenewalAndAreSentOnceMore) {
    // Nobody has logged in yet, so there is no session to send the request with.
    EXPECT_THROW(Settle(Ask("/offers")).Rethrow(), InvalidOperationError);
    Begin();
    // The renewal stays open until all three refusals have arrived, so that they have to share it.
    const auto renewal = _service.Server.AnswerLater(TestUserService::RenewalPath);
    std::vector<Task<HttpResponse>> requests;
    std::vector<Ref<CompletionSource<HttpAnswer>>> refusals;
    for (int i = 0; i < 3; i++) {
        // The held answer is queued before its request is sent, so that the request finds it.
        refusals.push_back(_service.Server.AnswerLater("/offers"));
        requests.push_back(Ask("/offers"));
    }
    Workers::WaitUntilQuiet();
    // All requests are sent before the first one is refused, because later ones would wait for the renewal. Then they
    // are refused one by one, as there is no main thread here that would put them in order.
    for (const auto& refusal : refusals) {
        refusal->TryComplete(HttpAnswer{.Status = 401});
        Workers::WaitUntilQuiet();
    }
    EXPECT_THAT(TakeAuthorizations("/offers"), testing::Each("Bearer session-SECRET-1"));
    // These answer the second attempts. The 401 reaches its caller as it is, since a request is
    // repeated only once. Which request gets which answer isn't fixed, hence the sorted set below.
    for (const int status : {200, 404, 401}) {
        _service.Server.Answer({.Status = status}, "/offers");
    }
    renewal->TryComplete(
        HttpAnswer{.Body = R"({"sessionToken":"session-SECRET-2","refreshToken":"refresh-SECRET-2"})"});
    std::multiset<int> statuses;
    for (const auto& request : requests) {
        statuses.insert(Settle(request).Value().StatusCode);
    }
    EXPECT_THAT(statuses, ElementsAre(200, 401, 404));
    EXPECT_THAT(TakeAuthorizations("/offers"),
                ElementsAre("Bearer session-SECRET-2", "Bearer session-SECRET-2", "Bearer session-SECRET-2"));
}

// The request to /late leaves with the first token and is refused only after /offers has brought
// the second one. It must then be repeated with the token that is already there.
TEST_F(SessionTests, ALateRefusalRenewsNothingAgain) {
    Begin();
    const auto late = _service.Server.AnswerLater("/late");
    const auto request = Ask("/late");
    Workers::WaitUntilQuiet();
    _service.Server.Answer({.Status = 401}, "/offers");
    _service.AnswerRenewal("session-SECRET-2");
    _service.Server.Answer({}, "/offers");
    Settle(Ask("/offers")).Rethrow();

    // The answer for the repetition has to be queued before the refusal is released, because the
    // repetition may follow at once.
    _service.Server.Answer({}, "/late");
    late->TryComplete(HttpAnswer{.Status = 401});
    EXPECT_EQ(Settle(request).Value().StatusCode, 200);
    EXPECT_THAT(TakeAuthorizations("/late"), ElementsAre("Bearer session-SECRET-1", "Bearer session-SECRET-2"));
}

TEST_F(SessionTests, AnExpiredTokenIsRenewedBeforeItIsSent) {
    Begin();
    // AnswerLogin gives the session token 600 seconds, so this step reaches the very end of its
    // life. The single authorization below shows that the old token wasn't sent first.
    _service.Server.Clock->Advance(Seconds(600));
    _service.AnswerRenewal("session-SECRET-2");
    _service.Server.Answer({}, "/offers");
    Settle(Ask("/offers")).Rethrow();
    EXPECT_THAT(TakeAuthorizations("/offers"), ElementsAre("Bearer session-SECRET-2"));

    // By now the session can't be renewed any more.
    _service.Server.Clock->Advance(Seconds(600));
    // The refusal ends the session. The request that met it throws UnauthorizedException, and the
    // next one fails just as if nobody had logged in.
    _service.Refuse(TestUserService::RenewalPath, "10104");
    EXPECT_THROW(Settle(Ask("/offers")).Rethrow(), UnauthorizedException);
    EXPECT_THROW(Settle(Ask("/offers")).Rethrow(), InvalidOperationError);
}

TEST_F(SessionTests, ACancelledRequestDoesNotWaitForTheRenewal) {
    Begin();
    // With the token expired, both requests need the renewal before they can be sent.
    _service.Server.Clock->Advance(Seconds(600));
    const auto renewal = _service.Server.AnswerLater(TestUserService::RenewalPath);
    CancellationSource givingUp;
    const auto first = _service.Get<AuthorizedHttpServiceDecorator>()->GetStringResponseAsync(
        {.Url = _service.Server.Address("/offers")}, givingUp.Token());
    const auto second = Ask("/offers");
    // Cancelling the first request must not cancel the renewal, because the second one still
    // depends on it.
    givingUp.Cancel();
    EXPECT_TRUE(Settle(first).IsCancelled());

    // One answer is enough, as the first request has been given up by now.
    _service.Server.Answer({}, "/offers");
    renewal->TryComplete(
        HttpAnswer{.Body = R"({"sessionToken":"session-SECRET-2","refreshToken":"refresh-SECRET-2"})"});
    EXPECT_EQ(Settle(second).Value().StatusCode, 200);
}

TEST_F(SessionTests, ASessionThatCannotBeDecryptedIsSetAsideOnce) {
    _service.Settings->Texts[AuthorizationContextProvider::StorageKey] = "of another key";
    // Both starts find no session, but only one of them may log an error. The log belongs to the
    // test and not to the container, so it covers both.
    for (int start = 0; start < 2; start++) {
        _service.Restart();
        EXPECT_FALSE(_service.Context()->RefreshToken);
    }
    EXPECT_EQ(std::ranges::count_if(_service.Log.Lines(), [](const auto& line) { return line.starts_with("ERROR"); }),
              1);
}

TEST_F(SessionTests, ADamagedSessionGivesWayToANewOne) {
    Begin();
    const auto stored = Settle(_service.Secrets->GetAsync(AuthorizationContextProvider::StorageKey)).Value().value();
    // Replaces the first occurrence of the text. If the text isn't there, `find` returns npos and
    // `replace` throws, so a change of the stored format can't turn a case into an undamaged one
    // unnoticed.
    const auto with = [&](const std::string& text, const std::string& damage) {
        const auto at = stored.find(text);
        return std::string(stored).replace(at, text.size(), damage);
    };
    // The cases go from text that isn't JSON, through JSON of the wrong type and missing fields,
    // to an unknown client type, an empty refresh token and a bracket that is never closed.
    for (const auto& damaged : {std::string("no JSON"), std::string("7"), std::string("null"), std::string("{}"),
                                with("\"AuthenticatorHash", "\"Authentica?orHash"),
                                with("\"ClientType", "\"ClientT?pe"), with("static-android", "static-?ndroid"),
                                with("refresh-SECRET-1", ""), with(R"({"Value":"refresh)", R"([{"Value":"refresh)")}) {
        // The damaged text is encrypted properly, so reading it gets past the decryption and fails
        // at the content.
        Settle(_service.Secrets->SetAsync(AuthorizationContextProvider::StorageKey, damaged)).Rethrow();
        _service.Restart();
        _service.AnswerReturn("guest-SECRET-1");
        _service.AnswerLogin("session-SECRET-2");
        EXPECT_FALSE(Settle(_service.LogIn()).Value()) << damaged;
        // No renewal was tried, and the guest came back with his installation token instead of
        // being registered again. So the damage stays limited to the session.
        EXPECT_THAT(_service.TakePaths(), ElementsAre("return", "login")) << damaged;
    }
}

TEST_F(SessionTests, ALogoutHoldsWhileTheRecordIsBeingDeleted) {
    Begin();
    const auto logout = _service.Get<IUserServiceFacade>()->LogoutAsync();
    // The logout isn't awaited yet: the context must be empty as soon as the call returns. The
    // restart further down shows that the stored record is gone too.
    EXPECT_FALSE(_service.Context()->RefreshToken);
    Settle(logout).Rethrow();
    EXPECT_FALSE(_service.Context()->RefreshToken);
    _service.Restart();
    EXPECT_FALSE(_service.Context()->RefreshToken);
}

TEST_F(SessionTests, ALogoutMeanwhileWinsOverARenewal) {
    Begin();
    const auto renewal = _service.Server.AnswerLater(TestUserService::RenewalPath);
    const auto token = _service.Get<IAuthorizationFacade>()->RefreshSessionTokenAsync();
    // The renewal must have reached the server before the logout starts, or the two wouldn't
    // overlap.
    Workers::WaitUntilQuiet();
    Settle(_service.Get<IUserServiceFacade>()->LogoutAsync()).Rethrow();
    renewal->TryComplete(
        HttpAnswer{.Body = R"({"sessionToken":"session-SECRET-2","refreshToken":"refresh-SECRET-2"})"});
    // The late answer is valid, but its tokens must not bring the session back.
    EXPECT_THROW(Settle(token).Rethrow(), UnauthorizedException);
    EXPECT_FALSE(_service.Context()->RefreshToken);
}

TEST_F(SessionTests, TokensThatEarlierVersionsKeptInTheClearMoveToTheSecureStorage) {
    // The stored session names its authenticator by this hash, so it has to be the hash of the
    // token that LogIn uses.
    const auto hash = std::to_string(InstallationToken("static-android").GetPersistentHash());
    // The two layouts of the old file: tokens as objects with an expiration time, and tokens as
    // plain strings.
    for (const auto* tokens :
         {R"("SessionToken":{"Value":"old","ExpirationTimeUtc":"2026-01-05T09:00:00Z","IsValid":true},)"
          R"("RefreshToken":{"Value":"refresh-SECRET-0","ExpirationTimeUtc":"9999-12-31T23:59:59.9999999"})",
          R"("SessionToken":"old","RefreshToken":"refresh-SECRET-0")"}) {
        const auto file = _service.Folder.Path / AuthorizationContextProvider::StorageKey;
        Files::Write(file, R"({"AuthenticatorHash":)" + hash + R"(,"ClientType":"static-android",)" + tokens + "}");
        // Without this the second round would find the session that the first one has moved to the
        // secure storage.
        _service.Settings->Texts.clear();
        _service.Restart();
        EXPECT_EQ(_service.Context()->RefreshToken->Value, "refresh-SECRET-0");
        // Only the refresh token is taken over. In the first layout the session token would run
        // until 09:00 while the clock starts at 08:00, and it is dropped all the same.
        EXPECT_FALSE(_service.Context()->SessionToken);
        // The old file is deleted in the background, so the check has to wait for that.
        Workers::WaitUntilQuiet();
        EXPECT_FALSE(Files::Exists(file));

        // Now the file is gone and the session can only come from the secure storage. A renewal is
        // all that the login needs then.
        _service.Restart();
        _service.AnswerRenewal("session-SECRET-1");
        EXPECT_FALSE(Settle(_service.LogIn()).Value());
    }
}

namespace {

// The report is sent with the session that it is about. By then the client knows the player's invitation.
class InvitedPlayer final : public Object, public IClientInfo {
public:
    std::string ClientVersion() const override { return ""; }
    DeepLink Link() const override { return {_isKnown ? "kavo://invitation" : "", "DeepLink"}; }
    std::string ClientLanguage() const override { return ""; }
    std::string ContainerType() const override { return ""; }
    std::string PlatformType() const override { return ""; }
    std::string MarketType() const override { return ""; }
    Task<std::string> GetAppsflyerIdAsync() override {
        // The link is empty until this method has been called, so a report that reads the link
        // first would miss the invitation.
        _isKnown = true;
        return ReadyTask(std::string("attribution"));
    }

private:
    bool _isKnown = false;
};

// Sends its report through the same decorator as other requests, so a refused report causes a
// renewal of its own.
class Tracking final : public Object, public ITrackLoginStrategy {
public:
    Tracking(Ref<AuthorizedHttpServiceDecorator> http, std::string url)
        : _http(std::move(http)), _url(std::move(url)) {}
    Task<> TrackLoginAsync(CancellationToken token) override {
        co_await _http->GetStringResponseAsync({.Url = _url}, token);
    }

private:
    Ref<AuthorizedHttpServiceDecorator> _http;
    std::string _url;
};

}  // namespace

TEST_F(SessionTests, ARenewalForAReportIsNotReported) {
    // The strategy has to be registered while the container is built, so the service is started
    // again before the login.
    _service.Restart([this](IContainerBuilder& builder) {
        builder.Register<ITrackLoginStrategy>([this](IContainer& container) {
            return Make<Tracking>(container.Resolve<AuthorizedHttpServiceDecorator>(),
                                  _service.Server.Address("/track"));
        });
    });
    // These answers are queued before Begin because the login already sends a report. It is
    // refused, the session is renewed to session-SECRET-2, and the report is sent once more. Begin
    // then drops those calls.
    _service.Server.Answer({.Status = 401}, "/track");
    _service.AnswerRenewal("session-SECRET-2");
    _service.Server.Answer({}, "/track");
    Begin();
    // The test asks for this renewal itself, so it is reported, once and with the new token.
    _service.AnswerRenewal("session-SECRET-3");
    _service.Server.Answer({}, "/track");
    Settle(_service.Get<IAuthorizationFacade>()->RefreshSessionTokenAsync()).Rethrow();
    EXPECT_THAT(TakeAuthorizations("/track"), ElementsAre("Bearer session-SECRET-3"));
}

TEST_F(SessionTests, AReportTellsWhoHasInvitedThePlayer) {
    Begin();
    const auto http = _service.Get<AuthorizedHttpServiceDecorator>();
    // Built by hand to bring in InvitedPlayer, as the client of the test service has a fixed link
    // from the start.
    const auto tracking =
        Make<TrackLogin>(Make<InstallationTrackingServiceApi>(_service.Server.Address(), http),
                         _service.Get<IAuthorizationContextProvider>(), _service.Get<AuthenticationContextProvider>(),
                         Make<InvitedPlayer>(), _service.Server.Clock);
    _service.Server.Answer({});
    Settle(tracking->TrackLoginAsync({})).Rethrow();
    EXPECT_THAT(_service.Server.TakeCalls().at(0)->Body, testing::HasSubstr(R"("link":"kavo://invitation")"));
}

}  // namespace UserService
