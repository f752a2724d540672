/*
 * Decides when the player is asked for a rating, shows the popup and keeps the outcome in saved
 * state. Created() has to run before a regular prompt can appear, since it notes the current room
 * and starts listening for changes. TryShowAsync() is held back by IsEligible(), while
 * ShowForcedAsync() skips that check. Both go on to ShowAsync(), which marks the player as having
 * rated or postpones the next prompt, and then saves.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Features/RateUs/IRateUsService.h"
#include "Kavo/Features/RateUs/RateUsFeature.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::RateUs {

struct RateUsRatingEventData {
    static constexpr auto EventName = "RATE_US_RATING";
    std::int32_t Stars = 0;
};
BOOST_DESCRIBE_STRUCT(RateUsRatingEventData, (), (Stars))

struct RateUsFeedbackEventData {
    // Sent after the rating, and not for text that is blank once trimmed.
    static constexpr auto EventName = "RATE_US_FEEDBACK";
    std::string FeedbackText;
};
BOOST_DESCRIBE_STRUCT(RateUsFeedbackEventData, (), (FeedbackText))

class RateUsService final : public Object, public IRateUsService {
public:
    RateUsService(Ref<IShowPopupControllerCommand> showPopup, Ref<RateUsFeatureConfiguration> configuration,
                  Ref<RateUsFeatureState> state, Ref<IClock> clock, Ref<Room::IRoomProgressService> rooms,
                  Ref<Saga::SagaSceneCompletionChecker> saga, Ref<IAnalyticsSender> analytics)
        : _showPopup(std::move(showPopup)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _clock(std::move(clock)),
          _rooms(std::move(rooms)),
          _saga(std::move(saga)),
          _analytics(std::move(analytics)) {}

    Task<bool> TryShowAsync(CancellationToken token) override;
    Task<> ShowForcedAsync(CancellationToken token) override;
    void ResetStateForDebug() override;
    void SetDismissCooldownSecondsForDebug(std::int32_t seconds) override { _dismissCooldownSeconds = seconds; }

    void Created() override;
    void Dispose() override { _roomChanged.Reset(); }

private:
    bool IsEligible() const;
    RateUsConfigDto Config() const;
    // Creates an empty state on first access, so callers needn't check for null.
    RateUsStateDto& State() const;
    Task<> ShowAsync(CancellationToken token);
    // With a first room of 10 and a step of 20, a dismissal in room 13 makes room 30 the next one,
    // not 33.
    void Postpone();
    void Save();
    void OnRoomChanged();

    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<RateUsFeatureConfiguration> _configuration;
    const Ref<RateUsFeatureState> _state;
    const Ref<IClock> _clock;
    const Ref<Room::IRoomProgressService> _rooms;
    const Ref<Saga::SagaSceneCompletionChecker> _saga;
    const Ref<IAnalyticsSender> _analytics;

    int _room = 0;
    // Since the app has started.
    bool _hasChangedRoom = false;
    // Replaces the configured cooldown while set; it isn't saved.
    std::optional<std::int32_t> _dismissCooldownSeconds;
    Subscription _roomChanged;
};

}  // namespace Kavo::Features::RateUs
