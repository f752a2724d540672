/*
 * Leads a new player from the covered screen to the start of the round, taking turns between the
 * film and the greeting. The controller holds only the services it was given; how far the intro
 * has come is kept by the running coroutine, and the same token is passed to each of its waits.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueGreeting.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IFtueCinematicService.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IWelcomeRoundAnalyticsService.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundIntroController.h"
#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"

namespace Kavo::Bingo::Round {

// A new player comes to the island: the film begins, the father greets him, and the round is about to start.
class FtueIntroController final : public RoundIntroController {
public:
    FtueIntroController(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<IAnimationMediator> animations,
                        Ref<IFtueCinematicService> cinematic, Ref<FtueGreeting> greeting,
                        Ref<IAppLoadingTechAnalyticsReporter> loading, Ref<IWelcomeRoundAnalyticsService> analytics)
        : _roomLayoutView(std::move(roomLayoutView)),
          _animations(std::move(animations)),
          _cinematic(std::move(cinematic)),
          _greeting(std::move(greeting)),
          _loading(std::move(loading)),
          _analytics(std::move(analytics)) {}

private:
    // Takes the greeting away before the base class stops. The film is left alone, as it lies
    // behind the cards during the round.
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> PrepareAsync(CancellationToken token);
    // Runs beside the film's first part, so the player sees the film begin while the cover goes
    // away.
    Task<> UncoverAsync(CancellationToken token);

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IAnimationMediator> _animations;
    Ref<IFtueCinematicService> _cinematic;
    Ref<FtueGreeting> _greeting;
    Ref<IAppLoadingTechAnalyticsReporter> _loading;
    Ref<IWelcomeRoundAnalyticsService> _analytics;
};

}  // namespace Kavo::Bingo::Round
