/*
 * Reduces an exception to a short code and a full message for telemetry. FormatEventException
 * decides between a single error and a list, FormatOne finds the root cause and its texts, and
 * CodeOf picks the code from them. The first matching test in CodeOf wins, so their order is part
 * of the result.
 */
#include "Libraries/Corbel.V6/Events/EventException.h"

#include "Libraries/Corbel.V6/Http/CorbelHttpException.h"

namespace Corbel::V6 {

static std::string CodeOf(const std::exception_ptr& error, const std::string& type, const std::string& message) {
    if (const auto* status = As<CorbelStatusHttpException>(error)) {
        auto code = "Http code '" + std::to_string(status->HttpCode()) + "'";
        if (const auto& incident = status->Incident()) {
            code += " (code: " + incident->Code + ", message: " + incident->Message + ")";
        }
        return code;
    }
    // Ignores case, so "ssl: no certificate" matches "SSL".
    auto says = [](const std::string& text, std::string_view word) {
        return Text::Lower(text).find(Text::Lower(word)) != std::string::npos;
    };
    if (says(type, "SSL") || says(message, "SSL")) {
        return "SSL";
    }
    if (says(type, "Timeout") || says(message, "Timeout")) {
        return "Timeout";
    }
    if (says(message, "Failed to connect")) {
        return "FailedToConnect";
    }
    if (says(type, "Host") || says(message, "Host")) {
        return "DNS";
    }
    return message;
}

static EventException FormatOne(const std::exception_ptr& exception) {
    auto root = RootCause(exception);
    if (const auto* known = As<Exception>(root)) {
        return {CodeOf(root, known->TypeName(), known->Message()), known->Message()};
    }
    // Reached for errors outside the Exception hierarchy. Something that is not even a
    // std::exception has no type name or text, so it becomes "unknown error".
    const auto* standard = As<std::exception>(root);
    std::string message = standard ? standard->what() : "unknown error";
    return {CodeOf(root, standard ? TypeNameOf(*standard) : "", message), message};
}

EventException FormatEventException(const std::exception_ptr& exception) {
    const auto* retries = As<IRetryException>(exception);
    const auto* aggregate = As<AggregateError>(exception);
    if (!retries && !aggregate) {
        return FormatOne(exception);
    }
    EventException result;
    for (const auto& error : retries ? retries->RetryExceptions() : aggregate->Errors()) {
        auto one = FormatOne(error);
        // Code is empty only before the first error, so two errors grow as "[Timeout", then
        // "[Timeout, DNS". Full uses the same separator and stays in step.
        auto separator = result.Code.empty() ? "[" : ", ";
        result.Code += separator + one.Code;
        result.Full += separator + one.Full;
    }
    result.Code += "]";
    result.Full += "]";
    return result;
}

}  // namespace Corbel::V6
