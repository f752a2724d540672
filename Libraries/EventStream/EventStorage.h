#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// The stored events of one user. They lie in a folder with an open file, to which new events are appended line by line,
// and closed files, the batches:
//
//     current_123e4567-e89b-42d3-a456-426614174000
//     batch_123e4567-e89b-42d3-a456-426614174000_134120592000000000
//
// The owner must call one function at a time. All of them end on a worker.
class EventStorage final : public Object {
public:
    EventStorage(Path folder, std::string userId, Ref<const EventStreamConfig> config)
        : _folder(std::move(folder)), _userId(std::move(userId)), _config(std::move(config)) {}

    // Takes over the files of an earlier run.
    Task<> OpenAsync();

    // Stores the lines and removes them from the list. After a failure, the list holds what wasn't stored. True if the
    // open file became a batch.
    Task<bool> AddAsync(Ref<std::vector<std::string>> lines);

    // The oldest batch. If there is none, the open file becomes one. Empty if no events are stored.
    Task<std::optional<JsonLineEventsBatch>> GetBatchAsync();
    // Deletes the batch. Gives the error if its file couldn't be deleted, else null.
    Task<std::exception_ptr> RemoveAsync(BatchFile batch);
    // The file's events; empty if it can't be read.
    Task<std::string> ReadAsync(Path file);

    std::int64_t Size() const;
    const BatchFile* OldestBatch() const { return _batches.empty() ? nullptr : &_batches.front(); }

private:
    Task<> AppendAsync(std::string lines);
    Task<> CutAsync(Path file, std::int64_t size);
    // Makes the open file a batch. If it can't be moved, it stays open.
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
    // The size of the open file's complete lines.
    std::int64_t _openSize = 0;
    // Whether a failed write may have left half a line at the end of the open file.
    bool _hasTail = false;
    // The closed files, the oldest first.
    std::vector<BatchFile> _batches;
};

}  // namespace EventStream
