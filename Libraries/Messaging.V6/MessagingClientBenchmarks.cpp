#include <benchmark/benchmark.h>

#include "Base/SystemClock.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"
#include "Libraries/Messaging.V6/MessagingClientFactory.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Messaging::V6 {
namespace {

// The game makes this client while it builds the lobby on the same thread, so it has to take less than 1 ms.
void MakeClient(benchmark::State& state) {
    const auto clock = Make<SystemClock>();
    const auto delays = Make<Delays>();
    const auto http = Veltrano::Http::HttpServiceBuilder(clock, delays).Build();
    const auto device = std::make_shared<TestDevice>();
    std::vector<Task<>> endings;
    for (auto _ : state) {
        const auto factory = Make<MessagingClientFactory>(
            ClientHost{.Clock = clock, .Delays = delays, .Http = http, .Network = device, .Application = device}, http,
            [](CancellationToken) { return ReadyTask(OrderedMap<std::string, std::string>()); });
        const auto client = factory->Create({.ServiceUrl = "http://127.0.0.1:1"}, Make<MessagingSubscriptions>());
        state.PauseTiming();
        endings.push_back(client->DisposeAsync());
        Workers::WaitUntilQuiet();
        state.ResumeTiming();
    }
    http->Dispose();
}
BENCHMARK(MakeClient)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace Messaging::V6
