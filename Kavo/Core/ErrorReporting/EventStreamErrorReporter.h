#pragma once

#include "Kavo/Core/Analytics/IAnalyticsContext.h"
#include "Kavo/Core/ErrorReporting/ClientErrorEvent.h"
#include "Kavo/Core/ErrorReporting/ErrorReportingPolicy.h"
#include "Libraries/EventStream/ITypedHalcyEventStream.h"

namespace Kavo::Core {

class IErrorReporter {
public:
    virtual ~IErrorReporter() = default;
    // Any thread may call this.
    virtual Task<> ReportAsync(const ReportableError& report) = 0;
};

// Sends reports as events, if the policy lets them. Does not wait for the stream, and its failures are only logged.
class EventStreamErrorReporter : public Object, public IErrorReporter {
public:
    EventStreamErrorReporter(Ref<EventStream::ITypedHalcyEventStream> eventStream, Ref<IErrorReportingPolicy> policy,
                             Ref<IAnalyticsContext> context)
        : _eventStream(std::move(eventStream)), _policy(std::move(policy)), _context(std::move(context)) {}

    Task<> ReportAsync(const ReportableError& report) override;
    Ref<ClientErrorEvent> CreateEvent(const ReportableError& report) const;

private:
    Ref<EventStream::ITypedHalcyEventStream> _eventStream;
    Ref<IErrorReportingPolicy> _policy;
    Ref<IAnalyticsContext> _context;
};

}  // namespace Kavo::Core
