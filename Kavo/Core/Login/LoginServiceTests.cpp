/*
 * Drives LoginService through its whole life with a scripted authenticator: retries, refusals,
 * lost sessions, failing listeners and cancellation. The fixture builds a container in which the
 * service meets fakes for the authenticator, the network and the analytics, but the real
 * application monitor and failure source. A test fills the authenticator's errors, starts the
 * login, steps the game's clock and then compares the times of the attempts. Nothing moves on
 * between steps, so each expected time follows from the waits in the service plus one second for
 * each attempt.
 */
#include "Kavo/Core/Login/LoginService.h"

#include <gmock/gmock.h>

#include "Engine/Host/Window.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core {

using namespace UserService;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Fails with its errors, one after the other, and then succeeds. Each attempt takes a second.
struct Authenticator final : Object, ISessionAuthenticator {
    Task<> AuthenticateAsync(CancellationToken token) override {
        // Noted before the delay, so an attempt that is cancelled halfway counts too. Rounding
        // hides the fraction by which a frame overshoots.
        Attempts.push_back(std::lround(FrameClockOfProcess().Scaled()));
        co_await Delay(1, token);
        if (!Errors.empty()) {
            const auto error = Errors.front();
            Errors.pop_front();
            std::rethrow_exception(error);
        }
        // Only a successful attempt brings the session back. A failed one leaves it lost, as
        // HasSession() then tells the service.
        IsLost = false;
    }
    bool HasSession() const override { return !IsLost; }
    std::deque<std::exception_ptr> Errors;
    bool IsLost = false;
    std::vector<long> Attempts;
};

struct Network final : Object, ClientLibraries::Common::INetworkStateMonitor {
    Event<bool>& NetworkAvailableChanged() override { return Changed; }
    Event<bool> Changed;
};

struct Reports final : Object, ILoginTechAnalyticsReporter {
    void Report(const LoginStatus& status, std::int64_t durationMs) override {
        // Rounded to whole seconds: a run whose last attempt ends after about 31000 ms gives
        // "failure after 31".
        Lines.push_back(std::string(status.IsSuccessful() ? "success" : "failure") + " after " +
                        std::to_string(std::lround(static_cast<double>(durationMs) / 1000)));
    }
    std::vector<std::string> Lines;
};

// Makes a refusal of the user service. The type of the error outweighs its status: the tests
// expect InternalErrorException to be retried even with 400, and UserIsDeletedException not to be,
// even with 500.
template <class TError>
std::exception_ptr Refused(int status = 400) {
    return std::make_exception_ptr(TError("Login", {}, {.StatusCode = status}));
}

}  // namespace

class LoginServiceTests : public testing::Test {
protected:
    // Runs before the members are destroyed, so the services are disposed while _game still
    // exists.
    ~LoginServiceTests() override { _scope->Dispose(); }

    // The fakes are singletons that resolve under their own class as well as under the interface,
    // so a test scripts the same object that the service uses.
    static Ref<Resolver> Build() {
        ContainerBuilder builder;
        builder.Register<Authenticator>(Lifetime::Singleton).As<ISessionAuthenticator>();
        builder.Register<Network>(Lifetime::Singleton).As<ClientLibraries::Common::INetworkStateMonitor>();
        builder.Register<Reports>(Lifetime::Singleton).As<ILoginTechAnalyticsReporter>();
        builder.Register<ApplicationStateMonitor>(Lifetime::Singleton).As<IAsyncApplicationStateMonitor>();
        builder.Register<AuthorizationFailureSource>(Lifetime::Singleton);
        builder.Register<LoginService>(Lifetime::Singleton);
        return builder.Build();
    }

    // Declared first because members are made in this order: the game has to exist before the
    // container builds and resolves services.
    TestGame _game;
    const Ref<Resolver> _scope = Build();
    const Ref<LoginService> _login = _scope->Resolve<LoginService>();
    const Ref<Authenticator> _authenticator = _scope->Resolve<Authenticator>();
    const Ref<Network> _network = _scope->Resolve<Network>();
    const Ref<Reports> _reports = _scope->Resolve<Reports>();
    // Its token goes to StartLogin(), so cancelling it ends the whole run and not just one
    // attempt.
    CancellationSource _turn;
};

TEST_F(LoginServiceTests, TriesSixTimesAndAgainWhenTheNetworkReturns) {
    const Annalo::CapturedLog log;
    const std::exception_ptr errors[] = {
        std::make_exception_ptr(NoResponseError("away")),
        std::make_exception_ptr(Halcy::Api::NoApiResponseException("away")),
        Refused<InternalErrorException>(),
        Refused<LoginTokenExpiredException>(),
        std::make_exception_ptr(TimeoutError("late")),
        std::make_exception_ptr(NoResponseError("away for good")),
    };
    _authenticator->Errors.assign(std::begin(errors), std::end(errors));
    // Asked before the login has begun, this waits for the result of the first run.
    auto early = _login->WaitForLoginAsync({});
    _login->StartLogin(_turn.Token());
    // Neither this call nor the network event starts a second run: the service already has its
    // run, and Begin() isn't reached while the state is LoggingIn.
    _login->StartLogin(_turn.Token());
    _network->Changed.Raise(true);
    _game.Step(40);
    // An attempt lasts 1 s and the waits are 1, 2, 5, 7 and 10 s: the first ends at 1, so the
    // second starts at 2, ends at 3, and the third starts at 5. The sixth starts at 30 and ends at
    // 31, which is the reported duration.
    EXPECT_THAT(_authenticator->Attempts, ElementsAre(0, 2, 5, 11, 19, 30));
    EXPECT_EQ(_login->State(), LoginState::Failed);
    EXPECT_EQ(Outcome<LoginStatus>(early.State()).Value().Exception, errors[5]);
    EXPECT_EQ(Outcome<LoginStatus>(_login->WaitForLoginAsync({}).State()).Value().Exception, errors[5]);

    _network->Changed.Raise(false);
    EXPECT_EQ(_login->State(), LoginState::Failed);
    // Comes at 40 s, before the single attempt that is due at 46 s, 15 s after the run failed. The
    // errors are used up, so this attempt succeeds.
    _network->Changed.Raise(true);
    auto late = _login->WaitForLoginAsync({});
    EXPECT_FALSE(late.IsFinished());
    _game.Step(1.1);
    EXPECT_TRUE(Outcome<LoginStatus>(late.State()).Value().IsSuccessful());
    EXPECT_TRUE(_login->IsLoggedIn());
    EXPECT_THAT(_reports->Lines, ElementsAre("failure after 31", "success after 1"));
}

TEST_F(LoginServiceTests, WhoIsShutOutIsNotTriedAgain) {
    const Annalo::CapturedLog log;
    // All refusals go through one service. StartLogin() begins only the first round. In the later
    // ones it does nothing, and the network event starts the run, because the state is still
    // Failed from the round before.
    for (const auto& refusal : {Refused<UserIsBannedException>(), Refused<UserIsDeletedException>(500),
                                Refused<UnsupportedClientVersionException>()}) {
        // Just one error, so an unwanted second attempt would succeed and show in the state as
        // well as in the count.
        _authenticator->Errors = {refusal};
        _authenticator->Attempts.clear();
        _login->StartLogin(_turn.Token());
        _network->Changed.Raise(true);
        _game.Step(1.1);
        Window::Current().Pause();
        Window::Current().Resume();
        // Finished at once with the old refusal, as EnsureLoginAsync() begins nothing after a
        // final error.
        EXPECT_EQ(Outcome<LoginStatus>(_login->EnsureLoginAsync({}).State()).Value().Exception, refusal);
        // Twenty minutes are longer than the longest pause of 600 s, so a planned attempt would
        // have come by now.
        for (int minute = 0; minute < 20; minute++) {
            _game.StepFrame(60);
        }
        EXPECT_EQ(_authenticator->Attempts.size(), 1u) << Describe(refusal);
        EXPECT_EQ(_login->State(), LoginState::Failed);
    }
}

TEST_F(LoginServiceTests, OneBadAnswerCostsASecond) {
    const Annalo::CapturedLog log;
    for (const auto& error : {
             Refused<UserServiceApiException>(500),
             Refused<UserServiceApiException>(404),
             Refused<UserServiceApiException>(429),
             std::make_exception_ptr(UserServiceApiResponseException({.StatusCode = 403})),
             std::make_exception_ptr(Halcy::Api::InvalidApiResponseException({}, "a page")),
             std::make_exception_ptr(InvalidServerResponseException("no token")),
         }) {
        _authenticator->Errors = {error};
        _authenticator->Attempts.clear();
        // From the second round on, the lost session is what starts the login: the failure raised
        // below finds the player logged in without a session. In the first round that event comes
        // while the login is running and changes nothing.
        _authenticator->IsLost = true;
        _login->StartLogin(_turn.Token());
        _scope->Resolve<AuthorizationFailureSource>()->Failed().Raise(LoginStatus::Failure(error));
        // Room for two attempts and the wait between them: 1 + 1 + 1 s.
        _game.Step(3.3);
        EXPECT_EQ(_authenticator->Attempts.size(), 2u) << Describe(error);
        EXPECT_TRUE(_login->IsLoggedIn());
        // A session that has lasted a minute is replaced at once, as the next case expects.
        _game.StepFrame(60);
    }
}

TEST_F(LoginServiceTests, GoesOnEverMoreSeldomAndAtOnceWhenThePlayerAsks) {
    const Annalo::CapturedLog log;
    // More errors than the test can use up. Declined terms aren't retried within a run, so each
    // run makes one attempt and then pauses.
    _authenticator->Errors.assign(1000, Refused<ConsentDeclinedException>());
    _login->StartLogin(_turn.Token());
    for (int second = 0; second < 1800; second++) {
        _game.StepFrame(1);
    }
    auto& attempts = _authenticator->Attempts;
    // The pauses double from 15 s up to the limit: 15, 30, 60, 120, 240, 480, 600. With 1 s for
    // each attempt they start at about 0, 16, 47, 108, 229, 470, 951 and 1552 s, and the next
    // would come after the 1800 s are over.
    ASSERT_EQ(attempts.size(), 8u);
    EXPECT_NEAR(attempts[1], 16, 1);
    EXPECT_NEAR(attempts[7] - attempts[6], 601, 4);

    attempts.clear();
    // Doesn't wait for the pause to end: it cancels it and makes a single attempt, which fails as
    // well.
    auto asked = _login->EnsureLoginAsync({});
    EXPECT_FALSE(asked.IsFinished());
    _game.Step(1.1);
    EXPECT_TRUE(Outcome<LoginStatus>(asked.State()).Value().IsFailed());
    Window::Current().Pause();
    _authenticator->Errors.clear();
    // Coming back to the game starts a full run, and with no errors left its first attempt
    // succeeds.
    Window::Current().Resume();
    _game.Step(1.1);
    EXPECT_EQ(attempts.size(), 2u);
    EXPECT_TRUE(_login->IsLoggedIn());
}

TEST_F(LoginServiceTests, ASessionThatIsLostInPlayIsReplaced) {
    _login->StartLogin(_turn.Token());
    _game.Step(1.1);
    const auto failures = _scope->Resolve<AuthorizationFailureSource>();
    int told = 0;
    const auto failed = _login->AuthorizationFailed().Subscribe([&](const LoginStatus&) { told++; });
    failures->Failed().Raise(LoginStatus::Failure(std::make_exception_ptr(NoResponseError("away"))));
    EXPECT_TRUE(_login->IsLoggedIn()) << "The next call renews it.";
    _authenticator->IsLost = true;
    // The first failure starts the new login, and the others find it running, so there are two
    // attempts in all. Listeners still hear of each failure, the harmless one before included,
    // which makes four.
    for (int call = 0; call < 3; call++) {
        failures->Failed().Raise(LoginStatus::Canceled());
        EXPECT_EQ(_login->State(), LoginState::LoggingIn);
    }
    auto waiting = _login->WaitForLoginAsync({});
    _game.Step(1.1);
    EXPECT_TRUE(Outcome<LoginStatus>(waiting.State()).Value().IsSuccessful());
    EXPECT_EQ(_authenticator->Attempts.size(), 2u);
    EXPECT_EQ(told, 4);
}

TEST_F(LoginServiceTests, SessionsThatAreLostAtOnceAreReplacedEverMoreSeldom) {
    const auto failures = _scope->Resolve<AuthorizationFailureSource>();
    bool isRefused = true;
    // Loses each new session while the service is still announcing it. The state is already
    // LoggedIn by then, so the failure starts the next login from within the event.
    const auto refusing = _login->LoggedIn().Subscribe([&](const LoginStatus&) {
        if (isRefused) {
            _authenticator->IsLost = true;
            failures->Failed().Raise(LoginStatus::Canceled());
        }
    });
    _login->StartLogin(_turn.Token());
    for (int second = 0; second < 600; second++) {
        _game.StepFrame(1);
    }
    auto& attempts = _authenticator->Attempts;
    // The first replacement comes at once, the next after 5, 10, 20 and 40 s, then each after 60
    // s. With 1 s for each attempt that makes about 14 attempts in 600 s.
    ASSERT_GT(attempts.size(), 8u);
    EXPECT_LT(attempts.size(), 16u);
    EXPECT_LE(attempts[1], 2) << "Once it may happen.";
    EXPECT_NEAR(attempts.back() - attempts[attempts.size() - 2], 61, 2);

    isRefused = false;
    // The wait still going on and its attempt take up to 61 s, so the session has lasted over a
    // minute when it is lost below. It therefore no longer counts as new, and 1.1 s are enough to
    // replace it.
    for (int second = 0; second < 130; second++) {
        _game.StepFrame(1);
    }
    ASSERT_TRUE(_login->IsLoggedIn());
    attempts.clear();
    _authenticator->IsLost = true;
    failures->Failed().Raise(LoginStatus::Canceled());
    _game.Step(1.1);
    EXPECT_TRUE(_login->IsLoggedIn()) << "The last one was good for a while.";
}

TEST_F(LoginServiceTests, AListenerThatFailsTakesTheLoginFromNobody) {
    const auto broken = _login->LoggedIn().Subscribe([](const LoginStatus&) { throw IoError("broken"); });
    bool isTold = false;
    const auto other = _login->LoggedIn().Subscribe([&](const LoginStatus&) { isTold = true; });
    auto waiting = _login->WaitForLoginAsync({});
    _login->StartLogin(_turn.Token());
    _game.Step(1.1);
    // The exception ends up among the reported errors instead of breaking off Complete(), which
    // still has to tell the second listener and those who wait.
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : broken"));
    EXPECT_TRUE(isTold);
    EXPECT_TRUE(_login->IsLoggedIn());
    EXPECT_TRUE(Outcome<LoginStatus>(waiting.State()).Value().IsSuccessful());
}

TEST_F(LoginServiceTests, CancellingEndsTheRunAndDisposingTheWaits) {
    CancellationSource own;
    auto mine = _login->WaitForLoginAsync(own.Token());
    auto others = _login->WaitForLoginAsync({});
    _login->StartLogin(_turn.Token());
    // Ends only the wait that was given this token. The login and the other wait go on.
    own.Cancel();
    EXPECT_EQ(mine.Status(), TaskStatus::Cancelled);
    _turn.Cancel();
    // A cancelled run goes back to NotLoggedIn without a result: nothing is reported to analytics,
    // and the other wait stays open until Dispose() cancels it.
    EXPECT_EQ(_login->State(), LoginState::NotLoggedIn);
    EXPECT_FALSE(others.IsFinished());
    EXPECT_THAT(_reports->Lines, IsEmpty());
    _login->Dispose();
    EXPECT_EQ(others.Status(), TaskStatus::Cancelled);
}

}  // namespace Kavo::Core
