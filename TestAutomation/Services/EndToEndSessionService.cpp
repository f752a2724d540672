/*
 * Sends the game's errors to a file and to memory, for one test session at a time. A start
 * installs a new log configuration with both targets. A reset gives up the id and the text in
 * memory but leaves the file open for late errors, until the next start or the destructor closes
 * it.
 */
#include "TestAutomation/Services/EndToEndSessionService.h"

#include "Base/Guid.h"
#include "Libraries/Annalo/LineFormatter.h"
#include "Libraries/Annalo/LogConfig.h"
#include "Libraries/Annalo/LogManager.h"

namespace TestAutomation {

// Keeps the formatted errors as one text. The lock lets one thread log while another asks for the
// text, which is why Text returns a copy. Without the second `using`, the override would hide the
// other overloads of Write.
class EndToEndSessionService::MemoryTarget : public Annalo::Target {
public:
    using Target::Target;
    using Target::Write;
    void Write(std::string_view content) override {
        const std::lock_guard lock(_mutex);
        _text += content;
    }
    std::string Text() const {
        const std::lock_guard lock(_mutex);
        return _text;
    }

private:
    mutable std::mutex _mutex;
    std::string _text;
};

EndToEndSessionService::~EndToEndSessionService() {
    CloseFile();
}

void EndToEndSessionService::CloseFile() {
    if (_file) {
        _file->Close();
    }
}

void EndToEndSessionService::CheckId(const std::string& sessionId) {
    // The length 2 is given because a plain literal would end before its zero byte and let that
    // through. An id of 100 bytes passes, one of 101 does not.
    if (sessionId.find_first_of(std::string_view("/\0", 2)) != std::string::npos || sessionId.size() > 100) {
        throw ArgumentError("session_id", "It becomes part of a file's name: at most 100 letters, and no '/'.");
    }
}

std::string EndToEndSessionService::StartSession(std::string sessionId) {
    if (_sessionId) {
        throw InvalidOperationError("Previous session was not stopped");
    }
    // Comes before any change, so a refused id leaves no session behind and the next start can go
    // ahead.
    CheckId(sessionId);
    _sessionId = sessionId.empty() ? Guid::New().Text() : std::move(sessionId);

    using namespace Annalo;
    const auto registrar = std::make_shared<LogCategoryRegistrar>();
    const auto formatter =
        std::make_shared<LineFormatter>(std::make_shared<DefaultCategoryFormatter>(registrar), LineEnding::CRLF);
    const auto now =
        std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch());
    // The id `run1` at second 1700000000 gives `logs_run1_1700000000.log`.
    _logFile = _logsPath / ("logs_" + *_sessionId + "_" + std::to_string(now.count()) + ".log");
    CloseFile();
    _file = std::make_shared<SyncFileTarget>(formatter, _logFile, false);
    _memory = std::make_shared<MemoryTarget>(formatter);
    const auto config = std::make_shared<LogConfig>(formatter, registrar);
    config->Configure([&](LogConfig::Targets& targets) {
        targets.push_back({LogLevel::Error, LogLevel::Fatal, _file});
        targets.push_back({LogLevel::Error, LogLevel::Fatal, _memory});
    });
    config->Configure(LogLevel::Error, LogLevel::Fatal);
    LogManager::Init(config);
    return *_sessionId;
}

void EndToEndSessionService::ResetSession() {
    if (!_sessionId) {
        throw InvalidOperationError("There is no session to reset.");
    }
    // The last errors matter most, so they have to be in the file now.
    _file->Flush();
    _sessionId.reset();
    _memory = nullptr;
}

std::string EndToEndSessionService::GetCurrentSessionLogs() const {
    return _memory ? _memory->Text() : "";
}

}  // namespace TestAutomation
