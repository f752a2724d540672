#pragma once

#include "Base/AsyncLock.h"
#include "Libraries/EventStream/HalcyEventStreamObserver.h"
#include "Libraries/EventStream/TypedEventStateObserver.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace EventStream {

using Veltrano::Http::IHttpService;

// Uploads batches. One that fails stays, and is sent again under the same id.
class IHalcyEventSender {
public:
    virtual ~IHalcyEventSender() = default;
    virtual Task<> SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken token) = 0;
};

// Keeps events until they are sent. One call at a time; who comes meanwhile waits.
class IUserEventStorage {
public:
    virtual ~IUserEventStorage() = default;
    // Takes the lines out of the list as they are stored; after a failure the rest is still there. True if a batch is
    // full.
    virtual Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines) = 0;
    // The oldest; empty if there is nothing.
    virtual Task<std::optional<JsonLineEventsBatch>> GetBatchAsync(std::string userId) = 0;
    virtual Task<> RemoveAsync(JsonLineEventsBatch batch) = 0;
    // When all is stored. What comes later fails.
    virtual Task<> CloseAsync() = 0;
};

// Decides when what is uploaded.
class IBatchSender {
public:
    virtual ~IBatchSender() = default;
    // True if nothing is left; never fails.
    virtual Task<bool> FlushAsync() = 0;
    virtual Task<> EndAsync() = 0;
};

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

    // In place of the stream's own parts; each may be empty.
    Ref<IHalcyEventSender> EventSender;
    Ref<IUserEventStorage> EventStorage;
    Ref<IBatchSender> BatchSender;

    // Hears what the stream does; made for it if it is empty.
    Ref<HalcyEventStreamObserver> Observer;
    // Follows each event, if there is one.
    Ref<TypedEventStateObserver> States;

    // How often the service may refuse a batch with one of these codes before it is given up; 0 for ever.
    int BrokenBatchSendRetries = 0;
    std::set<int> BrokenBatchErrorCodes = {400};
    // Carries the batch's id.
    std::string RequestIdHeaderName = "Request_Id";
};

}  // namespace EventStream
