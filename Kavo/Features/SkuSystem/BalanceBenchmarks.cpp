/*
 * Times BalanceService::Increase() against a real SQLite file. The storage, registry, context and
 * listener are set up once, outside the timed loop, and the folder with the database is removed at
 * the end.
 */
#include <benchmark/benchmark.h>

#include "Base/SystemClock.h"
#include "Kavo/Core/DataProvider/DataProviderFactory.h"
#include "Kavo/Core/Storage/KeyValueStorage.h"
#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"
#include "Kavo/Features/SkuSystem/BalanceContext.h"
#include "Kavo/Features/SkuSystem/BalanceService.h"

namespace Kavo::Features::SkuSystem {

// Measures a change with its transaction on the disk, and a listener that hears of it.
static void ChangeBalance(benchmark::State& state) {
    // The process id keeps runs at the same time from sharing a database.
    const auto folder = std::filesystem::temp_directory_path() / ("kavo-balance-" + std::to_string(::getpid()));
    {
        auto storage = Make<KeyValueStorage>(Make<SqliteDatabase>(folder / "state.db"), Make<SystemClock>());
        auto registry = Make<SkuRegistry>();
        // Coins are registered before the service is built, and the result is held until the loop
        // is over.
        auto owner = registry->RegisterSku(SkuId::Coins, "wallet");
        auto context = Make<BalanceContext>();
        auto balances =
            Make<BalanceService>(registry, Make<DataProviderFactory>(storage, Make<EventBus>()), storage, context);
        int told = 0;
        auto changed = balances->BalanceChanged().Subscribe([&](SkuId, int, int) { told++; });
        for (auto _ : state) {
            // Made anew for each change and ended with the iteration, so its cost is part of the
            // measured time.
            auto scope = context->CreateContext("Benchmark", BalanceMovementConsts::ActionUse);
            balances->Increase(SkuId::Coins, 1);
        }
        // Keeps the compiler from dropping the counter, which nothing else reads.
        benchmark::DoNotOptimize(told);
        storage->Close();
    }
    // Comes after the inner block, so the storage is closed and the objects that use it are
    // released before the files go.
    std::filesystem::remove_all(folder);
}
BENCHMARK(ChangeBalance);

}  // namespace Kavo::Features::SkuSystem
