#pragma once

#include <deque>

namespace Halcy::Beatwell::Abstractions {

using namespace Base;

// What the service libraries measure and trace: each event adds its members.
struct IBeatwellEvent {
    virtual ~IBeatwellEvent() = default;
};

// Takes events on any thread and fails nobody.
class IBeatwell {
public:
    virtual ~IBeatwell() = default;
    virtual void Publish(Ref<const IBeatwellEvent> event) = 0;
};

// Remembers the latest events, for diagnostics.
class HistoryEventsBeatwell : public IBeatwell {
public:
    explicit HistoryEventsBeatwell(std::size_t limit) : _limit(limit) {}

    void Publish(Ref<const IBeatwellEvent> event) override;
    // Oldest first.
    std::vector<Ref<const IBeatwellEvent>> Events() const;

private:
    const std::size_t _limit;
    mutable std::mutex _mutex;
    std::deque<Ref<const IBeatwellEvent>> _events;
};

// Where this process publishes to.
namespace BeatwellManager {

HistoryEventsBeatwell& Instance();
inline void Publish(Ref<const IBeatwellEvent> event) {
    Instance().Publish(std::move(event));
}

}  // namespace BeatwellManager

}  // namespace Halcy::Beatwell::Abstractions
