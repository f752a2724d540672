#include "Libraries/Corbel.V6/Clients/ConnectException.h"

namespace Corbel::V6 {

EventExceptionFormatter FormatterWithConnectSteps(std::vector<ConnectStep> steps) {
    steps.push_back({"Auth", IsAny<AuthServiceException, AuthCancelledException>});
    steps.push_back({"Transport", IsAny<CorbelConnectionException>});
    return [steps = std::move(steps)](const std::exception_ptr& exception) {
        const auto* connect = As<ConnectException>(exception);
        if (!connect) {
            return FormatEventException(exception);
        }
        auto cause = connect->Cause();
        auto formatted = FormatEventException(cause);
        auto step = std::ranges::find_if(steps, [&](const auto& known) { return known.HasFailedWith(cause); });
        formatted.Code = (step == steps.end() ? "Unknown" : step->Name) + " (" + formatted.Code + ")";
        return formatted;
    };
}

}  // namespace Corbel::V6
