#pragma once

#include <deque>

namespace Halcy::Beatwell::Abstractions {

using namespace Base;

// An event with which a service library reports measurements or traces. Each kind adds its members.
struct IBeatwellEvent {
    virtual ~IBeatwellEvent() = default;
};

// Takes the events of the service libraries, on any thread. Publishing never fails.
class IBeatwell {
public:
    virtual ~IBeatwell() = default;
    virtual void Publish(Ref<const IBeatwellEvent> event) = 0;
};

// Remembers the latest events, so that developers can look at them.
class HistoryEventsBeatwell : public IBeatwell {
public:
    explicit HistoryEventsBeatwell(std::size_t limit) : _limit(limit) {}

    void Publish(Ref<const IBeatwellEvent> event) override;
    // The remembered events, the oldest first.
    std::vector<Ref<const IBeatwellEvent>> Events() const;

private:
    const std::size_t _limit;
    mutable std::mutex _mutex;
    std::deque<Ref<const IBeatwellEvent>> _events;
};

// The one IBeatwell of this process, to which all libraries publish.
namespace BeatwellManager {

HistoryEventsBeatwell& Instance();
inline void Publish(Ref<const IBeatwellEvent> event) {
    Instance().Publish(std::move(event));
}

}  // namespace BeatwellManager

}  // namespace Halcy::Beatwell::Abstractions
