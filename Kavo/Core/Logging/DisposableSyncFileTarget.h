#pragma once

#include "Kavo/Core/Logging/ILogsProvider.h"
#include "Libraries/Annalo/SyncFileTarget.h"

namespace Kavo::Core {

// A log file. Support reports can read it back, with the other files of its folder. One is open at a time: a new one
// closes the one before, which then drops its lines. The game does not install it by itself.
class DisposableSyncFileTarget : public Object, public Annalo::SyncFileTarget, public ILogsProvider {
public:
    explicit DisposableSyncFileTarget(const std::filesystem::path& logFilePath)
        : DisposableSyncFileTarget(nullptr, logFilePath, false) {}
    DisposableSyncFileTarget(Ref<const Annalo::IFormatter> formatter, const std::filesystem::path& logFilePath,
                             bool autoFlush);
    ~DisposableSyncFileTarget() override;

    static void CloseOpenLogFile();

    void Dispose() override;
    // The newest files of the folder, the newest first; an empty text for one that can't be read.
    std::vector<std::string> GetLastLogs(std::int32_t count) override;

private:
    std::filesystem::path _logFileDirectory;
};

}  // namespace Kavo::Core
