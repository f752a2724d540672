/*
 * Declares the handler that takes on transitions of the type RoomBingoPattern, and the analytics
 * event it sends. The teaser and the measurement live from ShowAsync to HideAsync or Reset, so one
 * handler serves one transition at a time.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Navigation/TransitionWipeAnimator.h"
#include "Kavo/Features/Lobby/RoomSelect/CurrentRoomPattern.h"

namespace Kavo::Features::Lobby {

struct LobbyToRoundTransitionEventData {
    static constexpr auto EventName = "LOBBY_TO_ROUND_TRANSITION";

    // Whole milliseconds, cut off rather than rounded: 1999.9 ms is sent as 1999.
    std::int64_t DurationMs = 0;
    int RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(LobbyToRoundTransitionEventData, (), (DurationMs, RoomNumber))

// The transition from the lobby into a round: covers the screen, and shows what wins a bingo there. It measures how
// long the way takes.
class RoomBingoPatternTransitionHandler final : public Object, public ITransitionHandler {
public:
    // In seconds. It comes on top of the time that the cover takes to appear, and so is part of
    // the measured duration.
    static constexpr double HoldDurationSeconds = 0.75;

    RoomBingoPatternTransitionHandler(Ref<ITransitionWipeAnimator> wipes, Ref<IAssetLoader> assets,
                                      Ref<CurrentRoomPattern> pattern, Ref<Room::IRoomProgressService> progress,
                                      Ref<TransitionPlaceholder> placeholder, Ref<IClock> clock,
                                      Ref<ITechAnalyticsSender> analytics)
        : _wipes(std::move(wipes)),
          _assets(std::move(assets)),
          _pattern(std::move(pattern)),
          _progress(std::move(progress)),
          _placeholder(std::move(placeholder)),
          _clock(std::move(clock)),
          _analytics(std::move(analytics)) {}

    bool CanHandle(const TransitionShowAnimation& animation) const override {
        return animation.TransitionType == TransitionType::RoomBingoPattern;
    }
    Task<> ShowAsync(TransitionShowAnimation animation, CancellationToken token) override;
    Task<> HideAsync(CancellationToken token) override;
    void Reset() override;

private:
    // What ShowAsync notes for the event. The room number is kept with the start, so the event
    // names the room that was current then, even if the player is moved before the screen is
    // uncovered.
    struct Measured {
        TimeSpan Start;
        int RoomNumber;
    };

    Ref<ITransitionWipeAnimator> _wipes;
    Ref<IAssetLoader> _assets;
    Ref<CurrentRoomPattern> _pattern;
    Ref<Room::IRoomProgressService> _progress;
    Ref<TransitionPlaceholder> _placeholder;
    Ref<IClock> _clock;
    Ref<ITechAnalyticsSender> _analytics;
    // Empty outside a transition; assigning an empty value lets go of the teaser.
    InstanceResource _teaser;
    // Set only at the end of a completed ShowAsync.
    std::optional<Measured> _measured;
};

}  // namespace Kavo::Features::Lobby
