/*
 * Lets a new log file take over from the open one, and reads back the files of its folder.
 * `current` points to the target that is open, and `currentMutex` guards it. The constructor
 * closes the old target, has the base class open the file, and only then enters itself. Dispose(),
 * which the destructor calls too, takes it out again.
 */
#include "Kavo/Core/Logging/DisposableSyncFileTarget.h"

#include "Base/Files.h"

namespace Kavo::Core {

static std::mutex currentMutex;
static DisposableSyncFileTarget* current = nullptr;

// Closes the log that is open before it opens its own file, which may be the same.
DisposableSyncFileTarget::DisposableSyncFileTarget(Ref<const Annalo::IFormatter> formatter,
                                                   const std::filesystem::path& logFilePath, bool autoFlush)
    : SyncFileTarget((CloseOpenLogFile(), std::move(formatter)), logFilePath, autoFlush),
      _logFileDirectory(logFilePath.parent_path()) {
    const std::lock_guard lock(currentMutex);
    current = this;
}

DisposableSyncFileTarget::~DisposableSyncFileTarget() {
    DisposableSyncFileTarget::Dispose();
}

void DisposableSyncFileTarget::CloseOpenLogFile() {
    const std::lock_guard lock(currentMutex);
    // The replaced target stays with its owner; it is closed here, not destroyed.
    if (auto* open = std::exchange(current, nullptr)) {
        open->Close();
    }
}

void DisposableSyncFileTarget::Dispose() {
    const std::lock_guard lock(currentMutex);
    // A target that was replaced before must not clear the entry of its successor.
    if (current == this) {
        current = nullptr;
    }
    Close();
}

std::vector<std::string> DisposableSyncFileTarget::GetLastLogs(std::int32_t count) {
    // Lines still in the buffer would be missing from the file that is read below.
    Flush();
    std::vector<std::pair<UtcTime, Files::Path>> files;
    for (auto& file : Files::List(_logFileDirectory)) {
        // std::move() is only a cast here. The path moves inside emplace_back(), after its time
        // has been read.
        files.emplace_back(Files::LastWrite(file), std::move(file));
    }
    std::stable_sort(files.begin(), files.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    // Never grows the list: with 2 files, a count of 5 gives 2, and a count of -1 gives 0.
    files.resize(std::min(files.size(), static_cast<std::size_t>(std::max(count, 0))));
    std::vector<std::string> logs;
    for (const auto& [time, file] : files) {
        try {
            logs.push_back(Files::Read(file));
        } catch (const IoError&) {
            logs.emplace_back();
        }
    }
    return logs;
}

}  // namespace Kavo::Core
