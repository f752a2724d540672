/*
 * Tests the helpers for time limits, addresses, message ids, validation, JSON answers and retries.
 * The tests about time share a fixture whose clock only moves when a test advances it, so they can
 * check the moments just before and at a limit without real waiting. The others are plain tests,
 * several of them driven by tables of cases.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Streams/Delays/ResettableDelay.h"
#include "Libraries/Corbel.V6/Utils/CorbelAddress.h"
#include "Libraries/Corbel.V6/Utils/MessageHistory.h"
#include "Libraries/Corbel.V6/Utils/SuspendableClock.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"
#include "Libraries/Corbel.V6/Utils/Validation.h"

namespace Corbel::V6 {

using testing::HasSubstr;

class TimeTests : public testing::Test {
protected:
    // Runs when the test's own variables are gone. A coroutine that is still alive by now would
    // wait for something that never comes.
    ~TimeTests() override {
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }
    // An operation that ends when the test says so, or when it is cancelled and heeds that.
    Task<int> Work(CancellationToken token) {
        // Each call replaces the source and the token, so a test always steers its latest
        // operation. The tests rely on the action being called before Execute() returns.
        _work = std::make_shared<CompletionSource<int>>();
        _token = token;
        return _heedsItsToken ? CancelledBy(_work, token) : _work->Task();
    }

    // Serves both as the clock and as the source of delays, so that the two can't drift apart.
    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    Ref<CompletionSource<int>> _work;
    CancellationToken _token;
    // If false, the work ignores its token and ends only through `_work`.
    bool _heedsItsToken = true;
};

class TimeoutExecutorTests : public TimeTests {
protected:
    Task<int> Execute(CancellationToken token = {}) {
        return _executor->Execute(
            "Connect", [this](CancellationToken limited) { return Work(limited); }, Seconds(5), token);
    }
    static std::string ErrorOf(const Task<int>& task) { return Describe(Settle(task).Error()); }

    Ref<TimeoutExecutor> _executor = Make<TimeoutExecutor>(std::make_shared<CorbelLoggerFactory>(), _clock);
};

TEST_F(TimeoutExecutorTests, WhatEndsInTimeEndsAsItIs) {
    auto running = Execute();
    // Just short of the limit of 5 s, so the token must still be untouched.
    _clock->Advance(Seconds(4.9));
    EXPECT_FALSE(_token.IsCancelled());
    _work->TryComplete(7);
    EXPECT_EQ(Settle(running).Value(), 7);
    // The end of the call cancels the token, even after a success.
    EXPECT_TRUE(_token.IsCancelled());

    running = Execute();
    _work->TryFail(std::make_exception_ptr(IoError("lost")));
    EXPECT_EQ(ErrorOf(running), "IOException : lost");
    running = Execute();
    // Neither the caller nor the time limit has cancelled here, so it is reported as unexpected.
    _work->TryCancel();
    EXPECT_THAT(ErrorOf(running), HasSubstr("UnexpectedCancellationException"));
}

TEST_F(TimeoutExecutorTests, WhatIsLateIsCancelledAndThenLeftAlone) {
    auto running = Execute();
    _clock->Advance(Seconds(5));
    EXPECT_THAT(ErrorOf(running), HasSubstr("TimeoutException : Connect timed out ---> OperationCanceled"));

    _heedsItsToken = false;
    running = Execute();
    // Lies between the limit at 5 s and the end of the wait at 6 s. A result that comes in this
    // second still counts.
    _clock->Advance(Seconds(5.9));
    EXPECT_FALSE(running.IsFinished());
    _work->TryComplete(7);
    EXPECT_EQ(Settle(running).Value(), 7);
    running = Execute();
    _clock->Advance(Seconds(6));
    // No inner error this time, as the work hasn't ended and there is nothing to report from it.
    EXPECT_EQ(ErrorOf(running), "TimeoutException : Connect timed out");
    // Lets the abandoned work end, or the fixture would find its coroutine still alive.
    _work->TryComplete(7);
}

TEST_F(TimeoutExecutorTests, TheCallersCancellationIsNoTimeout) {
    CancellationSource cancelling;
    auto running = Execute(cancelling.Token());
    cancelling.Cancel();
    EXPECT_TRUE(Settle(running).IsCancelled());
    // A token that was cancelled beforehand gives the same outcome as one cancelled on the way.
    EXPECT_TRUE(Settle(Execute(cancelling.Token())).IsCancelled());
}

TEST_F(TimeTests, APausedClockHoldsUpItsTimeLimits) {
    auto clock = Make<SuspendableClock>(_clock);
    auto executor = Make<SuspendableTimeoutExecutor>(_clock, clock);
    auto execute = [&](double seconds) {
        return executor->Execute(
            [this](CancellationToken token) -> Task<> {
                // Drops the result of the work. The task is passed as a parameter, so the
                // coroutine owns it and needs nothing from the lambda.
                return [](Task<int> work) -> Task<> { co_await work; }(Work(token));
            },
            Seconds(seconds), {});
    };
    auto running = execute(10);
    _clock->Advance(Seconds(5));
    executor->Pause();
    _clock->Advance(Seconds(4));
    // Must not move the start of the pause from 5 s to 9 s, or the clock would say 9 below.
    executor->Pause();
    _clock->Advance(Seconds(3));
    EXPECT_EQ(clock->Time(), Seconds(5));
    executor->Resume();
    // A second resume must not take the pause of 7 s off again.
    executor->Resume();
    _clock->Advance(Seconds(4.9));
    EXPECT_EQ(clock->Time(), Seconds(9.9));
    EXPECT_FALSE(running.IsFinished());
    // Real time is now 17 s, which is the limit of 10 s plus the pause of 7 s.
    _clock->Advance(Seconds(0.1));
    EXPECT_EQ(Describe(Settle(running).Error()), "TimeoutException : Operation has been timed out");
    EXPECT_TRUE(_token.IsCancelled());

    running = execute(10);
    _work->TryComplete(1);
    EXPECT_TRUE(Settle(running).IsCompleted());
    // With no time at all, the work is started but can't finish before the limit.
    EXPECT_TRUE(Settle(execute(0)).IsFailed());
}

TEST_F(TimeTests, AResetDelayStartsOver) {
    auto delay = Make<ResettableDelay>(_clock, _clock, Seconds(10));
    // A reset before any wait must do no harm.
    delay->Reset();
    auto first = delay->Delay({});
    auto second = delay->Delay({});
    _clock->Advance(Seconds(6));
    // Moves the end for both waits from 10 s to 16 s. The next steps look at 15.9 s and at 16 s.
    delay->Reset();
    _clock->Advance(Seconds(9.9));
    EXPECT_FALSE(first.IsFinished());
    _clock->Advance(Seconds(0.1));
    EXPECT_TRUE(first.IsFinished() && second.IsFinished());

    CancellationSource cancelling;
    // A delay of zero means that it never ends by itself, only by cancellation.
    auto endless = Make<ResettableDelay>(_clock, _clock, TimeSpan::zero())->Delay(cancelling.Token());
    _clock->Advance(Seconds(1000));
    EXPECT_FALSE(endless.IsFinished());
    cancelling.Cancel();
    EXPECT_EQ(endless.Status(), TaskStatus::Cancelled);
    EXPECT_THROW(Make<ResettableDelay>(_clock, _clock, Seconds(-1)), ArgumentError);
}

TEST(CorbelAddress, NamesItsSchemeOrAPortThatTells) {
    struct Case {
        std::string Address;
        std::string Result;
    };
    // The expected text is a part of either the resulting address or the error message, as the
    // loop puts both into the same variable.
    for (const auto& [address, result] : {
             Case{"HTTPS://Server.Example/Some/Path", "https://server.example/some/path"},
             Case{"server.example:443/Path", "https://server.example/Path"},
             Case{"server.example:80", "http://server.example"},
             Case{"server.example", "Port or protocol is required"},
             Case{"server.example:8080?token=secret", "Can't derive protocol from port '8080'"},
             Case{"ws://server.example", "Invalid scheme: ws"},
             Case{"http://a://b", "Unexpected '://' found"},
         }) {
        std::string text;
        try {
            text = ConvertToUri(address).Text();
        } catch (const ArgumentError& error) {
            text = error.Message();
        }
        EXPECT_THAT(text, HasSubstr(result));
        // The query of the address with port 8080 must not show up in the message.
        EXPECT_EQ(text.find("secret"), std::string::npos);
    }
    // Slashes at the start and at the end are shortened, but not removed.
    EXPECT_EQ(NormalizePath("//a///b/c/"), "/a/b/c/");
}

TEST(MessageHistory, KeepsTheLastIds) {
    // Room for two ids, so the third one pushes out "a".
    MessageHistory history(2);
    for (const auto* id : {"a", "b", "c"}) {
        history.Add(id);
    }
    EXPECT_FALSE(history.Contains("a"));
    EXPECT_TRUE(history.Contains("b") && history.Contains("c"));
    EXPECT_EQ(CorbelMessage("text", {{"message-id", "7"}}).Text(), "Message[id=7, payload=text]");
    // Without a "message-id" header, each message gets an id of its own.
    EXPECT_NE(CorbelMessage("text").Id, CorbelMessage("text").Id);
}

TEST(Validation, NamesTheField) {
    struct Case {
        std::optional<std::string> Value;
        std::string Problem;
    };
    for (const auto& [value, problem] : {Case{std::nullopt, "Field 'socketSession' is null"},
                                         Case{" \t", "Field 'socketSession' is blank"}, Case{"7", ""}}) {
        // Stays empty if nothing is thrown, which is what the last case expects.
        std::string text;
        try {
            NotBlank(value, "socketSession");
        } catch (const CorbelValidationException& error) {
            text = error.Message();
        }
        EXPECT_EQ(text, problem);
    }
    // Two empty ids are equal and pass. The next line shows that upper and lower case matter.
    TenantIdEquals("", "");
    EXPECT_THROW(TenantIdEquals("a", "A"), CorbelValidationException);
}

TEST(CorbelHttpClient, ReadsJsonWithinTheAttempt) {
    // Answers each attempt with the next body, until one is accepted.
    struct Client : ICorbelHttpClient {
        Task<CorbelHttpResponse<>> SendAsync(HttpRequest, CheckBody check, CancellationToken) override {
            // The first two bodies make the check throw, one for being empty and one for being
            // broken JSON. This shows that a client learns of bad content while it can still try
            // again.
            for (const auto* body : {"", "[", "[1,2]"}) {
                try {
                    check(body);
                    // The header repeats the body, so the test can tell which attempt the response
                    // came from.
                    return ReadyTask(CorbelHttpResponse<>{body, {{"X-Try", body}}});
                } catch (const CorbelContentHttpException& error) {
                    Refused.push_back(error.Message());
                }
            }
            return ReadyTask(CorbelHttpResponse<>());
        }
        Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest, IsWhole, CancellationToken) override {
            return ReadyTask(CorbelHttpResponse<>());
        }
        std::vector<std::string> Refused;
    } client;
    // The cast is needed because the client's own SendAsync() hides the template of the same name
    // in the interface.
    auto response = Settle(static_cast<ICorbelHttpClient&>(client).SendAsync<std::vector<int>>({}, {})).Value();
    EXPECT_THAT(response.Content, testing::ElementsAre(1, 2));
    EXPECT_EQ(response.Headers.Get("X-Try"), "[1,2]");
    EXPECT_THAT(client.Refused, testing::ElementsAre("Empty content received", HasSubstr("Can't deserialize")));
}

TEST(NotRetryableExceptions, AreFoundAnywhereInTheChain) {
    auto status = [](int code) {
        return std::make_exception_ptr(CorbelStatusHttpException("Get", "http://a/?b", code));
    };
    // Nests a status in a list of failed attempts, always next to a 500, which alone allows a
    // retry.
    auto attempts = [&](int code) {
        return std::make_exception_ptr(CorbelRetryHttpException("All 2 retries failed", {status(code), status(500)}));
    };
    // The 503 lies two levels deep, inside the retry error within the authorization error, and
    // still decides the answer.
    EXPECT_TRUE(IsNotRetryableException(std::make_exception_ptr(AuthServiceException("Authorization", attempts(503)))));
    EXPECT_TRUE(IsNotRetryableException(
        std::make_exception_ptr(TransportInvalidRequestException(TransportType::WebSocket, "refused"))));
    EXPECT_FALSE(IsNotRetryableException(attempts(500)));
    EXPECT_FALSE(IsNotRetryableException(nullptr));
}

}  // namespace Corbel::V6
