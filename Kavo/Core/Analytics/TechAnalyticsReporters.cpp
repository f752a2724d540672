/*
 * Turns the outcome of feature state work, logins and module loads into analytics events. Each
 * report reads the room number when it is called, builds one event and hands it to the sender; a
 * cancelled module load is the exception and sends nothing. The two kinds of failed feature work
 * share ReportFailed, and errors given as exceptions get their name from ErrorTypeOf.
 */
#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"

#include "Kavo/Core/Analytics/AnalyticsEvents.h"

namespace Kavo::Core {

std::string ErrorTypeOf(const std::exception_ptr& error) {
    // Errors of the Exception kind name themselves. Others that derive from std::exception go
    // through TypeNameOf, and something else thrown, such as an int, ends as "unknown error".
    if (const auto* known = As<Exception>(error)) {
        return known->TypeName();
    }
    const auto* standard = As<std::exception>(error);
    return standard ? TypeNameOf(*standard) : "unknown error";
}

void FeatureStateTechAnalyticsReporter::ReportLoadRequest(std::string result, std::int64_t durationMs) {
    _sender->SendEvent(FeatureStateRequestEventData{std::move(result), durationMs, _room->CurrentRoomNumber()});
}

void FeatureStateTechAnalyticsReporter::ReportUpdate(std::string featureKey) {
    // ErrorType and ErrorMessage aren't named, so they keep their defaults.
    _sender->SendEvent(FeatureStateEventData{.Operation = FeatureStateEventData::UpdateOperation,
                                             .FeatureKey = std::move(featureKey),
                                             .Result = AnalyticsResultConsts::Success,
                                             .RoomNumber = _room->CurrentRoomNumber()});
}

void FeatureStateTechAnalyticsReporter::ReportLoadFailed(std::string featureKey, std::string errorType,
                                                         std::string errorMessage) {
    ReportFailed(FeatureStateEventData::LoadOperation, std::move(featureKey), std::move(errorType),
                 std::move(errorMessage));
}

void FeatureStateTechAnalyticsReporter::ReportApplyFailed(std::string featureKey, std::string errorType,
                                                          std::string errorMessage) {
    ReportFailed(FeatureStateEventData::ApplyOperation, std::move(featureKey), std::move(errorType),
                 std::move(errorMessage));
}

void FeatureStateTechAnalyticsReporter::ReportFailed(const char* operation, std::string featureKey,
                                                     std::string errorType, std::string errorMessage) {
    // Values go by position here, so a new or moved field in the event has to be matched: swapped
    // strings would still compile.
    _sender->SendEvent(FeatureStateEventData{operation, std::move(featureKey), AnalyticsResultConsts::Failed,
                                             std::move(errorType), std::move(errorMessage),
                                             _room->CurrentRoomNumber()});
}

void LoginTechAnalyticsReporter::Report(const LoginStatus& status, std::int64_t durationMs) {
    LoginEventData data{.DurationMs = durationMs, .RoomNumber = _room->CurrentRoomNumber()};
    // Cancellation is asked first, so it wins over the other two results.
    data.Result = status.IsCanceled()     ? AnalyticsResultConsts::Canceled
                  : status.IsSuccessful() ? AnalyticsResultConsts::Success
                                          : AnalyticsResultConsts::Failed;
    // A cancelled login that carries an exception gets here too, and is sent as Canceled with an
    // error type.
    if (status.Exception && !status.IsSuccessful()) {
        data.ErrorType = ErrorTypeOf(status.Exception);
    }
    _sender->SendEvent(std::move(data));
}

void ModuleLoadTechAnalyticsReporter::ReportFailed(std::string moduleId, const std::exception_ptr& exception) {
    if (!IsCancellation(exception)) {
        _sender->SendEvent(ModuleLoadEventData{std::move(moduleId), AnalyticsResultConsts::Failed,
                                               ErrorTypeOf(exception), _room->CurrentRoomNumber()});
    }
}

}  // namespace Kavo::Core
