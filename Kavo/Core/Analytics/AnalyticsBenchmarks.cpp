/*
 * Times how long SendEvent() holds the calling thread, with a real event stream that stores under
 * a temporary folder and an HTTP service that answers 503. Stubs stand in for the seed, the server
 * and the login, while context, dispatcher and sender are the classes the game uses. Only the loop
 * over the state is timed, so setup and teardown don't count.
 */
#include <benchmark/benchmark.h>

#include "Base/SystemClock.h"
#include "Kavo/Core/Analytics/AnalyticsContext.h"
#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/AnalyticsSender.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/EventStream/TypedHalcyEventStream.h"
#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace Kavo::Core {
namespace {

struct NoSeed final : IUserSegmentSeed {
    int Value() override { return 29; }
    int KnownValue() const noexcept override { return 29; }
};

struct NoServer final : EventStream::IHttpService {
    Task<Veltrano::Http::HttpResponse> GetStringResponseAsync(HttpRequest, CancellationToken) override {
        // The reply is ready at once, so no network delay gets into the run, and its status tells
        // the stream that the upload failed.
        return ReadyTask(Veltrano::Http::HttpResponse{.StatusCode = 503});
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest, CancellationToken) override { return {}; }
    void Dispose() override {}
};

// Measures what an event costs the main thread. A worker does the rest beside it.
void SendEvent(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "kavo-events";
    const auto login = Make<TestLogin>();
    const auto clock = Make<SystemClock>();
    const auto server = std::make_shared<NoServer>();
    const auto context = Make<AnalyticsContext>(login, std::make_shared<NoSeed>());
    const auto stream = Make<EventStream::TypedHalcyEventStream>(
        EventStream::EventStreamConfig{.BaseUrl = "http://nowhere",
                                       .HttpService = server,
                                       .AuthHttpService = server,
                                       .UserIdSource = [] { return "0123456789abcdef0123456789abcdef"; },
                                       .AuthorizedFlagSource = [] { return true; },
                                       .Enrichment = {"Phone", "Kavo", "1.0.0.1234", "Android", "14"},
                                       .Clock = clock,
                                       .Delays = Make<Delays>(),
                                       .FileSystem = Make<Halcy::FileSystem::StandardFileSystem>(),
                                       .StorageBaseDir = folder,
                                       .StorageTurn = std::make_shared<AsyncLock>()});
    const auto dispatcher = Make<AnalyticsEventDispatcher>(stream, context, login, clock);
    dispatcher->Initialize();
    // Has to come before the loop: a dispatcher that still waits for a login only buffers. Of
    // 20,000 events it would keep the last 256 and drop 19,744, and the loop would time that
    // instead of the stream.
    login->Succeed("anna");
    const Ref<IAnalyticsSender> sender = Make<AnalyticsSender>(AnalyticsSender::PlayersType, dispatcher, context);
    for (auto _ : state) {
        sender->SendEvent(UiActionEventData{"Lobby", "Play"});
    }
    // The dispatcher goes first, because its Dispose() may still hand waiting events to the
    // stream.
    dispatcher->Dispose();
    stream->Dispose();
    // Workers may still be using files in the folder, so it is removed only once they are quiet,
    // and the next run doesn't find this run's events.
    Workers::WaitUntilQuiet();
    std::filesystem::remove_all(folder);
}
// As many events as an hour of play sends.
BENCHMARK(SendEvent)->Iterations(20'000);

}  // namespace
}  // namespace Kavo::Core
