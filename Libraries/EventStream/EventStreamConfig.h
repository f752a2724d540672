#pragma once

#include "Base/AsyncLock.h"
#include "Libraries/EventStream/HalcyEventStreamObserver.h"
#include "Libraries/EventStream/TypedEventStateObserver.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace EventStream {

using Veltrano::Http::IHttpService;

// Uploads batches. A batch that fails stays, and is sent again under the same id.
class IHalcyEventSender {
public:
    virtual ~IHalcyEventSender() = default;
    virtual Task<> SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken token) = 0;
};

// Stores events until they are sent. It handles one call at a time, and the others wait.
class IUserEventStorage {
public:
    virtual ~IUserEventStorage() = default;
    // Stores the lines and removes them from the list. After a failure, the list holds what wasn't stored. True if a
    // batch is full.
    virtual Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines) = 0;
    // The user's oldest batch; empty if no events are stored.
    virtual Task<std::optional<JsonLineEventsBatch>> GetBatchAsync(std::string userId) = 0;
    virtual Task<> RemoveAsync(JsonLineEventsBatch batch) = 0;
    // Waits until all events are stored. Later calls fail.
    virtual Task<> CloseAsync() = 0;
};

// Decides when stored events are uploaded.
class IBatchSender {
public:
    virtual ~IBatchSender() = default;
    // Uploads what is stored. True if nothing is left. It never fails.
    virtual Task<bool> FlushAsync() = 0;
    virtual Task<> EndAsync() = 0;
};

// Values for events whose sender left them empty.
struct EnrichmentContext {
    std::optional<std::string> DeviceName;
    std::optional<std::string> GameClientName;
    std::optional<std::string> GameClientVersion;
    std::optional<std::string> OsName;
    std::optional<std::string> OsVersion;
};

// Everything that the app decides about a stream. The functions may be called on any thread.
struct EventStreamConfig {
    // The address of the collecting service.
    std::string BaseUrl;
    Ref<IHttpService> HttpService;
    // The HTTP service that adds the session's token to each request.
    Ref<IHttpService> AuthHttpService;
    // The current user's id; empty if nobody is logged in.
    std::function<std::string()> UserIdSource;
    std::function<bool()> AuthorizedFlagSource;
    EnrichmentContext Enrichment;

    Ref<IClock> Clock;
    Ref<IDelays> Delays;
    Ref<IFileSystem> FileSystem;
    Path StorageBaseDir;
    // The lock on the storage folder. A stream holds it until all its events are stored; the next stream waits for it.
    Ref<AsyncLock> StorageTurn;

    std::int64_t StorageSizeLimitInBytes = 32 << 20;
    // When a user's open file has reached this size, it becomes a batch.
    std::int64_t CumulativeStorageFileSizeLimitInBytes = 64 << 10;
    TimeSpan BatchLifetime = std::chrono::days(90);
    TimeSpan BatchSenderWakeupPeriod = std::chrono::seconds(10);
    std::size_t UserIdMaxLength = 64;
    // Events that are larger are dropped; 0 for no limit.
    std::size_t EventSizeLimitInBytes = 0;

    // Events of these types are dropped.
    std::set<std::string> BlackList;
    // Events of a type are dropped while more than this come each second, on average; 0 for no limit.
    double RateLimitPerSecond = 0;
    std::map<std::string, double> CustomRateLimits;
    int RateLimitMovingAvgSecondsCount = 5;
    TimeSpan RateLimitShortCircuitWaitTime = std::chrono::seconds(2);

    // Replacements for the stream's own parts. Each may be empty.
    Ref<IHalcyEventSender> EventSender;
    Ref<IUserEventStorage> EventStorage;
    Ref<IBatchSender> BatchSender;

    // Raises events about what the stream does. If it is empty, the stream makes one.
    Ref<HalcyEventStreamObserver> Observer;
    // Follows each single event; may be empty.
    Ref<TypedEventStateObserver> States;

    // How often the service may refuse a batch with one of the BrokenBatchErrorCodes before the batch is dropped; 0: it
    // is never dropped.
    int BrokenBatchSendRetries = 0;
    std::set<int> BrokenBatchErrorCodes = {400};
    // The header that carries the batch's id.
    std::string RequestIdHeaderName = "Request_Id";
};

}  // namespace EventStream
