#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Round/IBingoRoundInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IRoundTimerService.h"

namespace Kavo::Bingo::Round {

class IRoundCompletionService {
public:
    virtual ~IRoundCompletionService() = default;
    virtual void Start(std::vector<Ref<BingoCards::IBingoCard>> cards) = 0;
    virtual void Stop() = 0;
    // Ends the round at once, without a grace period.
    virtual void EndRound() = 0;
};

// Ends the round: after a grace period when its time is over or the room has no bingos left, at once when all cards
// have won what they can. If the end was missed during a pause, the player leaves without results.
class RoundCompletionService final : public Object, public IRoundCompletionService {
public:
    RoundCompletionService(Ref<IRoundTimerService> timer, Ref<Room::IBingoRoomEventBus> roomEventBus,
                           Ref<Room::IRoundExitService> exitService, Ref<IBingoRoundInfoProvider> infoProvider,
                           Ref<IAppPauseAwareDelay> delay)
        : _timer(std::move(timer)),
          _roomEventBus(std::move(roomEventBus)),
          _exitService(std::move(exitService)),
          _infoProvider(std::move(infoProvider)),
          _delay(std::move(delay)) {}

    void Start(std::vector<Ref<BingoCards::IBingoCard>> cards) override;
    void Stop() override;
    void EndRound() override;

private:
    void OnTimeOver();
    void OnBingosLeftChanged(const Room::BingosLeftChangedEvent& event);
    void OnBingoReceived(const Room::BingoReceivedEvent& event);
    Task<> RunGracePeriodAsync(float seconds, CancellationToken token);

    Ref<IRoundTimerService> _timer;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IRoundExitService> _exitService;
    Ref<IBingoRoundInfoProvider> _infoProvider;
    Ref<IAppPauseAwareDelay> _delay;
    std::vector<Ref<BingoCards::IBingoCard>> _cards;
    bool _hasEnded = false;
    bool _hasGracePeriodStarted = false;
    std::optional<CancellationSource> _lifetime;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
