#pragma once

#include "Kavo/Core/ErrorReporting/IErrorReportingConfiguration.h"
#include "Kavo/Core/ErrorReporting/IQuibLogsAttachSender.h"
#include "Libraries/EventStream/ITypedHalcyEventStream.h"

namespace Kavo::Core {

// Uploads the latest log lines before the events that the configuration names, and tells the event where they are. An
// upload that fails costs only that, and so does the end: what it cuts off is often the report of why the app restarts.
// Once disposed, it drops all events.
class QuibLogsAttacherDecorator : public Object, public EventStream::ITypedHalcyEventStream {
public:
    // The upload needs half of the game, so its sender is asked for at each use.
    using SenderSource = std::function<Ref<IQuibLogsAttachSender>()>;

    QuibLogsAttacherDecorator(Ref<ITypedHalcyEventStream> inner, SenderSource logsAttachSender,
                              Ref<IErrorReportingConfiguration> configuration, Ref<IClock> clock)
        : _inner(std::move(inner)),
          _logsAttachSender(std::move(logsAttachSender)),
          _configuration(std::move(configuration)),
          _clock(std::move(clock)) {}

    Task<> SendAsync(Ref<EventStream::TypedEventBase> event) override;
    Task<> SendAuthorizedAsync(Ref<EventStream::TypedEventBase> event) override;
    Task<> SendUnauthorizedAsync(Ref<EventStream::TypedEventBase> event) override;
    Task<bool> FlushAsync() override { return _inner->FlushAsync(); }
    void Dispose() override;

private:
    using Operation = Task<> (ITypedHalcyEventStream::*)(Ref<EventStream::TypedEventBase> event);
    Task<> Send(Ref<EventStream::TypedEventBase> event, Operation operation);
    // The name under which its logs are uploaded; empty if the event brings none.
    std::string SourceOf(const EventStream::TypedEventBase& event) const;
    // Empty if that fails.
    Task<std::optional<std::string>> UploadLogs(std::string source, CancellationToken token);

    Ref<ITypedHalcyEventStream> _inner;
    SenderSource _logsAttachSender;
    Ref<IErrorReportingConfiguration> _configuration;
    Ref<IClock> _clock;
    CancellationSource _lifetime;
    // Ends after the events no longer wait for them.
    CancellationSource _uploads;
};

}  // namespace Kavo::Core
