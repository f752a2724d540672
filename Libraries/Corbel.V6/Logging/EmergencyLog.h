#pragma once

#include <deque>
#include <mutex>

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Logging/LogEntry.h"

namespace Corbel::V6 {

using namespace Base;

// Sizes count the characters of the messages.
struct EmergencyLogLimits {
    TimeSpan Window = Seconds(300);
    std::size_t MinSize = 64 << 10;  // so much is kept, however old
    std::size_t MaxSize = 192 << 10;
};

// Keeps what a client has logged of late in memory, for the attachments of alerts. Any thread may use it.
class EmergencyLog : public Object, public ICorbelLogTarget {
public:
    explicit EmergencyLog(Ref<IClock> clock, EmergencyLogLimits limits = {})
        : _clock(std::move(clock)), _limits(limits) {}

    void Handle(const LogEntry& entry) override;
    // A line for each entry, the oldest first: time, level, thread, whether that was a task runner's, tag, message and
    // what went wrong.
    std::string Text() const;

private:
    struct Item {
        TimeSpan Logged;
        std::size_t Size;
        std::string Line;
    };
    void DropOldest();

    const Ref<IClock> _clock;
    const EmergencyLogLimits _limits;
    mutable std::mutex _mutex;
    std::deque<Item> _items;
    std::size_t _size = 0;
};

}  // namespace Corbel::V6
