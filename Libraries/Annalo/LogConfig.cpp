/*
 * Holds the enabled levels as bits for a quick test, and the targets as a list that is replaced as
 * a whole and never changed in place.
 */
#include "Libraries/Annalo/LogConfig.h"

namespace Annalo {

// Both ends are included: Info to Error, 2 to 4, gives binary 11100. If min is above max, no bit
// is set.
static std::uint8_t Bits(LogLevel min, LogLevel max) {
    std::uint8_t bits = 0;
    for (auto i = static_cast<int>(min); i <= static_cast<int>(max); ++i) {
        bits |= 1U << i;
    }
    return bits;
}

LogConfig::LogConfig(Ref<const IFormatter> formatter, Ref<const LogCategoryRegistrar> registrar)
    : _formatter(std::move(formatter)),
      _registrar(registrar ? std::move(registrar) : std::make_shared<const LogCategoryRegistrar>()) {}

void LogConfig::Configure(LogLevel min, LogLevel max) {
    _areLogLevelsConfiguredByTargets = false;
    _levels = Bits(min, max);
}

void LogConfig::Configure(const std::function<void(Targets&)>& edit) {
    auto targets = std::make_shared<Targets>(*TargetConfigs());
    edit(*targets);
    if (_areLogLevelsConfiguredByTargets) {
        std::uint8_t levels = 0;
        for (const auto& target : *targets) {
            levels |= Bits(target.MinLevel, target.MaxLevel);
        }
        // The levels change before the list does. A message in between may pass the new levels and
        // meet the old targets, whose own ranges still filter it.
        _levels = levels;
    }
    _targets = std::move(targets);
}

void LogConfig::Write(const Entry& entry) const {
    // Holding this reference keeps the list alive if another thread replaces it during the loop.
    const auto targets = TargetConfigs();
    for (const auto& target : *targets) {
        if (target.SupportsLevel(entry.Level)) {
            try {
                target.Output->Write(entry, *_formatter);
            } catch (...) {
                // A failing target is passed over: there is no log to tell it, and it must not disturb the code that
                // logs.
            }
        }
    }
}

}  // namespace Annalo
