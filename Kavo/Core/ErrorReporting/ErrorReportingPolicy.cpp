#include "Kavo/Core/ErrorReporting/ErrorReportingPolicy.h"

namespace Kavo::Core {

bool ErrorReportingPolicy::ShouldReportToQuib(const ReportableError& report) const {
    const auto rules = _configuration->Current();
    if (!rules) {
        return true;
    }
    const auto silences = [&report, seed = static_cast<float>(_seed->KnownValue())](const auto& rule) {
        return rule.Error == report.ErrorCode && rule.Percentage <= seed;
    };
    return std::ranges::none_of(rules->ErrorPercentage, silences) &&
           std::ranges::none_of(rules->ErrorMessageFilters, [&](const ErrorMessageFilter& filter) {
               return !filter.Message.empty() && report.Message.find(filter.Message) != std::string::npos &&
                      silences(filter);
           });
}

}  // namespace Kavo::Core
