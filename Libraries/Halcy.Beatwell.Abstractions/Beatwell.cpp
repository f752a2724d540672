#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"

namespace Halcy::Beatwell::Abstractions {

void HistoryEventsBeatwell::Publish(Ref<const IBeatwellEvent> event) {
    const std::lock_guard lock(_mutex);
    _events.push_back(std::move(event));
    if (_events.size() > _limit) {
        _events.pop_front();
    }
}

std::vector<Ref<const IBeatwellEvent>> HistoryEventsBeatwell::Events() const {
    const std::lock_guard lock(_mutex);
    return {_events.begin(), _events.end()};
}

HistoryEventsBeatwell& BeatwellManager::Instance() {
    static HistoryEventsBeatwell instance(1000);
    return instance;
}

}  // namespace Halcy::Beatwell::Abstractions
