#pragma once

#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"

namespace UserService {

using namespace Base;

// What the library did, for diagnostics: calls to the services, and steps of the session that matter when a login goes
// wrong. Secrets are masked by whoever makes the event, see DataObfuscationPolicy.h.
struct TraceEvent final : Halcy::Beatwell::Abstractions::IBeatwellEvent {
    using FieldList = std::vector<std::pair<std::string, std::string>>;

    explicit TraceEvent(std::string type, FieldList fields = {}, std::exception_ptr exception = nullptr)
        : Type(std::move(type)), Fields(std::move(fields)), Exception(std::move(exception)) {}

    std::string Type;
    FieldList Fields;
    std::exception_ptr Exception;
};

void Publish(TraceEvent event);

// The same outcome, published: once, and under the type with "_failed" if it failed or was cancelled.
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
