/*
 * Keeps the latest lines in a fixed ring of strings, where `_nextIndex` is both the slot to write
 * next and the oldest one.
 */
#include "Kavo/Core/Logging/RingBufferLogTarget.h"

namespace Kavo::Core {

void RingBufferLogTarget::Write(std::string_view content) {
    std::string line(content);
    if (line.size() > MaxEntryChars) {
        // The check above counts bytes, of which a text never has fewer than UTF-16 units. The cut
        // counts units, so a line can pass the check and still stay whole.
        auto start = Text::Utf16Prefix(content, MaxEntryChars);
        if (start.size() < line.size()) {
            line = std::move(start) + "...\n";
        }
    }
    const std::lock_guard lock(_mutex);
    // The old line is freed after the lock, because `line` was declared before it.
    _entries[_nextIndex].swap(line);
    _nextIndex = (_nextIndex + 1) % _entries.size();
}

std::vector<std::string> RingBufferLogTarget::GetLastLogs(std::int32_t) {
    std::string text;
    const std::lock_guard lock(_mutex);
    // Slots not yet written are empty and add nothing.
    for (std::size_t i = 0; i < _entries.size(); ++i) {
        text += _entries[(_nextIndex + i) % _entries.size()];
    }
    return text.empty() ? std::vector<std::string>() : std::vector{std::move(text)};
}

}  // namespace Kavo::Core
