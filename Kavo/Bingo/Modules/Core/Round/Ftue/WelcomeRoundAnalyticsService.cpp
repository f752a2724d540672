/*
 * Turns the progress of the first round into analytics events, each with the time since the event
 * before. Steps come in through ReportStep(), either from other code or from OnBingoReceived(),
 * which finds out from the room's events when a card is completed. Both ways share _lastStep, so
 * the durations form one chain.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/WelcomeRoundAnalyticsService.h"

namespace Kavo::Bingo::Round {

// The names of the steps in reports, in the order of WelcomeRoundStep.
static constexpr std::array stepNames{
    "ftue_started",          "first_cinematic_completed", "first_card_completed",
    "second_card_completed", "round_summary_completed",   "second_cinematic_completed",
    "video_completed"};

void WelcomeRoundAnalyticsService::Created() {
    Object::Created();
    using Self = WelcomeRoundAnalyticsService;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](Self* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &Self::OnBingoReceived));
}

void WelcomeRoundAnalyticsService::ReportStep(WelcomeRoundStep step) {
    const auto now = _clock->Elapsed();
    // Stores the new time and takes the old one in one go. The first step has no old one, so now
    // stands in and the duration is 0.
    const auto last = std::exchange(_lastStep, now).value_or(now);
    _analytics->SendEvent(WelcomeRoundStepEventData{
        .StepName = stepNames.at(static_cast<std::size_t>(step)),
        .DurationMs = std::chrono::duration_cast<std::chrono::milliseconds>(now - last).count()});
}

void WelcomeRoundAnalyticsService::OnBingoReceived(const Room::BingoReceivedEvent& event) {
    const auto card = std::ranges::find(_cards, event.CardId, &BingoCards::IBingoCard::Id);
    // A card is complete with its last possible bingo: if it can have two, number 1 is passed over
    // and number 2 counts. Unknown cards are ignored.
    if (card == _cards.end() || (*card)->MaxBingoCount() != event.BingoNumber) {
        return;
    }
    _completedCards++;
    if (_completedCards == 1) {
        ReportStep(WelcomeRoundStep::FirstCardCompleted);
    } else if (_completedCards == 2) {
        ReportStep(WelcomeRoundStep::SecondCardCompleted);
    }
}

}  // namespace Kavo::Bingo::Round
