#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Takes events at once and stores them on a worker, all waiting ones together. Now and then it wakes the sender. Events
// that couldn't be stored wait for the next waking, as retrying at once would spin on a full disk.
class ObjectEventStream final : public Object {
public:
    ObjectEventStream(Ref<IUserEventStorage> storage, Ref<IBatchSender> sender, Ref<const EventStreamConfig> config)
        : _storage(std::move(storage)), _sender(std::move(sender)), _config(std::move(config)) {}

    void Created() override;

    // Ends when the event is stored, and fails if the first attempt does. Any thread may call it.
    Task<> WriteAsync(Ref<TypedEventBase> event, std::string userId);

    // Stores the events that it still holds, and then lets another stream use the folder.
    void Dispose() override;

private:
    // The events that came since the last save began.
    struct Round {
        OrderedMap<std::string, std::vector<Ref<TypedEventBase>>> Events;
        CompletionSource<> Stored;
    };

    void OnWakeUp();
    Task<> WakeUpAsync();
    Task<> EndAsync();
    Task<> SaveNowAsync();
    // Has to be called under the mutex.
    void StartSaving();
    Task<> SaveAsync();
    Ref<Round> TakeRound();
    void Complete(TypedEventBase& event) const;
    void Write(const std::vector<Ref<TypedEventBase>>& events, std::vector<std::string>& lines) const;
    Task<> StoreAsync();
    Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines) const;

    const Ref<IUserEventStorage> _storage;
    const Ref<IBatchSender> _sender;
    const Ref<const EventStreamConfig> _config;
    Subscription _wakeUp;

    std::mutex _mutex;
    Ref<Round> _next = std::make_shared<Round>();
    Task<> _saving = ReadyTask();
    bool _isSaving = false;
    bool _hasUnsaved = false;
    bool _isEnded = false;

    // The lines to be stored, by user. Only the running save uses them.
    OrderedMap<std::string, Ref<std::vector<std::string>>> _lines;
};

}  // namespace EventStream
