/*
 * Hands log entries to tests as text, by two routes. Lines up to Warn go straight to the
 * LineTarget of a CapturedLog, while errors go through ErrorTarget to CapturedErrors. Both routes
 * build their text with LineOf, so the lines look alike.
 */
#include "Libraries/Annalo/Testing/CapturedLog.h"

#include <gtest/gtest.h>

#include "Base/Testing/CapturedErrors.h"
#include "Libraries/Annalo/CommonTargets.h"

namespace Annalo {

static std::string LineOf(const Entry& entry) {
    // The level is used as an index, so Levels must list its names in the order of the enum.
    return std::string(LogLevels::Levels[static_cast<std::size_t>(entry.Level)]) + "|" + std::string(entry.Tag) + "|" +
           std::string(entry.Message) + (entry.Exception ? " --> " + Describe(entry.Exception) : "");
}

namespace {

class ErrorTarget : public Target {
    void Write(const Entry& entry, const IFormatter&) override { CapturedErrors::Report(LineOf(entry)); }
    void Write(std::string_view) override {}
};

// Installed before the first test, so that errors are noticed in whatever log a test sets up.
class Errors : public testing::Environment {
    void SetUp() override {
        AddCommonTarget({LogLevel::Error, LogLevel::Fatal, std::make_shared<ErrorTarget>()});
        LogManager::Init(std::make_shared<LogConfig>(std::make_shared<NullFormatter>()));
    }
};

// Runs while statics are initialized, so before main starts the tests. GoogleTest owns the
// environment and deletes it.
const auto* const errors = testing::AddGlobalTestEnvironment(new Errors());

}  // namespace

// Gets errors through CapturedErrors, and all other lines as a target of the log.
class CapturedLog::LineTarget : public Target, public CapturedErrors {
public:
    void Write(const Entry& entry, const IFormatter&) override { Take(LineOf(entry)); }
    void Write(std::string_view) override {}
};

CapturedLog::CapturedLog(LogLevel from)
    : _config(LogManager::Default()->Config()), _target(std::make_shared<LineTarget>()) {
    // Ends at Warn, because errors already arrive through CapturedErrors and would otherwise be
    // taken twice.
    const TargetConfig lines = {from, LogLevel::Warn, _target};
    _config->Configure([&](LogConfig::Targets& targets) { targets.push_back(lines); });
    AddCommonTarget(lines);
}

CapturedLog::~CapturedLog() {
    RemoveCommonTarget(_target);
    // A test may have installed another configuration since the constructor ran, so the target is
    // removed from both. If they are the same, the second round finds nothing to erase.
    for (const auto& config : {_config, LogManager::Default()->Config()}) {
        config->Configure([this](LogConfig::Targets& targets) {
            std::erase_if(targets, [this](const TargetConfig& target) { return target.Output == _target; });
        });
    }
}

std::vector<std::string> CapturedLog::Lines() const {
    return _target->Lines();
}

}  // namespace Annalo
