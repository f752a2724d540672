#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// The events of one user on this device: a folder with an open file, to which they are appended, one a line, and with
// closed ones, the batches:
//
//     current_123e4567-e89b-42d3-a456-426614174000
//     batch_123e4567-e89b-42d3-a456-426614174000_134120592000000000
//
// One call at a time: its owner sees to that. All ends on a worker.
class EventStorage final : public Object {
public:
    EventStorage(Path folder, std::string userId, Ref<const EventStreamConfig> config)
        : _folder(std::move(folder)), _userId(std::move(userId)), _config(std::move(config)) {}

    // Takes over what an earlier run left.
    Task<> OpenAsync();

    // Takes the lines out of the list as they are stored; after a failure the rest is still there. True if a batch was
    // closed on the way.
    Task<bool> AddAsync(Ref<std::vector<std::string>> lines);

    // The oldest; without one the open file is closed. Empty if there is nothing.
    Task<std::optional<JsonLineEventsBatch>> GetBatchAsync();
    // Gives what has kept its file from being deleted, or null.
    Task<std::exception_ptr> RemoveAsync(BatchFile batch);
    // What it holds; nothing of what can't be read.
    Task<std::string> ReadAsync(Path file);

    std::int64_t Size() const;
    const BatchFile* OldestBatch() const { return _batches.empty() ? nullptr : &_batches.front(); }

private:
    Task<> AppendAsync(std::string lines);
    Task<> CutAsync(Path file, std::int64_t size);
    // A file that can't be moved stays open.
    Task<bool> CloseAsync();
    Task<bool> CloseAsync(Path file, std::int64_t size);
    Task<std::exception_ptr> DeleteAsync(Path file);
    std::optional<BatchFile> Describe(const Path& file) const;
    void Insert(BatchFile batch);
    Path NewOpenFile() const { return _folder / ("current_" + Guid::New().Text()); }

    const Path _folder;
    const std::string _userId;
    const Ref<const EventStreamConfig> _config;

    Path _openFile;
    // Of its whole lines.
    std::int64_t _openSize = 0;
    // A write that failed may have left a part behind them.
    bool _hasTail = false;
    // Oldest first.
    std::vector<BatchFile> _batches;
};

}  // namespace EventStream
