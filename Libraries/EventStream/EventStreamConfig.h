#pragma once

#include "Base/AsyncLock.h"
#include "Libraries/Halcy.FileSystem/IFileSystem.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace EventStream {

using namespace Base;
using Halcy::FileSystem::IFileSystem;
using Halcy::FileSystem::Path;
using Veltrano::Http::IHttpService;

// What the device and the game fill in for events that leave it empty.
struct EnrichmentContext {
    std::optional<std::string> DeviceName;
    std::optional<std::string> GameClientName;
    std::optional<std::string> GameClientVersion;
    std::optional<std::string> OsName;
    std::optional<std::string> OsVersion;
};

// What a host sets up a stream with. The functions are called on any thread.
struct EventStreamConfig {
    // Of the collecting service.
    std::string BaseUrl;
    Ref<IHttpService> HttpService;
    // The one that sends the session's token along.
    Ref<IHttpService> AuthHttpService;
    // Empty without a user.
    std::function<std::string()> UserIdSource;
    std::function<bool()> AuthorizedFlagSource;
    EnrichmentContext Enrichment;

    Ref<IClock> Clock;
    Ref<IDelays> Delays;
    Ref<IFileSystem> FileSystem;
    Path StorageBaseDir;
    // Whoever has it uses the folder. A stream keeps it until all that it was given is stored, and the next waits.
    Ref<AsyncLock> StorageTurn;

    std::int64_t StorageSizeLimitInBytes = 32 << 20;
    // From here on the open file of a user becomes a batch.
    std::int64_t CumulativeStorageFileSizeLimitInBytes = 64 << 10;
    TimeSpan BatchLifetime = std::chrono::days(90);
    TimeSpan BatchSenderWakeupPeriod = std::chrono::seconds(10);
    std::size_t UserIdMaxLength = 64;
    // Larger events are dropped; 0 lets all through.
    std::size_t EventSizeLimitInBytes = 0;

    // Events of these types are dropped.
    std::set<std::string> BlackList;
    // Events of one type in a second, on average; what is above is dropped. 0 for no limit.
    double RateLimitPerSecond = 0;
    std::map<std::string, double> CustomRateLimits;
    int RateLimitMovingAvgSecondsCount = 5;
    TimeSpan RateLimitShortCircuitWaitTime = std::chrono::seconds(2);

    // How often the service may refuse a batch with one of these codes before it is given up; 0 for ever.
    int BrokenBatchSendRetries = 0;
    std::set<int> BrokenBatchErrorCodes = {400};
};

}  // namespace EventStream
