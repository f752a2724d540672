#pragma once

#include "Kavo/Core/ErrorReporting/IErrorReportingConfiguration.h"
#include "Kavo/Core/ErrorReporting/IQuibLogsAttachSender.h"
#include "Libraries/EventStream/ITypedHalcyEventStream.h"

namespace Kavo::Core {

// Uploads the latest log lines before it sends an event that the configuration names, and tells the event their id. If
// the upload fails or the app ends, the event is sent without them: it may be the report of why the app restarts. Once
// disposed, it drops all new events.
class QuibLogsAttacherDecorator : public Object, public EventStream::ITypedHalcyEventStream {
public:
    // Returns the sender of the logs. It is called at each upload, because that sender needs half of the game.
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
    // Returns the logs' id, or nothing if the upload fails.
    Task<std::optional<std::string>> UploadLogs(std::string source, CancellationToken token);

    Ref<ITypedHalcyEventStream> _inner;
    SenderSource _logsAttachSender;
    Ref<IErrorReportingConfiguration> _configuration;
    Ref<IClock> _clock;
    CancellationSource _lifetime;
    // Cancelled after _lifetime, when the events no longer wait for their uploads.
    CancellationSource _uploads;
};

}  // namespace Kavo::Core
