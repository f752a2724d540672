#pragma once

#include "Libraries/EventStream/EventStorage.h"

namespace EventStream {

// The events of all users on this device, a folder each. One call at a time; who comes meanwhile waits. All ends on a
// worker.
class UserEventStorage final : public Object {
public:
    // For events of nobody.
    static constexpr auto NoUser = "_NULL";

    explicit UserEventStorage(Ref<const EventStreamConfig> config) : _config(std::move(config)) {}

    // As EventStorage::AddAsync.
    Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines);
    Task<std::optional<JsonLineEventsBatch>> GetBatchAsync(std::string userId);
    Task<> RemoveAsync(JsonLineEventsBatch batch);

    // There was too much: the oldest batch is gone.
    Event<BatchFile>& BatchEvicted() { return _batchEvicted; }

    // When all is stored: the next stream may use the folder. What comes later fails.
    Task<> CloseAsync();

private:
    // With the storage open.
    Task<AsyncLock::Hold> EnterAsync();
    Task<Ref<EventStorage>> OpenAsync(std::string userId);
    Task<> LimitSizeAsync();

    const Ref<const EventStreamConfig> _config;
    Event<BatchFile> _batchEvicted;
    AsyncLock _turn;
    AsyncLock::Hold _folderTurn;
    OrderedMap<std::string, Ref<EventStorage>> _users;
    bool _isOpen = false;
    bool _isClosed = false;
};

}  // namespace EventStream
