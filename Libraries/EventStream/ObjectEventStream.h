#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Takes events at once and stores them on a worker, all that have come in one go; wakes the sender now and then. What
// could not be stored is kept and tried again at the next waking: at once, it would spin on a full disk.
class ObjectEventStream final : public Object {
public:
    ObjectEventStream(Ref<IUserEventStorage> storage, Ref<IBatchSender> sender, Ref<const EventStreamConfig> config)
        : _storage(std::move(storage)), _sender(std::move(sender)), _config(std::move(config)) {}

    void Created() override;

    // Ends when the event is stored, or fails with the first try. Any thread.
    Task<> WriteAsync(Ref<TypedEventBase> event, std::string userId);

    // What it holds is still stored; then the folder is free for another stream.
    void Dispose() override;

private:
    // What came since the last store began.
    struct Round {
        OrderedMap<std::string, std::vector<Ref<TypedEventBase>>> Events;
        CompletionSource<> Stored;
    };

    void OnWakeUp();
    Task<> WakeUpAsync();
    Task<> EndAsync();
    Task<> SaveNowAsync();
    // Under the mutex.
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

    // Of each user; only the one that saves touches them.
    OrderedMap<std::string, Ref<std::vector<std::string>>> _lines;
};

}  // namespace EventStream
