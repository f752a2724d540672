#pragma once

#include <filesystem>
#include <optional>

#include "Libraries/Annalo/SyncFileTarget.h"

namespace TestAutomation {

using namespace Base;

// One run of a test program: its id, and the errors that the game logs meanwhile.
class EndToEndSessionService : public Object {
public:
    explicit EndToEndSessionService(std::filesystem::path logsPath) : _logsPath(std::move(logsPath)) {}
    ~EndToEndSessionService() override;

    const std::optional<std::string>& CurrentSessionId() const { return _sessionId; }
    // Refuses an id that could not be part of a file's name.
    static void CheckId(const std::string& sessionId);
    // Returns the session's id, which is a new one if `sessionId` is empty. From now on only errors are logged, for
    // this session.
    std::string StartSession(std::string sessionId);
    // Ends the session. Errors are still written to its file until another one starts.
    void ResetSession();
    std::string GetCurrentSessionLogs() const;
    // The file to which the errors are written, not always at once. Earlier sessions of the same id have files of their
    // own.
    const std::filesystem::path& LogFile() const { return _logFile; }

private:
    class MemoryTarget;

    void CloseFile();

    std::filesystem::path _logsPath;
    std::optional<std::string> _sessionId;
    std::filesystem::path _logFile;
    Ref<MemoryTarget> _memory;
    Ref<Annalo::SyncFileTarget> _file;
};

}  // namespace TestAutomation
