#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Uploads the current user's batches, then those without a user, the oldest first. Batches of other users wait until
// they log in again. The first failure ends the pass, and the next one begins with the same batch.
class BatchSender final : public Object, public IBatchSender {
public:
    BatchSender(Ref<IUserEventStorage> storage, Ref<IHalcyEventSender> sender, Ref<const EventStreamConfig> config)
        : _storage(std::move(storage)), _sender(std::move(sender)), _config(std::move(config)) {}

    // Starts a pass, or joins the one that is running.
    Task<bool> FlushAsync() override;
    // Cancels the running upload. Its batch stays, and is sent again under the same id.
    Task<> EndAsync() override;

private:
    enum class Result : std::uint8_t { Nothing, Failed, Sent, LastSent };

    Task<bool> SendAllAsync();
    Task<Result> SendAsync(std::string userId, bool isAuthorized);
    void Tell(EventStage stage, const JsonLineEventsBatch& batch, bool isAuthorized,
              const std::exception_ptr& exception = nullptr) const;
    // Counts how often the service refused this batch, since the app started. Gives the reason to drop it, if there is
    // one.
    std::optional<std::string> WhyBroken(const JsonLineEventsBatch& batch, const std::exception_ptr& error);

    const Ref<IUserEventStorage> _storage;
    const Ref<IHalcyEventSender> _sender;
    const Ref<const EventStreamConfig> _config;
    CancellationSource _lifetime;

    std::mutex _mutex;
    Task<bool> _pass;
    Guid _refusedBatch;
    int _refusals = 0;
};

}  // namespace EventStream
