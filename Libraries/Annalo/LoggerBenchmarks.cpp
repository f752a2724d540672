/*
 * Measures the cost of one log call in three cases: no target takes the level, a target ignores
 * the entry, and a target has it formatted. Each benchmark first installs its own configuration
 * through UseLog, and the shared Log follows it, so the loops time nothing but the call.
 */
#include <benchmark/benchmark.h>

#include "Libraries/Annalo/Annalo.h"
#include "Libraries/Annalo/LineFormatter.h"

namespace Annalo {
namespace {

class Dropping : public Target {
    // Overrides the overload for entries, so the formatter is never asked for a text.
    void Write(const Entry&, const IFormatter&) override {}
    void Write(std::string_view) override {}
};
class Formatting : public Target {
    // The inherited overload for entries formats and then calls this. DoNotOptimize keeps the
    // compiler from treating the text as unused.
    void Write(std::string_view text) override { benchmark::DoNotOptimize(text.data()); }
};

const ClassLogger Log("Benchmarks");

void UseLog(Ref<Target> target) {
    auto config = std::make_shared<LogConfig>(std::make_shared<LineFormatter>(
        std::make_shared<DefaultCategoryFormatter>(std::make_shared<LogCategoryRegistrar>()), LineEnding::CRLF));
    config->Configure(
        [&](LogConfig::Targets& targets) { targets.push_back({LogLevel::Info, LogLevel::Fatal, std::move(target)}); });
    LogManager::Init(std::move(config));
}

void DisabledLine(benchmark::State& state) {
    UseLog(std::make_shared<Dropping>());
    for (auto _ : state) {
        Log->Debug("A line that nobody wants to read");
    }
}
BENCHMARK(DisabledLine);

void DroppedLine(benchmark::State& state) {
    UseLog(std::make_shared<Dropping>());
    for (auto _ : state) {
        Log->Info("A line that somebody wants to read");
    }
}
BENCHMARK(DroppedLine);

void FormattedLine(benchmark::State& state) {
    UseLog(std::make_shared<Formatting>());
    for (auto _ : state) {
        Log->Info("A line that somebody wants to read");
    }
}
BENCHMARK(FormattedLine);

}  // namespace
}  // namespace Annalo
