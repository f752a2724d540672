#pragma once

#include "Kavo/Core/Logging/ILogsProvider.h"

namespace Kavo::Core {

// The latest lines in memory, for support reports. The oldest make room.
class RingBufferLogTarget : public Annalo::Target, public ILogsProvider {
public:
    static constexpr std::size_t DefaultMaxEntriesCount = 2048;
    // A longer line is cut and ends with "...".
    static constexpr std::size_t MaxEntryChars = 4096;

    explicit RingBufferLogTarget(Ref<const Annalo::IFormatter> formatter,
                                 std::size_t maxEntriesCount = DefaultMaxEntriesCount)
        : Target(std::move(formatter)), _entries(maxEntriesCount) {}

    using Target::Write;
    void Write(std::string_view content) override;
    // All lines as one text, whatever the count; none while there is no line.
    std::vector<std::string> GetLastLogs(std::int32_t count) override;

private:
    std::mutex _mutex;
    std::vector<std::string> _entries;
    std::size_t _nextIndex = 0;
};

}  // namespace Kavo::Core
