/*
 * Runs one sync from scope to stored result: it loads the hashes, refreshes availability if the
 * sync is full, builds a request for the features that may be asked for, sends it and has the
 * processor apply the answer. Failures travel up as exceptions through AskAndApplyAsync, which
 * reports them to analytics for each requested feature, to SyncAsync, which reports them once more
 * as a warning and swallows them. Cancellation of the token is passed on to the caller instead.
 */
#include "Kavo/Core/FeatureManager/FeatureSync.h"

#include "Kavo/Core/Analytics/AnalyticsEvents.h"

namespace Kavo::Core {

static const ClassLogger Log("FeaturesManager");

// This error only says that the server has nothing to tell of a feature, which then goes by what it has.
static constexpr auto FeatureNotFound = "FEATURE_NOT_FOUND";

Task<> FeatureSync::SyncAsync(FeatureSyncScope scope, CancellationToken token) {
    // Read before the scope is moved into RunAsync.
    const auto isFull = scope.IsFull();
    const auto synced = co_await Settled(RunAsync(std::move(scope), token));
    if (!synced.IsCompleted() && !synced.IsCancelled() && !token.IsCancelled()) {
        ErrorHandler::Report(Errors::FeatureConfig::Refresh::FailedWarning, "Failed to sync features from server",
                             synced.Error());
    }
    // Comes before the check for cancellation, so a cancelled or failed full sync also releases
    // those who wait for the first one. Later full syncs find it completed already.
    if (isFull) {
        _first.TryComplete();
    }
    token.ThrowIfCancelled();
}

Task<> FeatureSync::RunAsync(FeatureSyncScope scope, CancellationToken token) {
    if (_configurations.empty() && _remoteStates->Keys().empty()) {
        co_return;
    }
    // Started before the refresh and awaited after it, so that the two can overlap. The refresh
    // has to end before BuildRequest, because CanAskFor decides by the availability.
    auto hashes = _store->LoadHashesAsync(token);
    if (scope.IsFull()) {
        co_await _availability->RefreshAsync(token);
    }
    co_await std::move(hashes);
    auto request = BuildRequest(scope);
    if (!request.Features.empty()) {
        co_await AskAndApplyAsync(std::move(request), scope.EventIds.has_value(), token);
        // Reached only if the answer was applied, since AskAndApplyAsync throws otherwise; hashes
        // aren't saved after a failed sync.
        co_await _store->SaveHashesAsync(token);
    }
}

Task<> FeatureSync::AskAndApplyAsync(GetFeaturesStateRequest request, bool areEvents, CancellationToken token) {
    auto answer = co_await Settled(AskAsync(request, areEvents, token));
    auto error = answer.Error();
    if (answer.IsCompleted()) {
        auto response = answer.Value();
        ReportErrors(response.Errors);
        // Errors for single features don't stop the rest of the answer from being applied. If
        // applying fails, that error takes the same path below as a failed request.
        error = (co_await Settled(_processor->ApplyAsync(std::move(response), request, token))).Error();
    }
    // Checked first so that a cancelled sync isn't reported as a failed load.
    token.ThrowIfCancelled();
    if (error) {
        if (!IsCancellation(error)) {
            for (const auto& feature : request.Features) {
                _analytics->ReportLoadFailed(feature.FeatureKey, ErrorTypeOf(error), Describe(error));
            }
        }
        std::rethrow_exception(error);
    }
}

Task<GetFeaturesStateResponse> FeatureSync::AskAsync(GetFeaturesStateRequest request, bool areEvents,
                                                     CancellationToken token) {
    const auto start = _clock->Elapsed();
    auto answer = co_await Settled(areEvents ? _gateway->GetFeatureEventsStateAsync(std::move(request), token)
                                             : _gateway->GetFeatureStateAsync(std::move(request), token));
    // The order matters: once the token is cancelled, the result counts as cancelled even if the
    // request ended with a timeout.
    const auto* result = answer.IsCompleted()                          ? AnalyticsResultConsts::Success
                         : token.IsCancelled() || answer.IsCancelled() ? AnalyticsResultConsts::Canceled
                         : As<TimeoutError>(answer.Error())            ? AnalyticsResultConsts::Timeout
                                                                       : AnalyticsResultConsts::Failed;
    _analytics->ReportLoadRequest(
        result, std::chrono::duration_cast<std::chrono::milliseconds>(_clock->Elapsed() - start).count());
    co_return answer.Value();
}

GetFeaturesStateRequest FeatureSync::BuildRequest(const FeatureSyncScope& scope) const {
    // Event ids take precedence: if a scope has them, its feature keys aren't looked at.
    if (scope.EventIds) {
        FeatureEvents events;
        for (const auto& [featureKey, eventIds] : *scope.EventIds) {
            if (CanAskFor(featureKey)) {
                events[featureKey] = eventIds;
            }
        }
        return _processor->BuildEventsRequest(events);
    }
    OrderedSet<std::string> candidates;
    if (scope.FeatureKeys) {
        candidates = *scope.FeatureKeys;
    } else {
        // Without keys in the scope, both the configured features and the remote states are
        // candidates. The set keeps a key that occurs in both only once.
        for (const auto& configuration : _configurations) {
            candidates.insert(configuration->Key());
        }
        for (auto& key : _remoteStates->Keys()) {
            candidates.insert(std::move(key));
        }
    }
    OrderedSet<std::string> keys;
    std::ranges::copy_if(candidates, std::inserter(keys, keys.end()),
                         [this](const std::string& key) { return CanAskFor(key); });
    return _processor->BuildRequest(keys);
}

// A feature is known by a remote state or a configuration. One without any availability may be
// asked for; only the status Legacy excludes a known one.
bool FeatureSync::CanAskFor(const std::string& featureKey) const {
    const auto isKnown =
        _remoteStates->Contains(featureKey) ||
        std::ranges::any_of(_configurations, [&](const auto& each) { return each->Key() == featureKey; });
    if (!isKnown) {
        Log->Warn("Refresh requested for unknown feature '" + featureKey + "'.");
        return false;
    }
    const auto availability = SelectBest(_availability->GetAvailabilities(featureKey));
    return !availability || availability->Status != FeatureLaunchStatus::Legacy;
}

void FeatureSync::ReportErrors(const std::vector<FeatureErrorDataModel>& errors) const {
    for (const auto& error : errors) {
        if (error.Code != FeatureNotFound) {
            // An error without an event id concerns the whole feature, and the message then leaves
            // the event out.
            const auto eventId = error.EventId.value_or("");
            ErrorHandler::Report(Errors::FeatureConfig::Refresh::GatewayReturnedWarning,
                                 "Feature gateway returned an error for '" + error.FeatureKey + "'" +
                                     (eventId.empty() ? "" : " event '" + eventId + "'") + ": " + error.Code + " " +
                                     error.Message);
            _analytics->ReportLoadFailed(error.FeatureKey, error.Code, error.Message);
        }
    }
}

}  // namespace Kavo::Core
