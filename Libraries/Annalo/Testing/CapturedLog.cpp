#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Annalo {

class CapturedLog::LineTarget : public Target {
public:
    void Write(const Entry& entry, const IFormatter&) override {
        Write(std::string(LogLevels::Levels[static_cast<std::size_t>(entry.Level)]) + "|" + std::string(entry.Tag) +
              "|" + std::string(entry.Message) + (entry.Exception ? " --> " + Describe(entry.Exception) : ""));
    }
    void Write(std::string_view line) override {
        const std::lock_guard lock(_mutex);
        _lines.emplace_back(line);
    }
    std::vector<std::string> Lines() const {
        const std::lock_guard lock(_mutex);
        return _lines;
    }

private:
    mutable std::mutex _mutex;
    std::vector<std::string> _lines;
};

CapturedLog::CapturedLog() : _target(std::make_shared<LineTarget>()) {
    if (!LogManager::Default()->Config()->IsEnabled()) {
        LogManager::Init(std::make_shared<LogConfig>(std::make_shared<NullFormatter>()));
    }
    _config = LogManager::Default()->Config();
    _config->Configure(
        [this](LogConfig::Targets& targets) { targets.push_back({LogLevel::Info, LogLevel::Fatal, _target}); });
}

CapturedLog::~CapturedLog() {
    _config->Configure([this](LogConfig::Targets& targets) {
        std::erase_if(targets, [this](const TargetConfig& target) { return target.Output == _target; });
    });
}

std::vector<std::string> CapturedLog::Lines() const {
    return _target->Lines();
}

}  // namespace Annalo
