#pragma once

#include "Libraries/EventStream/EventStorage.h"

namespace EventStream {

// The stored events of all users, each in a folder of his own. All calls end on a worker.
class UserEventStorage final : public Object, public IUserEventStorage {
public:
    // The user id under which events without a user are stored.
    static constexpr auto NoUser = "_NULL";

    explicit UserEventStorage(Ref<const EventStreamConfig> config) : _config(std::move(config)) {}

    Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines) override;
    Task<std::optional<JsonLineEventsBatch>> GetBatchAsync(std::string userId) override;
    Task<> RemoveAsync(JsonLineEventsBatch batch) override;
    // Waits until all is stored, and lets the next stream use the folder.
    Task<> CloseAsync() override;

private:
    // Waits for its turn and opens the storage if it isn't open yet.
    Task<AsyncLock::Hold> EnterAsync();
    Task<Ref<EventStorage>> OpenAsync(std::string userId);
    Task<> LimitSizeAsync();
    Task<> RemoveAsync(Ref<EventStorage> owner, JsonLineEventsBatch batch) const;

    const Ref<const EventStreamConfig> _config;
    AsyncLock _turn;
    AsyncLock::Hold _folderTurn;
    OrderedMap<std::string, Ref<EventStorage>> _users;
    bool _isOpen = false;
    bool _isClosed = false;
};

}  // namespace EventStream
