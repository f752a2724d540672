#include "Kavo/Core/FeatureManager/FeatureAvailabilityStore.h"

#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

// The id of a feature that can't be read; empty if that can't be read either.
static std::string IdOf(const JsonValue& odd) {
    const auto* object = odd.if_object();
    const auto* id = object ? object->if_contains("id") : nullptr;
    return id && id->is_string() ? std::string(id->get_string()) : "";
}

Ref<const FeatureAvailability> FeatureAvailabilityStore::GetAvailability(std::string_view featureKey,
                                                                         std::string_view eventId) const {
    const auto feature = _launches.find(featureKey);
    if (feature == _launches.end()) {
        return nullptr;
    }
    const auto launch = feature->second.find(eventId);
    return launch == feature->second.end() ? nullptr : launch->second;
}

std::vector<Ref<const FeatureAvailability>> FeatureAvailabilityStore::GetAvailabilities(
    std::string_view featureKey) const {
    std::vector<Ref<const FeatureAvailability>> availabilities;
    if (const auto feature = _launches.find(featureKey); feature != _launches.end()) {
        for (const auto& [eventId, availability] : feature->second) {
            availabilities.push_back(availability);
        }
    }
    return availabilities;
}

Task<> FeatureAvailabilityStore::RefreshAsync(CancellationToken token) {
    const auto login = co_await _login->WaitForLoginAsync(token);
    if (token.IsCancelled() || login.IsCanceled()) {
        co_return;
    }
    if (!login.IsSuccessful()) {
        ErrorHandler::Report(Errors::FeatureConfig::Refresh::AvailabilityFailedError,
                             "Failed to refresh feature availability because login did not succeed", login.Exception);
        co_return;
    }
    auto answer = co_await Settled(_client->GetAvailableFeaturesAsync(token));
    if (token.IsCancelled() || answer.IsCancelled()) {
        // When the app ends, the network may cancel the call before the token is cancelled.
        throw OperationCanceled();
    }
    bool hasChanged = false;
    try {
        std::map<std::string, Launches, std::less<>> launches;
        const auto available = answer.Value().AvailableFeatures;
        for (const auto& odd : available.Odd) {
            if (const auto featureId = IdOf(odd); !featureId.empty()) {
                launches[featureId] = _launches[featureId];
            } else {
                // It may be any of the features that aren't listed.
                launches = _launches;
                break;
            }
        }
        for (const auto& feature : available) {
            launches[feature.Id] = feature.Launches.Odd.empty() ? Launches() : _launches[feature.Id];
            for (const auto& launch : feature.Launches) {
                const auto hasBegun = launch.StartDate <= ServerTime::UnixMilliseconds();
                const auto status = launch.Status == FeatureLaunchStatus::Legacy && hasBegun
                                        ? FeatureLaunchStatus::Active
                                        : launch.Status;
                launches[feature.Id][launch.Id] =
                    std::make_shared<const FeatureAvailability>(feature.Id, launch.Id, launch.MinLevel, status);
            }
        }
        for (const auto& configuration : _configurations) {
            hasChanged |= Replace(*configuration, std::move(launches[configuration->Key()]));
        }
    } catch (...) {
        ErrorHandler::Report(Errors::FeatureConfig::Refresh::AvailabilityFailedError,
                             "Failed to refresh feature availability from server", std::current_exception());
        co_return;
    }
    if (!std::exchange(_isReady, true) || hasChanged) {
        _ready.RaiseReporting();
    }
}

// Takes over the feature's launches. Returns whether they differ from those before.
bool FeatureAvailabilityStore::Replace(IFeatureConfiguration& configuration, Launches launches) {
    auto isActive = [](const Launches& among, const std::string& eventId) {
        const auto launch = among.find(eventId);
        return launch != among.end() && launch->second->Status == FeatureLaunchStatus::Active;
    };
    // Replaced first, because the features look at the new launches when they hear of the change.
    const auto before = std::exchange(_launches[configuration.Key()], launches);
    for (const auto& [eventId, launch] : before) {
        // A default event stays if only its launch is missing. No player is eligible for the event then, but the rooms
        // still go by its data: the game ships that, and nobody would bring it again.
        const auto mayStay = FeatureEventIds::IsDefault(eventId) && !launches.contains(eventId);
        if (isActive(before, eventId) && !isActive(launches, eventId) && !mayStay) {
            configuration.ClearData(eventId);
        }
    }
    return !std::ranges::equal(before, launches,
                               [](const auto& one, const auto& other) { return *one.second == *other.second; });
}

}  // namespace Kavo::Core
