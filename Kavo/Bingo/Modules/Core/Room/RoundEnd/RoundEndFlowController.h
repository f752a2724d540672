#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

namespace Kavo::Bingo::Room {

class IRoundDeconstructAnimator {
public:
    virtual ~IRoundDeconstructAnimator() = default;
    // Breaks the cards apart and moves the parts of the screen away. Ends at once if there are no cards.
    virtual Task<> PlayAsync(CancellationToken token) = 0;
};

class RoundDeconstructAnimator final : public Object, public IRoundDeconstructAnimator {
public:
    RoundDeconstructAnimator(Ref<BingoCards::CardsAnimatorProvider> cardsAnimator, Ref<IRoomLayoutView> roomLayoutView)
        : _cardsAnimator(std::move(cardsAnimator)), _roomLayoutView(std::move(roomLayoutView)) {}
    Task<> PlayAsync(CancellationToken token) override;

private:
    Ref<BingoCards::CardsAnimatorProvider> _cardsAnimator;
    Ref<IRoomLayoutView> _roomLayoutView;
};

// Waits until the round ends or the player leaves it, and leads back to the lobby. Only a round that was played to its
// end runs through the phases first. Nothing that fails on the way keeps the player in the room.
class RoundEndFlowController final : public ControllerWithResultBase<> {
public:
    static constexpr double PreExitAnimationDelaySeconds = 1;

    RoundEndFlowController(Ref<IBingoRoomEventBus> roomEventBus, std::vector<Ref<IRoundEndPhase>> phases,
                           Ref<Features::Room::IRoundResultsService> results, Ref<IRoundExitService> exitService,
                           Ref<IRoundDeconstructAnimator> deconstruction, Ref<Round::RoundEndRequestSender> endRequest,
                           Ref<Round::RoundStatsPublisher> stats, Ref<IAudioPlaybackService> audio,
                           Ref<IEventBus> events)
        : _roomEventBus(std::move(roomEventBus)),
          _phases(std::move(phases)),
          _results(std::move(results)),
          _exitService(std::move(exitService)),
          _deconstruction(std::move(deconstruction)),
          _endRequest(std::move(endRequest)),
          _stats(std::move(stats)),
          _audio(std::move(audio)),
          _events(std::move(events)) {}

private:
    void OnStart() override;
    void OnRoundEnded(const RoundEndedEvent&) { _roundEnded.TryComplete(); }
    Task<> FlowAsync(CancellationToken token) override;
    Task<ScreenNavigationEvent> RunPhasesAsync(CancellationToken token);
    Task<ScreenNavigationEvent> LeaveAsync(CancellationToken token);

    Ref<IBingoRoomEventBus> _roomEventBus;
    std::vector<Ref<IRoundEndPhase>> _phases;
    Ref<Features::Room::IRoundResultsService> _results;
    Ref<IRoundExitService> _exitService;
    Ref<IRoundDeconstructAnimator> _deconstruction;
    Ref<Round::RoundEndRequestSender> _endRequest;
    Ref<Round::RoundStatsPublisher> _stats;
    Ref<IAudioPlaybackService> _audio;
    Ref<IEventBus> _events;
    CompletionSource<> _roundEnded;
};

}  // namespace Kavo::Bingo::Room
