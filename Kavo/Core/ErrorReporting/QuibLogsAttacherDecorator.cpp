#include "Kavo/Core/ErrorReporting/QuibLogsAttacherDecorator.h"

#include "Kavo/Core/Analytics/AnalyticsEvent.h"
#include "Kavo/Core/ErrorReporting/ClientErrorEvent.h"

namespace Kavo::Core {

using EventStream::TypedEventBase;

static const ClassLogger Log("QuibLogsAttacherDecorator");

Task<> QuibLogsAttacherDecorator::SendAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), &ITypedHalcyEventStream::SendAsync);
}

Task<> QuibLogsAttacherDecorator::SendAuthorizedAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), &ITypedHalcyEventStream::SendAuthorizedAsync);
}

Task<> QuibLogsAttacherDecorator::SendUnauthorizedAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), &ITypedHalcyEventStream::SendUnauthorizedAsync);
}

void QuibLogsAttacherDecorator::Dispose() {
    if (!_lifetime.IsCancelled()) {
        _lifetime.Cancel();
        _uploads.Cancel();
        _inner->Dispose();
    }
}

Task<> QuibLogsAttacherDecorator::Send(Ref<TypedEventBase> event, Operation operation) {
    const auto token = _lifetime.Token();
    if (token.IsCancelled()) {
        co_return;
    }
    if (auto source = SourceOf(*event); !source.empty()) {
        // Sets the event's time now, because the upload may take a minute.
        if (event->TimestampClient == 0) {
            const auto now = _clock->UtcNow().time_since_epoch();
            event->TimestampClient = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
        }
        auto upload = co_await Settled(Attached(UploadLogs(std::move(source), _uploads.Token()), token));
        auto logId = upload.IsCompleted() ? upload.Value() : std::nullopt;
        if (auto* error = dynamic_cast<ClientErrorEvent*>(event.get())) {
            error->LogId = std::move(logId);
        } else if (auto* analytics = dynamic_cast<AnalyticsEvent*>(event.get())) {
            analytics->LogId = std::move(logId);
        }
    }
    co_await (_inner.get()->*operation)(std::move(event));
}

std::string QuibLogsAttacherDecorator::SourceOf(const TypedEventBase& event) const {
    const auto rules = _configuration->Current();
    if (!rules) {
        return {};
    }
    if (const auto* error = dynamic_cast<const ClientErrorEvent*>(&event)) {
        // While the buffer before the login is full, the upload's own event raises this error again.
        constexpr auto raisedByUploads = Errors::Analytics::PreLoginBufferFullWarning.Value;
        const auto isNamed = std::ranges::count(rules->ErrorsWithLogsSending, error->ErrorCode) > 0;
        return isNamed && error->ErrorCode != raisedByUploads ? "error" : "";
    }
    const auto* analytics = dynamic_cast<const AnalyticsEvent*>(&event);
    // The upload itself sends LOGS_SENT: with an upload for that, it would go on for ever.
    if (!analytics || analytics->EventName == "LOGS_SENT") {
        return {};
    }
    const auto isNamed = std::ranges::any_of(rules->EventsWithLogsSending, [&](const std::string& name) {
        return Text::EqualsIgnoreCase(name, analytics->EventName);
    });
    return isNamed ? analytics->EventName : "";
}

Task<std::optional<std::string>> QuibLogsAttacherDecorator::UploadLogs(std::string source, CancellationToken token) {
    co_await MainThread();
    // The scope that has the sender may be gone by now.
    token.ThrowIfCancelled();
    try {
        co_return Text::From(co_await _logsAttachSender()->SendLogsAsync(std::move(source), token));
    } catch (const OperationCanceled&) {
        throw;
    } catch (...) {
        Log->Warn("The logs of an event were not uploaded.", std::current_exception());
        co_return std::nullopt;
    }
}

}  // namespace Kavo::Core
