/*
 * Sends one request per row through the decorator and compares ServerTime afterwards with the hour
 * the row expects: 9 if the answer's date was taken, 8 if it was ignored.
 */
#include "Kavo/Core/Network/ServerTimeDecorator.h"

#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

using namespace Veltrano::Http;

namespace {

// Answers with a finished task, so the test can read the outcome without stepping the game.
struct Answering final : Object, IHttpService {
    explicit Answering(HttpResponse answer) : Answer(std::move(answer)) {}
    Task<HttpResponse> GetStringResponseAsync(HttpRequest, CancellationToken) override { return ReadyTask(Answer); }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest, CancellationToken) override { return {}; }
    void Dispose() override {}
    HttpResponse Answer;
};

}  // namespace

// The device believes that it is 8:00.
TEST(ServerTimeDecoratorTests, OnlyWhatTheServerSaysNowSetsTheClock) {
    const std::string nine = "Mon, 05 Jan 2026 09:00:00 GMT";
    // The second row also shows that header names match in lower case. "some" counts as a cached
    // answer, and "at nine" can't be parsed.
    for (const auto& [answer, hour] : std::initializer_list<std::pair<HttpResponse, int>>{
             {{200, {{"Date", nine}}}, 9},
             {{404, {{"date", nine}, {"age", "0"}}}, 9},
             {{200, {{"Date", nine}, {"Age", "12"}}}, 8},
             {{200, {{"Date", nine}, {"Age", "some"}}}, 8},
             {{503, {{"Date", nine}}}, 8},
             {{200, {{"Date", "at nine"}}}, 8},
             {{200, {}}, 8},
         }) {
        // A new game for each row, because the third expects 8:00 again after two rows that set
        // 9:00.
        const TestGame game;
        const auto service = Make<ServerTimeDecorator>(Make<Answering>(answer), game.Clock);
        const auto response = service->GetStringResponseAsync({}, {});
        EXPECT_EQ(Outcome<HttpResponse>(response.State()).Value().StatusCode, answer.StatusCode);
        // 1'767'600'000 is 8:00 UTC on that day; hour 9 adds 3600 seconds.
        EXPECT_EQ(ServerTime::UnixSeconds(), 1'767'600'000 + (hour - 8) * 3600) << answer.StatusCode;
    }
}

}  // namespace Kavo::Core
