/*
 * Moves a trace event into shared ownership and publishes it through BeatwellManager.
 */
#include "Libraries/UserService/TraceEvent.h"

namespace UserService {

void Publish(TraceEvent event) {
    Halcy::Beatwell::Abstractions::BeatwellManager::Publish(std::make_shared<TraceEvent>(std::move(event)));
}

}  // namespace UserService
