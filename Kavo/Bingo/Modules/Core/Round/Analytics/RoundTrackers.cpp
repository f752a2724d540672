/*
 * Turns what happens in a room into analytics events. Four trackers subscribe in Created(), keep a
 * little state between events, and read the standing of the cards or the character from
 * RoundObserver where they need it, so the figures are those of the moment of reading.
 * RoundStartedEvent resets the state of the first three trackers, and LastChanceStartedEvent that
 * of the last. The start of the last chance is the dividing line: it freezes the figures of the
 * main round, stops the step reports and opens the count of last chance daubs. No tracker sends an
 * event while the round data is missing.
 */
#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundTrackers.h"

#include "Base/Guid.h"
#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Features/Room/FtueRoomResolver.h"

namespace Kavo::Bingo::Round {

using BingoCards::DaubSource;
using BingoCards::ModifierType;

void RoundAnalyticsTracker::Created() {
    Object::Created();
    using Self = RoundAnalyticsTracker;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::PowerUpUsedEvent>(this, &Self::OnPowerUpUsed));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &Self::OnRoundEnded));
}

// The state is reset before the data is checked, so a round whose start can't be reported still
// doesn't inherit counts from the one before.
void RoundAnalyticsTracker::OnRoundStarted(const Room::RoundStartedEvent&) {
    _powerUps.clear();
    _mainRound.reset();
    // The observer counts from the opening of the room, so the end of the round needs this
    // baseline to subtract.
    _start = _round->Character();
    const auto& round = _round->RoundData();
    const int room = _progress->RoundRoomNumber();
    const auto cards = _configs->GetConfig(room)->Modules.Cards;
    if (!round || !cards) {
        return;
    }
    // A config without MaxBingoOnCard counts as one bingo per card, so IsMultiBingo is true only
    // from 2 upwards. CardsAmount comes from the observer, which must have received the cards by
    // now.
    RoundStartEventData start{.RoundId = round->RoundId,
                              .UserRoundId = round->UserRoundId,
                              .RoomNumber = room,
                              .CardsAmount = static_cast<std::int32_t>(_round->Cards().size()),
                              .ModeNumber = _progress->CurrentActiveModeId(),
                              .IsMultiBingo = cards->MaxBingoOnCard.value_or(1) > 1,
                              .IsTutorial = room < Features::Room::IFtueRoomResolver::FirstNonFtueRoomNumber};
    if (round->Character) {
        start.CharacterId = round->Character->CharacterId;
    }
    if (cards->BingoPattern && cards->BingoPattern->Type) {
        start.BingoPattern = Enums::Name(*cards->BingoPattern->Type);
    }
    // Both senders get the same event, so it is passed on without being moved.
    _analytics->SendEvent(start);
    _techAnalytics->SendEvent(start);
}

void RoundAnalyticsTracker::OnPowerUpUsed(const Room::PowerUpUsedEvent& event) {
    // A set _mainRound means that the last chance has begun, and power-ups used from then on don't
    // belong to the main round.
    if (!_mainRound) {
        _powerUps[event.PowerUpType]++;
    }
}

void RoundAnalyticsTracker::OnRoundEnded(const Room::RoundEndedEvent&) {
    const auto& round = _round->RoundData();
    if (!round) {
        return;
    }
    // Takes the standing saved when the last chance began, or the present one if the round ended
    // without a last chance.
    const auto [bingos, character] = _mainRound ? *_mainRound : Now();
    // With 1 completion and 10 steps at the start and 2 and 17 now, the round is reported with 1
    // completion and 7 steps.
    const auto progress = character - _start;
    // BingosAmount is read from the cards as they are now and so includes bingos of the last
    // chance, while the four card fields hold those of the main round. A card that the round lacks
    // stays empty instead of 0. Looking up a power-up that wasn't used adds it to the map with 0,
    // which is the number to report.
    _analytics->SendEvent(RoundEndEventData{.RoundId = round->RoundId,
                                            .UserRoundId = round->UserRoundId,
                                            .BingosAmount = GetTotalBingoCount(_round->Cards()),
                                            .Card1BingosRound = bingos[0],
                                            .Card2BingosRound = bingos[1],
                                            .Card3BingosRound = bingos[2],
                                            .Card4BingosRound = bingos[3],
                                            .SingleDaubUsed = _powerUps[PowerUpType::SingleDaub],
                                            .DoubleDaubUsed = _powerUps[PowerUpType::DoubleDaub],
                                            .InstantWinUsed = _powerUps[PowerUpType::InstantBingo],
                                            .ClusterUsed = _powerUps[PowerUpType::Cluster],
                                            .GachaUsed = _powerUps[PowerUpType::Gacha],
                                            .CandyUsed = _powerUps[PowerUpType::Candy],
                                            .BombUsed = _powerUps[PowerUpType::Bomb],
                                            .CharacterCompletionsAmountRound = progress.Completions,
                                            .CharacterProgressionRound = progress.Steps});
}

void RoundExitTracker::Created() {
    Object::Created();
    using Self = RoundExitTracker;
    // A new round makes the tracker ready to report again; without this only the first round in
    // the room would get an exit event.
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(
        this, [](Self* self, const Room::RoundStartedEvent&) { self->_isReported = false; }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundEndedEvent>(
        this, [](Self* self, const Room::RoundEndedEvent&) { self->Report(Room::RoundExitReason::Finished); }));
    // The requested reason goes straight to Report(), as the signal carries just that.
    _subscriptions.push_back(_exitService->ExitRequested().Subscribe(this, &Self::Report));
    _subscriptions.push_back(_events->Subscribe<Features::Room::GlobalRoundCompletedEvent>(
        this,
        [](Self* self, const Features::Room::GlobalRoundCompletedEvent& event) { self->Report(event.ExitReason); }));
}

// Several sources can tell of the same exit. The exchange sets the flag and returns its former
// value, so the first call sees false and sends, and later ones see true and do nothing. The flag
// is tested before the round data, so a call without data sets it too.
void RoundExitTracker::Report(Room::RoundExitReason reason) {
    const auto& round = _roundDataService->RoundData();
    if (!std::exchange(_isReported, true) && round) {
        _analytics->SendEvent(RoundExitEventData{round->RoundId, round->UserRoundId, _progress->CurrentRoomNumber(),
                                                 _progress->RoundsPlayedInRoomCount(), Enums::Name(reason)});
    }
}

void RoundValidationAnalyticsTracker::Created() {
    Object::Created();
    using Self = RoundValidationAnalyticsTracker;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &Self::OnBallCalled));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::PowerUpUsedEvent>(this, &Self::OnPowerUpUsed));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::ModifierActivatedEvent>(this, &Self::OnModifierActivated));
}

// Gives the name used in the events, such as CLUSTER. The type has to be in the enum's table, as
// the entry found is used without a check.
static std::string WireName(PowerUpType type) {
    return Enums::TableOf<PowerUpType>().Find(static_cast<std::int64_t>(type))->Wire;
}

// Numbering starts at 0 in each round, and patterns are forgotten because they are kept by card
// id, which a later round may use again.
void RoundValidationAnalyticsTracker::OnRoundStarted(const Room::RoundStartedEvent&) {
    _isRunning = true;
    _eventNumber = 0;
    _patterns.clear();
}

void RoundValidationAnalyticsTracker::OnBallCalled(const Room::BallCalledEvent& event) {
    Send({.IsBall = true, .BallNumber = event.BallNumber});
}

void RoundValidationAnalyticsTracker::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    // Daubs from other sources are left out here, since power-ups and modifiers report their daubs
    // as a number in their own steps.
    if (event.Source == DaubSource::Player) {
        Send({.IsManualDaub = true, .ManualDaubCellIndex = event.Cell->Index(), .ManualDaubCardId = event.CardId});
    }
}

// A power-up that acts at once is reported as triggered and activated in one step. A deferred one
// is only triggered here, and OnModifierActivated() reports the activation later.
void RoundValidationAnalyticsTracker::OnPowerUpUsed(const Room::PowerUpUsedEvent& event) {
    RoundValidationEventData step{.IsPuTriggered = true, .PuTriggeredType = WireName(event.PowerUpType)};
    // The power-ups that only put a modifier on a cell, which acts when the cell is daubed.
    static constexpr std::array deferred{PowerUpType::Bomb, PowerUpType::Candy, PowerUpType::Gacha,
                                         PowerUpType::InstantBingo};
    if (std::ranges::find(deferred, event.PowerUpType) == deferred.end()) {
        step.IsPuActivated = true;
        // The details, the object they hold and its target list can each be absent, so they are
        // tested in this order before the size is read. Three targets give PuDaubs 3.
        if (event.Details && *event.Details && (*event.Details)->Targets) {
            step.PuDaubs = static_cast<std::int32_t>((*event.Details)->Targets->size());
        }
    }
    Send(std::move(step));
}

// IsPuTriggered stays false, because the step for the use of the power-up has already told that. A
// bomb thus gives one triggered step and, when it goes off, one activated step.
void RoundValidationAnalyticsTracker::OnModifierActivated(const Room::ModifierActivatedEvent& event) {
    RoundValidationEventData step{
        .IsPuActivated = true, .PuDaubs = event.DaubsApplied, .IsPuActivationChained = event.IsChained};
    // Each ModifierType has the name of the PowerUpType that brings it.
    if (const auto type = Enums::Parse<PowerUpType>(Enums::Name(event.Type))) {
        // A modifier without a power-up of the same name is still reported, but without a type.
        step.PuTriggeredType = WireName(*type);
    }
    Send(std::move(step));
}

// Every step passes through here to get the ids, its number and the standing of the cards. The
// handlers fill in only what is special to their step.
void RoundValidationAnalyticsTracker::Send(RoundValidationEventData step) {
    const auto& round = _round->RoundData();
    if (!_isRunning || !round) {
        return;
    }
    step.RoundId = round->RoundId;
    step.UserRoundId = round->UserRoundId;
    // The number is taken after the checks, so dropped steps leave no gaps in the sequence.
    step.EventNumber = _eventNumber++;
    // Adds the patterns that are complete now to those seen earlier in the round and counts the
    // whole set. If a card showed one pattern before and shows only a different one now, it counts
    // 2, so the number can't fall during a round.
    const auto bingos = _round->ForEachCard([this](const auto& card) {
        auto& counted = _patterns[card->Id()];
        for (const auto& pattern : _round->CompletePatterns(*card)) {
            counted.insert(pattern);
        }
        return counted.size();
    });
    const auto oneToGo = _round->OneToGoCounts();
    // std::tuple_cat turns the array of four into a tuple, which can be assigned to the tied
    // fields in card order. Empty entries stay empty.
    std::tie(step.BingoCard1, step.BingoCard2, step.BingoCard3, step.BingoCard4) = std::tuple_cat(bingos);
    std::tie(step.OneToGoCard1, step.OneToGoCard2, step.OneToGoCard3, step.OneToGoCard4) = std::tuple_cat(oneToGo);
    _analytics->SendEvent(std::move(step));
}

void LastChanceAnalyticsTracker::Created() {
    Object::Created();
    using Self = LastChanceAnalyticsTracker;
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceEndedEvent>(this, &Self::OnLastChanceEnded));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::LastChanceActivatedEvent>(this, &Self::OnActivated));
}

// Daubs and character progress are counted from here, so the first activation doesn't include
// anything from the main round.
void LastChanceAnalyticsTracker::OnLastChanceStarted(const Room::LastChanceStartedEvent&) {
    _isActive = true;
    _daubs = {};
    _character = _round->Character();
}

void LastChanceAnalyticsTracker::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    if (!_isActive) {
        return;
    }
    switch (event.Source) {
        case DaubSource::LastChanceCannon:
            _daubs.Cannon++;
            break;
        case DaubSource::LastChanceWildDaubs:
            _daubs.Wild++;
            break;
        // The power-up sources share one counter, as the event has a single field for them.
        // Sources that aren't listed, such as the player's own daubs, aren't counted.
        case DaubSource::DaubPowerUp:
        case DaubSource::ClusterPowerUp:
        case DaubSource::CandyPowerUp:
        case DaubSource::BombPowerUp:
        case DaubSource::GachaPowerUp:
            _daubs.PowerUps++;
            break;
        default:
            break;
    }
}

// Sends what has gathered since the previous activation, or since the start of the last chance for
// the first one. Without round data it returns before the counts are taken, so they remain for the
// next activation.
void LastChanceAnalyticsTracker::OnActivated(const Room::LastChanceActivatedEvent& event) {
    const auto& round = _round->RoundData();
    if (!round) {
        return;
    }
    // Reads and clears in one step, so no daub is reported with two activations.
    const auto daubs = std::exchange(_daubs, {});
    // The exchange returns the old baseline and stores the present standing as the new one. From a
    // baseline of 2 steps, a standing of 3 gives 1; another activation without a charge in between
    // gives 0.
    const auto progress = _round->Character() - std::exchange(_character, _round->Character());
    LastChanceUseEventData use{.RoundId = round->RoundId,
                               .UserRoundId = round->UserRoundId,
                               .LastChanceId = Guid::New().Text(),
                               .ActivationNumber = event.ActivationNumber,
                               .ActivationType = Enums::Name(event.Type),
                               .IsActivationFree = event.IsFree,
                               .CannonDaubs = daubs.Cannon,
                               .WildDaubs = daubs.Wild,
                               .PuDaubs = daubs.PowerUps,
                               .CharacterCompletionAmount = progress.Completions,
                               .CharacterProgression = progress.Steps};
    // These are the patterns complete at this moment, including ones not won yet. Nothing is
    // carried over from earlier events, unlike in the step reports.
    const auto bingos =
        _round->ForEachCard([this](const auto& card) { return _round->CompletePatterns(*card).size(); });
    const auto oneToGo = _round->OneToGoCounts();
    std::tie(use.Card1Bingos, use.Card2Bingos, use.Card3Bingos, use.Card4Bingos) = std::tuple_cat(bingos);
    std::tie(use.Card1OneToGoAmount, use.Card2OneToGoAmount, use.Card3OneToGoAmount, use.Card4OneToGoAmount) =
        std::tuple_cat(oneToGo);
    _analytics->SendEvent(std::move(use));
}

}  // namespace Kavo::Bingo::Round
