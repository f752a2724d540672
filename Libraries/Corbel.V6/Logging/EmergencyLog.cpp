/*
 * Turns each entry into a finished line and keeps it in a queue with its time and size. The line
 * is built before the lock is taken, and it copies the entry's texts, which don't outlive the
 * call. _size is the sum of the queued sizes, so adding and dropping must both adjust it.
 */
#include "Libraries/Corbel.V6/Logging/EmergencyLog.h"

#include <unistd.h>

#include "Base/TaskRunner.h"
#include "Libraries/Annalo/Entry.h"

namespace Corbel::V6 {

// Gives the time since midnight. The numbers aren't padded, so 9:05:07.042 reads "9:5:7:42".
static std::string TimeText(std::chrono::local_time<TimeSpan> time) {
    std::chrono::hh_mm_ss parts(time - std::chrono::floor<std::chrono::days>(time));
    auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(parts.subseconds());
    return Text::Format("{0}:{1}:{2}:{3}", parts.hours().count(), parts.minutes().count(), parts.seconds().count(),
                        milliseconds.count());
}

// The error and its causes.
static std::string ErrorText(const std::exception_ptr& exception) {
    std::string text;
    // Walks from the error to its innermost cause. One that isn't an Exception is described and
    // ends the chain.
    for (auto error = exception; error;) {
        const auto* known = As<Exception>(error);
        text +=
            "    ====> " + (known ? std::string(known->TypeName()) + ":'" + known->Message() + "'" : Describe(error));
        error = known ? known->Cause() : nullptr;
    }
    return text;
}

void EmergencyLog::Handle(const LogEntry& entry) {
    auto line = Text::Format("{0}|{1}|{2}|{3}|{4}|{5}", TimeText(Annalo::Entry::Now()), entry.Level, ::gettid(),
                             TaskRunner::IsRunner(), entry.Tag, entry.Message);
    if (entry.Exception) {
        line += "|" + ErrorText(entry.Exception);
    }
    std::lock_guard lock(_mutex);
    auto now = _clock->Elapsed();
    // Runs before the new item is added, so the sum may exceed MaxSize by the newest message. Old
    // items go only when something is logged, and one exactly as old as the window stays.
    while (!_items.empty() &&
           (_size >= _limits.MaxSize || (_size >= _limits.MinSize && now - _items.front().Logged > _limits.Window))) {
        DropOldest();
    }
    // Counts just the message in UTF-16 units, without the prefix and the error text that the line
    // also holds.
    auto size = Text::Utf16Units(entry.Message).size();
    _items.push_back({now, size, std::move(line)});
    _size += size;
}

std::string EmergencyLog::Text() const {
    std::lock_guard lock(_mutex);
    std::string text;
    for (const auto& item : _items) {
        text += item.Line + "\n";
    }
    return text;
}

// The caller must hold _mutex and have checked that there is an item.
void EmergencyLog::DropOldest() {
    _size -= _items.front().Size;
    _items.pop_front();
}

}  // namespace Corbel::V6
