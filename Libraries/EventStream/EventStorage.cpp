/*
 * Keeps events as lines of JSON in one open file, which is renamed to a batch once it is full or
 * its events are asked for. OpenAsync() comes first: it rebuilds the list of batches from the file
 * names and repairs what an earlier run left open. AddAsync() appends to the open file,
 * GetBatchAsync() reads the oldest batch without removing it, and RemoveAsync() deletes it when
 * the caller is done. The recorded size of the open file covers whole lines only, so anything
 * beyond it can be cut off.
 */
#include "Libraries/EventStream/EventStorage.h"

#include "Base/ParseNumber.h"
#include "Libraries/Annalo/Annalo.h"

namespace EventStream {

using Halcy::FileSystem::FileWriteMode;

static const Annalo::ClassLogger Log("EventStorage");

namespace {

// Counts from 1601, as Windows file times do. The clock's ticks are added as they are, so they
// must be 100 nanoseconds long like those of the constant.
std::int64_t FileTime(UtcTime time) {
    constexpr std::int64_t from1601To1970 = 116'444'736'000'000'000;
    return time.time_since_epoch().count() + from1601To1970;
}

// Drops lines that aren't JSON, which power cuts leave behind. The service refuses a whole batch for one of them, and
// all later batches would wait behind it.
std::string WithoutBrokenLines(std::string_view text) {
    std::string whole;
    while (!text.empty()) {
        const auto line = text.substr(0, text.find('\n'));
        // The last line may lack its line break. For a rest of "ab" the line has 2 characters, and
        // min() keeps the step at 2 instead of 3, which would pass the end.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        boost::system::error_code error;
        // Valid JSON that isn't an object, such as a bare number, is dropped too, and so is an
        // empty line.
        if (boost::json::parse(line, error).is_object() && !error) {
            whole.append(line) += '\n';
        } else {
            Log->Warn("A broken line was left out of a batch.");
        }
    }
    return whole;
}

}  // namespace

Task<> EventStorage::OpenAsync() {
    co_await _config->FileSystem->CreateDirectoryAsync(_folder);
    const auto oldest = FileTime(_config->Clock->UtcNow() - _config->BatchLifetime);
    for (const auto& file : _config->FileSystem->EnumerateFiles(_folder, "batch_*")) {
        auto batch = Describe(file);
        // The time comes from the file's name, not from the file system, so copying or touching a
        // file doesn't make it younger.
        if (batch && batch->Size > 0 && batch->Created >= oldest) {
            Insert(std::move(*batch));
        } else {
            Log->Warn("An old or unreadable batch is deleted: " + file.filename().string());
            co_await DeleteAsync(file);
        }
    }
    for (const auto& file : _config->FileSystem->EnumerateFiles(_folder, "current_*")) {
        // A full disk or a power cut leaves half a line, and the next event would be appended to it.
        const auto text = co_await _config->FileSystem->ReadAllBytesAsync(file);
        // Without any line break rfind() gives npos, and adding 1 wraps it to 0, so the whole file
        // counts as broken. For a whole line of 10 bytes with its break and 4 bytes of a second
        // one, the size is 10 and the 4 bytes are cut.
        const auto size = text.rfind('\n') + 1;
        if (size < text.size()) {
            co_await CutAsync(file, size);
        }
        if (_openFile.empty()) {
            _openFile = file;
            _openSize = size;
        } else if (size == 0) {
            co_await DeleteAsync(file);
        } else {
            // An earlier run left more than one open file. Only one stays open, so this one becomes a batch.
            co_await CloseAsync(file, size);
        }
    }
    if (_openFile.empty()) {
        _openFile = NewOpenFile();
    }
}

// Takes lines out of the shared vector as soon as they are written. If an append throws, the
// caller still holds exactly those that were not stored. The result tells whether a batch was
// made.
Task<bool> EventStorage::AddAsync(Ref<std::vector<std::string>> lines) {
    const auto limit = _config->CumulativeStorageFileSizeLimitInBytes;
    bool isClosed = false;
    while (!lines->empty()) {
        const auto fits = [&](const std::string& chunk, const std::string& line) {
            // The line's own break isn't counted. With a limit of 100 and 60 bytes in the file, a
            // line of 40 fits, the file grows to 101, and the check after the append closes it.
            return _openSize + static_cast<std::int64_t>(chunk.size() + line.size()) <= limit;
        };
        if (_openSize > 0 && !fits("", lines->front())) {
            isClosed |= co_await CloseAsync();
        }
        std::string chunk;
        std::size_t count = 0;
        // Takes at least one line, even one that is longer than the limit, or the outer loop would
        // never end.
        do {
            chunk.append((*lines)[count++]) += '\n';
        } while (count < lines->size() && fits(chunk, (*lines)[count]));
        co_await AppendAsync(std::move(chunk));
        lines->erase(lines->begin(), lines->begin() + static_cast<std::ptrdiff_t>(count));
        if (_openSize > limit) {
            isClosed |= co_await CloseAsync();
        }
    }
    co_return isClosed;
}

Task<> EventStorage::AppendAsync(std::string lines) {
    // An earlier append failed and its remains could not be cut off. They have to go first, or the
    // new line would be joined to half an old one. If cutting fails again, this throws before
    // anything is written.
    if (_hasTail) {
        co_await CutAsync(_openFile, _openSize);
        _hasTail = false;
    }
    const auto size = static_cast<std::int64_t>(lines.size());
    auto written =
        co_await Settled(_config->FileSystem->WriteAllBytesAsync(_openFile, std::move(lines), FileWriteMode::Append));
    if (!written.IsCompleted()) {
        // Cuts off the part that was written, or these events would arrive twice.
        _hasTail = !(co_await Settled(CutAsync(_openFile, _openSize))).IsCompleted();
        _config->Observer->WriteError().RaiseReporting(_openFile, written.Error());
        // Thrown on so that AddAsync() doesn't erase lines that were not stored.
        written.Rethrow();
    }
    _openSize += size;
}

Task<> EventStorage::CutAsync(Path file, std::int64_t size) {
    // A first append can fail before the file exists, and then there is nothing to cut.
    if (_config->FileSystem->FileExists(file)) {
        co_await _config->FileSystem->TruncateFileAsync(std::move(file), static_cast<std::uint64_t>(size));
    }
}

Task<bool> EventStorage::CloseAsync() {
    // A file with remains of a failed append isn't closed, as they would end up in the batch. On
    // false the open file stays in use.
    if (_hasTail || !co_await CloseAsync(_openFile, _openSize)) {
        co_return false;
    }
    _openFile = NewOpenFile();
    _openSize = 0;
    co_return true;
}

Task<bool> EventStorage::CloseAsync(Path file, std::int64_t size) {
    BatchFile batch{.Guid = Guid::New(), .Created = FileTime(_config->Clock->UtcNow()), .Size = size};
    // Describe() reads the id and the time back from this name after a restart, so both must
    // change together.
    batch.File = _folder / ("batch_" + batch.Guid.Text() + "_" + Text::From(batch.Created));
    auto moved = co_await Settled(_config->FileSystem->MoveFileAsync(file, batch.File));
    if (!moved.IsCompleted()) {
        Log->Error("The events of a file can't be made a batch.", moved.Error());
        _config->Observer->MoveError().RaiseReporting(file, moved.Error());
        co_return false;
    }
    _config->Observer->BatchFull().RaiseReporting(batch);
    Insert(std::move(batch));
    co_return true;
}

Task<std::optional<JsonLineEventsBatch>> EventStorage::GetBatchAsync() {
    // The open file is closed only when no batch is waiting, so nothing is left behind it and the
    // batch can be marked as the last.
    const bool isLast = _batches.empty() && _openSize > 0 && co_await CloseAsync();
    while (!_batches.empty()) {
        // A copy, because the list may change while the file is being read, and RemoveAsync()
        // erases this very entry.
        const auto batch = _batches.front();
        if (auto events = WithoutBrokenLines(co_await ReadAsync(batch.File)); !events.empty()) {
            co_return JsonLineEventsBatch{_userId, batch, std::move(events), isLast};
        }
        Log->Error("A batch that can't be read is lost: " + batch.File.filename().string());
        co_await RemoveAsync(batch);
    }
    co_return std::nullopt;
}

Task<std::exception_ptr> EventStorage::RemoveAsync(BatchFile batch) {
    // Leaves the list before the file is deleted, so a file that can't be deleted isn't offered
    // again in this run.
    std::erase_if(_batches, [&](const BatchFile& other) { return other.Guid == batch.Guid; });
    return DeleteAsync(std::move(batch.File));
}

std::int64_t EventStorage::Size() const {
    auto size = _openSize;
    for (const auto& batch : _batches) {
        size += batch.Size;
    }
    return size;
}

Task<std::string> EventStorage::ReadAsync(Path file) {
    for (int attempt = 1;; attempt++) {
        auto text = co_await Settled(_config->FileSystem->ReadAllBytesAsync(file));
        if (text.IsCompleted()) {
            co_return text.Value();
        }
        // After three attempts without a pause the empty text makes GetBatchAsync() give the batch
        // up, so that later ones aren't blocked.
        if (attempt == 3) {
            Log->Warn("A batch could not be read.", text.Error());
            _config->Observer->ReadError().RaiseReporting(file, text.Error());
            co_return "";
        }
    }
}

// A file that can't be deleted is found at the next start and sent again, under the same id.
Task<std::exception_ptr> EventStorage::DeleteAsync(Path file) {
    auto deleted = co_await Settled(_config->FileSystem->DeleteFileAsync(file));
    if (!deleted.IsCompleted()) {
        Log->Warn("A batch could not be deleted.", deleted.Error());
        _config->Observer->DeleteError().RaiseReporting(file, deleted.Error());
    }
    // Nothing is thrown, so a failed deletion doesn't stop OpenAsync() or GetBatchAsync(). Callers
    // who care get the error.
    co_return deleted.Error();
}

// Reads a batch's id and time from its file name; empty for any other file.
std::optional<BatchFile> EventStorage::Describe(const Path& file) const {
    const auto name = file.filename().string();
    const auto guidStart = name.find('_') + 1;
    const auto timeStart = name.find('_', guidStart) + 1;
    // Adding 1 to npos gives 0, so this catches names with fewer than two underscores. For
    // "batch_X_5" the id starts at 6 and the time at 8.
    if (timeStart == 0) {
        return std::nullopt;
    }
    const auto guid = Guid::Parse(std::string_view(name).substr(guidStart, timeStart - guidStart - 1));
    const auto created = ParseNumber<std::int64_t>(std::string_view(name).substr(timeStart));
    if (!guid || guid->IsEmpty() || !created) {
        return std::nullopt;
    }
    return BatchFile{file, *guid, *created, static_cast<std::int64_t>(_config->FileSystem->FileSize(file))};
}

void EventStorage::Insert(BatchFile batch) {
    // Keeps the oldest batch in front, whatever order the files are found in. Batches of the same
    // time stay in the order of insertion.
    const auto place = std::ranges::upper_bound(_batches, batch.Created, {}, &BatchFile::Created);
    _batches.insert(place, std::move(batch));
}

}  // namespace EventStream
