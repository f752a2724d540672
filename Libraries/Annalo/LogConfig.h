#pragma once

#include <atomic>
#include <functional>
#include <vector>

#include "Base/Errors.h"
#include "Libraries/Annalo/LogCategoryRegistrar.h"
#include "Libraries/Annalo/Target.h"

namespace Annalo {

struct TargetConfig {
    LogLevel MinLevel;
    LogLevel MaxLevel;
    Ref<Target> Output;

    bool SupportsLevel(LogLevel level) const { return MinLevel <= level && level <= MaxLevel; }
};

// Which levels are logged, and to which targets. Loggers on all threads see a change with their next message; only one
// thread at a time may make changes. The levels follow the targets until Configure(min, max) fixes them.
class LogConfig {
public:
    using Targets = std::vector<TargetConfig>;

    explicit LogConfig(Ref<const IFormatter> formatter, Ref<const LogCategoryRegistrar> registrar = nullptr);

    void Configure(LogLevel min, LogLevel max);
    // Copies the list of targets, lets `edit` change it, and puts it in place of the old one. Messages that are being
    // written meanwhile still go to the old one.
    void Configure(const std::function<void(Targets&)>& edit);
    void SetEnabled(bool isEnabled) { _isEnabled = isEnabled; }

    bool IsEnabled() const { return _isEnabled; }
    // Throws an exception for an unknown level.
    bool IsLogEnabled(LogLevel level, std::int64_t category) const {
        if (!_isEnabled.load(std::memory_order_relaxed)) {
            return false;
        }
        const auto index = static_cast<std::uint32_t>(level);
        if (index >= LogLevels::Count) {
            throw ArgumentError("level", "There is no such log level.");
        }
        return (_levels.load(std::memory_order_relaxed) >> index & 1U) != 0 && _registrar->IsEnabled(category);
    }
    Ref<const Targets> TargetConfigs() const { return _targets; }
    const LogCategoryRegistrar& CategoryRegistrar() const { return *_registrar; }

    // Gives the entry to each target that wants its level, in their order.
    void Write(const Entry& entry) const;

private:
    Ref<const IFormatter> _formatter;
    Ref<const LogCategoryRegistrar> _registrar;
    std::atomic<Ref<const Targets>> _targets = std::make_shared<const Targets>();
    // One bit for each enabled level.
    std::atomic<std::uint8_t> _levels = 0;
    std::atomic<bool> _isEnabled = true;
    bool _areLogLevelsConfiguredByTargets = true;
};

}  // namespace Annalo
