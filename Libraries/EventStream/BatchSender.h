#pragma once

#include "Libraries/EventStream/UserEventStorage.h"

namespace EventStream {

class EventStreamApi;

// Uploads the batches of the current user, then those of nobody, oldest first; another user's wait for him to come
// back. It stops at the first that fails: the next pass begins with that one.
class BatchSender final : public Object {
public:
    BatchSender(Ref<UserEventStorage> storage, Ref<const EventStreamConfig> config);

    // Runs a pass, or joins the one that runs. True if nothing is left; never fails.
    Task<bool> FlushAsync();
    // The service has refused a batch so often that it was given up; says why.
    Event<JsonLineEventsBatch, std::string>& BrokenBatch() { return _brokenBatch; }

    // Cuts off the upload in flight: its batch stays, and is sent again under the same id.
    Task<> EndAsync();

private:
    enum class Result : std::uint8_t { Nothing, Failed, Sent, LastSent };

    Task<bool> SendAllAsync();
    Task<Result> SendAsync(std::string userId, bool isAuthorized);
    // Counted for the batch that fails now; a restart begins anew.
    std::optional<std::string> WhyBroken(const JsonLineEventsBatch& batch, const std::exception_ptr& error);

    const Ref<UserEventStorage> _storage;
    const Ref<const EventStreamConfig> _config;
    const Ref<EventStreamApi> _authenticated;
    const Ref<EventStreamApi> _nonAuthenticated;
    Event<JsonLineEventsBatch, std::string> _brokenBatch;
    CancellationSource _lifetime;

    std::mutex _mutex;
    Task<bool> _pass;
    Guid _refusedBatch;
    int _refusals = 0;
};

}  // namespace EventStream
