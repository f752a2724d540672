#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <mutex>

#include "Libraries/Annalo/Target.h"

namespace Annalo {

// A file that starts empty. If it can't be opened, its lines are dropped: a game must not fail for want of a log.
class SyncFileTarget : public Target {
public:
    SyncFileTarget(Ref<const IFormatter> formatter, const std::filesystem::path& logFilePath, bool autoFlush);

    using Target::Write;
    void Write(std::string_view content) override;
    void Flush() override;
    // Later lines are dropped. Loggers keep their targets for good, and so would the file stay open.
    void Close();

private:
    std::mutex _mutex;
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> _file;
    bool _autoFlush;
};

}  // namespace Annalo
