#pragma once

namespace Kavo::Core {

// The share of the players, in percent, who send an error.
struct ErrorPercentageEntry {
    std::int32_t Error = 0;
    float Percentage = 0;
};
BOOST_DESCRIBE_STRUCT(ErrorPercentageEntry, (), (Error, Percentage))

// The share of the players, in percent, who send an error if its message contains a text.
struct ErrorMessageFilter {
    std::int32_t Error = 0;
    std::string Message;
    float Percentage = 0;
};
BOOST_DESCRIBE_STRUCT(ErrorMessageFilter, (), (Error, Message, Percentage))

// Which errors reach the event stream, and which events bring the latest log lines along.
struct ErrorReportingConfig {
    std::vector<ErrorPercentageEntry> ErrorPercentage;
    std::vector<ErrorMessageFilter> ErrorMessageFilters;
    std::vector<std::int32_t> ErrorsWithLogsSending;
    // Names of analytics events, in any letter case.
    std::vector<std::string> EventsWithLogsSending;
};
BOOST_DESCRIBE_STRUCT(ErrorReportingConfig, (),
                      (ErrorPercentage, ErrorMessageFilters, ErrorsWithLogsSending, EventsWithLogsSending))

class IErrorReportingConfiguration {
public:
    virtual ~IErrorReportingConfiguration() = default;
    // Any thread may ask for the rules while the main thread replaces them: keep them in an atomic Ref. Null means no
    // rules.
    virtual Ref<const ErrorReportingConfig> Current() const = 0;
};

}  // namespace Kavo::Core
