#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <mutex>

#include "Libraries/Annalo/Target.h"

namespace Annalo {

// Writes to a file, which is emptied first. If it can't be opened, its lines are dropped, because the game must run
// without a log, too.
class SyncFileTarget : public Target {
public:
    SyncFileTarget(Ref<const IFormatter> formatter, const std::filesystem::path& logFilePath, bool autoFlush);

    using Target::Write;
    void Write(std::string_view content) override;
    void Flush() override;
    // Closes the file and drops all later lines. Without this the file would stay open, because loggers never let go of
    // their targets.
    void Close();

private:
    std::mutex _mutex;
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> _file;
    bool _autoFlush;
};

}  // namespace Annalo
