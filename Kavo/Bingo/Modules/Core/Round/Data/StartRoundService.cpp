/*
 * Finds a round to play and checks it before anyone gets it. StartAsync() is the way in: it
 * prefers a shipped round and turns to the server if the room has none or loading it fails. A
 * shipped round is picked by LocalRoundSelector, whose state lasts between calls, and is then
 * fitted to the present time, the number of cards and the user. The checks at the end apply to
 * rounds from both sources, and a round that they refuse is not replaced by another.
 */
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"

#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"
#include "Kavo/Core/Utility/LocalConfigLoader.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("StartRoundService");

LocalRoundSelector::Selection LocalRoundSelector::SelectNext(
    const std::string& roomId, const std::vector<Features::Room::LocalRoundSetConfig>& sets) {
    // Stores the new room and compares the one before it. For the rooms A, A, B, A the second call
    // goes on with A's set, while the third and the fourth start afresh.
    if (std::exchange(_roomId, roomId) != roomId) {
        _sets.reset();
        _activeSet.reset();
        _rounds.clear();
    }
    if (!_activeSet) {
        if (!_sets) {
            std::vector<std::string> folders;
            std::ranges::transform(sets, std::back_inserter(folders), &Features::Room::LocalRoundSetConfig::SetFolder);
            _sets.emplace(std::move(folders));
        }
        // Picked once and then kept until the room changes, so the calls in between draw from the
        // same set.
        _activeSet = _sets->PickNext();
    }
    // The bag of a set is made at its first use and then reused, because a new one would forget
    // which rounds have already come. Changes to the set's file names therefore have no effect
    // until the room changes.
    auto bag = _rounds.find(*_activeSet);
    if (bag == _rounds.end()) {
        auto set = std::ranges::find(sets, *_activeSet, &Features::Room::LocalRoundSetConfig::SetFolder);
        if (set == sets.end()) {
            throw InvalidOperationError("The room has no round set " + *_activeSet + " any more.");
        }
        bag = _rounds.emplace(*_activeSet, ShuffleBag<std::string>(set->RoundFileNames)).first;
    }
    return {*_activeSet, bag->second.PickNext()};
}

// Shipped rounds aim at all of their cards. This removes the targets on cards that aren't played.
static void KeepTargetsOnCards(StartRoundDataModel& round) {
    // Works on the shared details in place. If cards 11 and 12 are left, a target on card 13 is
    // erased. Missing details or targets are passed over.
    auto keep = [&](const Ref<ModifierDetailsDataModel>& details) {
        if (details && details->Targets) {
            std::erase_if(*details->Targets, [&](const auto& target) {
                return std::ranges::find(round.Cards, target->CardId, &CardDataModel::CardId) == round.Cards.end();
            });
        }
    };
    if (round.PowerUps) {
        for (const auto& powerUp : round.PowerUps->Queue) {
            // Absent details become null, which `keep` ignores.
            keep(powerUp->Details.value_or(nullptr));
        }
    }
    if (round.Experience && round.Experience->Modifiers) {
        for (const auto& modifier : *round.Experience->Modifiers) {
            keep(modifier.Details);
        }
    }
}

Task<Ref<StartRoundDataModel>> LocalRoundDataService::LoadAsync(std::string roomFileName, int cardCount,
                                                                CancellationToken token) {
    auto selected = _selector->SelectNext(roomFileName, _localRooms->GetRoundSets(roomFileName));
    auto path = "Configs/Rooms/" + roomFileName + "/" + selected.SetFolder + "/" + selected.RoundFileName;
    auto round = std::make_shared<StartRoundDataModel>(
        co_await LocalConfigLoader::LoadConfigAsync<StartRoundDataModel>(std::move(path), token));
    token.ThrowIfCancelled();
    // Replaces the start time from the file, which can't fit the moment of playing, by a random
    // moment shortly after now. The result is in milliseconds since the epoch.
    auto start = _clock->UtcNow() + Seconds(_random.NextFloat(RoundStartTimingConfig::MinStartOffsetSeconds,
                                                              RoundStartTimingConfig::MaxStartOffsetSeconds));
    round->StartRoundTs = std::chrono::duration_cast<std::chrono::milliseconds>(start.time_since_epoch()).count();
    auto available = static_cast<int>(round->Cards.size());
    // Too few cards are reported but don't stop the round: with 4 requested and 3 available it
    // goes on with 3.
    if (available < cardCount) {
        ErrorHandler::Report(Errors::Bingo::Round::CardCountExceedsAvailableWarning,
                             Text::Format("Requested cardCount ({0}) exceeds available cards ({1}) in round '{2}'. "
                                          "Using all available cards.",
                                          cardCount, available, selected.RoundFileName));
    }
    // Keeps the first cards and never adds empty ones, since the count is limited to what is
    // there. A negative count gives 0.
    round->Cards.resize(static_cast<std::size_t>(std::clamp(cardCount, 0, available)));
    // Has to follow the resize, because it judges the targets by the cards that are left.
    KeepTargetsOnCards(*round);
    // Joins both ids with a dot, so round "r7" and user "u3" give "r7.u3". Without a user id the
    // field stays as it was loaded.
    if (auto userId = _user ? _user->UserId() : ""; !userId.empty()) {
        round->UserRoundId = round->RoundId + "." + userId;
    }
    co_return round;
}

// Throws if a list of the round has a null entry. Other lists may have null for kinds that are yet to come.
static void RefuseHoles(const StartRoundDataModel& round) {
    auto check = [](const auto& list) {
        if (std::ranges::find(list, nullptr) != list.end()) {
            throw InvalidOperationError("A list of the round has a hole.");
        }
    };
    auto checkTargets = [&](const Ref<ModifierDetailsDataModel>& details) {
        if (details->Targets) {
            check(*details->Targets);
        }
    };
    if (round.PowerUps) {
        // The queue is checked first because the loop below dereferences its entries.
        check(round.PowerUps->Queue);
        for (const auto& powerUp : round.PowerUps->Queue) {
            if (powerUp->Details) {
                checkTargets(*powerUp->Details);
            }
        }
    }
    if (round.Experience && round.Experience->Modifiers) {
        for (const auto& modifier : *round.Experience->Modifiers) {
            checkTargets(modifier.Details);
        }
    }
}

// Throws for a round that nobody could play, because whoever gets a round pays for it.
static void RefuseUnplayable(const StartRoundDataModel& round) {
    if (round.Balls.Sequence.empty()) {
        throw InvalidOperationError("The round has no balls.");
    }
    // Each player is shown as he joins, so there can't be any number of them.
    constexpr int maximum = 10'000;
    for (const int count : {round.NumberOfPlayers, round.BingosLeft}) {
        // 0 and 10,000 are still accepted; -1 and 10,001 are not.
        if (count < 0 || count > maximum) {
            throw InvalidOperationError("The round has " + std::to_string(count) + " players or bingos.");
        }
    }
    // Compared in floating point, so that an extreme timestamp can't overflow when both durations
    // are brought to one unit.
    const auto start = std::chrono::duration<double, std::milli>(static_cast<double>(round.StartRoundTs));
    if (start < SmallestTime.time_since_epoch() || start > LargestTime.time_since_epoch()) {
        throw InvalidOperationError("The round begins in no year.");
    }
}

Task<Ref<StartRoundDataModel>> StartRoundService::LoadAsync(int roomNumber, std::string roomId, int cardCount, int mode,
                                                            CancellationToken token) {
    if (auto fileName = _localRooms->GetFileName(roomNumber)) {
        // Settled() holds a failure back as a value, so that the server can be tried next.
        auto shipped = co_await Settled(_local->LoadAsync(*fileName, cardCount, token));
        // Checked before the result, so that a cancelled load isn't taken for a missing round and
        // sent on to the server.
        token.ThrowIfCancelled();
        if (shipped.IsCompleted()) {
            co_return shipped.Value();
        }
        Log->Error("This version lacks rounds of the room " + *fileName, shipped.Error());
    }
    co_return co_await _remote->LoadAsync(std::move(roomId), cardCount, mode, std::move(token));
}

Task<Ref<StartRoundDataModel>> StartRoundService::StartAsync(int roomNumber, std::string roomId, int cardCount,
                                                             int mode, CancellationToken token) {
    auto round = co_await LoadAsync(roomNumber, std::move(roomId), cardCount, mode, std::move(token));
    if (round) {
        // The order matters little for the limits, but both checks come before the round is
        // returned. A null round skips them and is returned as null.
        RefuseHoles(*round);
        RefuseUnplayable(*round);
    }
    co_return round;
}

}  // namespace Kavo::Bingo::Round
