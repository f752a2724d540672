#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Annalo {

class CapturedLog::Lined : public Target {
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

// Loggers keep the configuration of the moment they are taken, so there is one for all tests of the program.
static const Ref<LogConfig>& Config() {
    static const auto& config = *new Ref<LogConfig>(std::make_shared<LogConfig>(std::make_shared<NullFormatter>()));
    return config;
}
[[maybe_unused]] static const bool isOn = (LogManager::Init(Config()), true);

CapturedLog::CapturedLog() : _target(std::make_shared<Lined>()) {
    Config()->Configure(
        [this](LogConfig::Targets& targets) { targets.push_back({LogLevel::Info, LogLevel::Fatal, _target}); });
}

CapturedLog::~CapturedLog() {
    Config()->Configure([this](LogConfig::Targets& targets) {
        std::erase_if(targets, [this](const TargetConfig& target) { return target.Output == _target; });
    });
}

std::vector<std::string> CapturedLog::Lines() const {
    return _target->Lines();
}

}  // namespace Annalo
