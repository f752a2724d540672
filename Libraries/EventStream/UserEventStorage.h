#pragma once

#include "Libraries/EventStream/EventStorage.h"

namespace EventStream {

// The events of all users on this device, a folder each. All ends on a worker.
class UserEventStorage final : public Object, public IUserEventStorage {
public:
    // For events of nobody.
    static constexpr auto NoUser = "_NULL";

    explicit UserEventStorage(Ref<const EventStreamConfig> config) : _config(std::move(config)) {}

    Task<bool> AddAsync(std::string userId, Ref<std::vector<std::string>> lines) override;
    Task<std::optional<JsonLineEventsBatch>> GetBatchAsync(std::string userId) override;
    Task<> RemoveAsync(JsonLineEventsBatch batch) override;
    // The next stream may use the folder.
    Task<> CloseAsync() override;

private:
    // With the storage open.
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
