#pragma once

#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"

namespace UserService {

using namespace Base;

// Tells what the library has done, for diagnostics: calls to the services, and the steps of a session that matter if a
// login fails. The code that makes the event masks the secrets, see DataObfuscationPolicy.h.
struct TraceEvent final : Halcy::Beatwell::Abstractions::IBeatwellEvent {
    using FieldList = std::vector<std::pair<std::string, std::string>>;

    explicit TraceEvent(std::string type, FieldList fields = {}, std::exception_ptr exception = nullptr)
        : Type(std::move(type)), Fields(std::move(fields)), Exception(std::move(exception)) {}

    std::string Type;
    FieldList Fields;
    std::exception_ptr Exception;
};

void Publish(TraceEvent event);

// Awaits the task and publishes the event. If the task fails or is cancelled, "_failed" is added to the event's type.
template <class T>
Task<T> Traced(TraceEvent event, Task<T> call) {
    auto outcome = co_await Settled(std::move(call));
    if (!outcome.IsCompleted()) {
        event.Type += "_failed";
        event.Exception = outcome.Error();
    }
    Publish(std::move(event));
    co_return outcome.Value();
}

}  // namespace UserService
