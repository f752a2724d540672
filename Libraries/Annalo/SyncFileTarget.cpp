/*
 * Appends lines to a C file under a lock, as several threads may log at once. An empty _file means
 * that opening failed or that Close was called, and Write and Flush then do nothing.
 */
#include "Libraries/Annalo/SyncFileTarget.h"

namespace Annalo {

SyncFileTarget::SyncFileTarget(Ref<const IFormatter> formatter, const std::filesystem::path& logFilePath,
                               bool autoFlush)
    : Target(std::move(formatter)), _file(nullptr, &std::fclose), _autoFlush(autoFlush) {
    // Taking an error code keeps create_directories from throwing.
    std::error_code ignored;
    std::filesystem::create_directories(logFilePath.parent_path(), ignored);
    _file.reset(std::fopen(logFilePath.c_str(), "we"));
}

void SyncFileTarget::Write(std::string_view content) {
    const std::lock_guard lock(_mutex);
    if (_file) {
        std::fwrite(content.data(), 1, content.size(), _file.get());
        if (_autoFlush) {
            std::fflush(_file.get());
        }
    }
}

void SyncFileTarget::Flush() {
    const std::lock_guard lock(_mutex);
    if (_file) {
        std::fflush(_file.get());
    }
}

void SyncFileTarget::Close() {
    const std::lock_guard lock(_mutex);
    // Closing also writes out what is still buffered. A second call finds no file and does
    // nothing.
    _file.reset();
}

}  // namespace Annalo
