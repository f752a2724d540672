/*
 * Measures the first round step by step and sends one event for each step. Created() subscribes to
 * the room's events and Dispose() ends that; in between, the cards are remembered so that a bingo
 * can be compared with the most its card can have.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IWelcomeRoundAnalyticsService.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"

namespace Kavo::Bingo::Round {

// The member names are described for reflection and appear as the keys of the event's data, so
// renaming one changes the report.
struct WelcomeRoundStepEventData {
    static constexpr auto EventName = "WELCOME_ROUND_STEP";
    std::string StepName;
    // Since the step before; 0 for the first.
    std::int64_t DurationMs = 0;
};
BOOST_DESCRIBE_STRUCT(WelcomeRoundStepEventData, (), (StepName, DurationMs))

// Notices by itself when cards are completed. The other steps are reported by those who take them.
class WelcomeRoundAnalyticsService final : public Object, public IWelcomeRoundAnalyticsService {
public:
    WelcomeRoundAnalyticsService(Ref<IAnalyticsSender> analytics, Ref<IClock> clock,
                                 Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _analytics(std::move(analytics)), _clock(std::move(clock)), _roomEventBus(std::move(roomEventBus)) {}

    void ReportStep(WelcomeRoundStep step) override;
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    void OnBingoReceived(const Room::BingoReceivedEvent& event);

    Ref<IAnalyticsSender> _analytics;
    Ref<IClock> _clock;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    // Empty until CardsReadyEvent; a bingo before that matches no card and reports nothing.
    BingoCards::BingoCardList _cards;
    // Goes on counting beyond 2, but only the first and second card have a step.
    int _completedCards = 0;
    std::optional<TimeSpan> _lastStep;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
