#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Annalo {

enum class LogLevel : std::int32_t { Trace, Debug, Info, Warn, Error, Fatal };

namespace LogLevels {

inline constexpr std::size_t Count = 6;
// The levels as they are printed. All have the same width, so that lines stand in columns.
inline constexpr std::array<std::string_view, Count> Levels{"TRACE", "DEBUG", "INFO ", "WARN ", "ERROR", "FATAL"};

}  // namespace LogLevels

}  // namespace Annalo
