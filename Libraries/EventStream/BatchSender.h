#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Uploads the batches of the current user, then those of nobody, oldest first; another user's wait for him to come
// back. It stops at the first that fails: the next pass begins with that one.
class BatchSender final : public Object, public IBatchSender {
public:
    BatchSender(Ref<IUserEventStorage> storage, Ref<IHalcyEventSender> sender, Ref<const EventStreamConfig> config)
        : _storage(std::move(storage)), _sender(std::move(sender)), _config(std::move(config)) {}

    // Runs a pass, or joins the one that runs.
    Task<bool> FlushAsync() override;
    // Cuts off the upload in flight: its batch stays, and is sent again under the same id.
    Task<> EndAsync() override;

private:
    enum class Result : std::uint8_t { Nothing, Failed, Sent, LastSent };

    Task<bool> SendAllAsync();
    Task<Result> SendAsync(std::string userId, bool isAuthorized);
    void Tell(EventStage stage, const JsonLineEventsBatch& batch, bool isAuthorized,
              const std::exception_ptr& exception = nullptr) const;
    // Counted for the batch that fails now; a restart begins anew.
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
