/*
 * Decides which configuration a room number stands for: a shipped room, a downloaded one, or a
 * renumbered copy of a shipped one. InitAsync has to run first, as it fills both the storage and
 * the map of shipped rooms. EnsureConfigLoadedAsync then downloads what is lacking, refuses rooms
 * that can't be played and stores the rest. The getters work from memory alone and turn a room
 * into its target, to which the carry-over from the carry-over service is added.
 */
#include "Kavo/Features/Room/RoomConfigsService.h"

#include <boost/algorithm/string/join.hpp>

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/RoundModes/RoundModesService.h"

namespace Kavo::Features::Room {

static const ClassLogger Log("RoomConfigsService");

// A result has at least one round mode, since a room without modes throws. Other gaps are filled:
// missing card counts become an empty list, and a missing target becomes 0.
static RoomTargetConfig ToTargetConfig(const RoomDataModel& room) {
    const auto& bcs = room.Bcs;
    if (!bcs.Modes || bcs.Modes->empty()) {
        throw InvalidOperationError(Text::Format("Room {0} can't be played in any mode.", room.RoomNumber));
    }
    RoomTargetConfig config{.TargetUnit = room.Skin.TargetUnit,
                            .AllowedCardsCount = bcs.AllowedCardsCount.value_or(std::vector<int>())};
    if (bcs.RoomTargets) {
        // If several entries carry the RoomTarget id, the first one counts.
        auto target = std::ranges::find(*bcs.RoomTargets, SkuId::RoomTarget, &SkuExtensions::GetSkuId);
        config.TargetValue = target == bcs.RoomTargets->end() ? 0 : SkuExtensions::GetAmount(*target);
    }
    std::ranges::transform(*bcs.Modes, std::back_inserter(config.RoundModes), &RoundModes::ToRoundModeData);
    return config;
}

// Throws if a round in this room couldn't begin, couldn't be won or wouldn't end, though the player has paid for it.
static void RefuseUnplayable(const RoomDataModel& room) {
    (void)ToTargetConfig(room);
    constexpr int minute = 60'000;
    const auto& modules = room.Modules;
    // Missing balls or a missing interval read as 0, which the check below refuses. An interval of
    // 2500 ms passes, 0 and 60,001 don't.
    const int interval = modules.Balls ? modules.Balls->IntervalMs.value_or(0) : 0;
    // Unlike the interval, a missing grace period is fine: it reads as 0, and just the upper bound
    // of a minute is checked.
    const int grace = modules.RoundEndGracePeriod ? modules.RoundEndGracePeriod->GracePeriodMs.value_or(0) : 0;
    if (!modules.Cards || modules.Cards->MaxBingoOnCard.value_or(0) < 1 || interval < 1 || interval > minute ||
        grace > minute) {
        throw InvalidOperationError(Text::Format("Nobody can win in room {0}.", room.RoomNumber));
    }
    // A reward that can't be read would cost the player all other rewards of his round.
    const auto bingos = room.Bcs.BaseBingoRewards.value_or(RoomProgression::BaseBingoRewardsDataModel());
    // The amounts themselves are dropped. GetAmount is called for the error it throws on a reward
    // it can't read, and missing lists count as empty.
    for (const auto& rewards : {bingos.Unique, bingos.Extra, room.Bcs.BaseRoundCompletionRewards}) {
        std::ranges::for_each(rewards.value_or(std::vector<SkuItemDataModel>()), &SkuExtensions::GetAmount);
    }
}

Task<> RoomConfigsService::InitAsync(CancellationToken token) {
    co_await _storage->InitAsync(token);
    // The storage returns quietly when it is cancelled, so the cancellation has to be raised here.
    token.ThrowIfCancelled();
    std::vector<std::string> numbers;
    for (auto& room : co_await _loader->LoadLocalConfigsAsync(token)) {
        // Read before the room is moved into the map, as the log lines below still need it.
        int number = room.RoomNumber;
        if (!IsRoomNumberNavigable(number)) {
            continue;
        }
        if (!_localRooms.emplace(number, std::make_shared<const RoomDataModel>(std::move(room))).second) {
            Log->Error("Room " + std::to_string(number) + " is shipped twice; the first one counts.");
            continue;
        }
        numbers.push_back(std::to_string(number));
    }
    Log->Info("Local room configs loaded: [" + boost::algorithm::join(numbers, ", ") + "]");
}

// Missing means that the server has no such room, and Failed covers everything else that went
// wrong. Preloading relies on the difference: it stops at Missing but goes on to the next room
// after Failed.
Task<RoomConfigEnsureResult> RoomConfigsService::EnsureConfigLoadedAsync(int roomNumber, CancellationToken token) {
    if (!IsRoomNumberNavigable(roomNumber)) {
        co_return RoomConfigEnsureResult::Failed;
    }
    if (!HasConfig(roomNumber)) {
        // The error is kept in the outcome, so that a cancellation can be told from a failed
        // download before anything is logged.
        auto outcome = co_await Settled(_loader->LoadRemoteConfigAsync(roomNumber, token));
        if (token.IsCancelled()) {
            // Nothing is stored after a cancellation, even if the room has arrived. When there is
            // no error to pass on, the answer is Failed.
            outcome.Rethrow();
            co_return RoomConfigEnsureResult::Failed;
        }
        if (!outcome.IsCompleted()) {
            Log->Warn(Text::Format("Failed to load remote room config {0}", roomNumber), outcome.Error());
            co_return RoomConfigEnsureResult::Failed;
        }
        auto room = outcome.Value();
        if (!room) {
            Log->Info(Text::Format("Room config {0} is not on the server", roomNumber));
            co_return RoomConfigEnsureResult::Missing;
        }
        // Downloaded rooms are kept for good, so one that can't be played must not be stored.
        try {
            RefuseUnplayable(*room);
        } catch (const Exception&) {
            Log->Warn(Text::Format("Remote room config {0} can't be played", roomNumber), std::current_exception());
            co_return RoomConfigEnsureResult::Failed;
        }
        _storage->AddOrReplace(std::move(*room));
        // The storage files the room under the number it carries. If room 9 came back for a
        // request for 8, room 8 would still be unknown here.
        if (!HasConfig(roomNumber)) {
            co_return RoomConfigEnsureResult::Failed;
        }
    }
    // Rooms that were known already come here too, so a carry-over left pending is settled without
    // a download.
    ResolvePendingCarryOver(roomNumber);
    co_return RoomConfigEnsureResult::Loaded;
}

Ref<const RoomDataModel> RoomConfigsService::TryGet(int roomNumber) const {
    if (!IsRoomNumberNavigable(roomNumber)) {
        return nullptr;
    }
    // A shipped room wins over a downloaded one with the same number.
    auto local = _localRooms.find(roomNumber);
    return local == _localRooms.end() ? _storage->TryGet(roomNumber) : local->second;
}

// Doesn't return null: it falls back to a shipped room, or reports the error and throws if there
// is none to take.
Ref<const RoomDataModel> RoomConfigsService::GetConfig(int roomNumber) const {
    if (auto room = TryGet(roomNumber)) {
        return room;
    }
    // Takes the nearest shipped room below, or else room 1.
    auto above = _localRooms.upper_bound(roomNumber);
    // With rooms 1, 2 and 5 shipped, room 4 finds 5 above it and takes 2, and room 9 finds the end
    // and takes 5. If nothing lies below, std::prev would step before the beginning of the map,
    // hence the separate case.
    auto fallback = above == _localRooms.begin() ? _localRooms.find(1) : std::prev(above);
    if (fallback == _localRooms.end()) {
        auto message = Text::Format("Can't find room config {0}", roomNumber);
        ErrorHandler::Report(Errors::Bingo::RoomConfigs::ConfigNotFoundError, message);
        throw InvalidOperationError(message);
    }
    Log->Warn(Text::Format("Room config {0} is not loaded; using fallback local room config", roomNumber));
    // The shipped room is shared, so a copy gets the new number and name. The copy isn't stored,
    // so HasConfig stays false and the real room can still be downloaded.
    auto room = std::make_shared<RoomDataModel>(*fallback->second);
    room->RoomNumber = roomNumber;
    room->Name = std::to_string(roomNumber);
    return room;
}

int RoomConfigsService::GetNextRoomNumber(int currentRoomNumber) const {
    // At the last navigable room the answer is that room itself.
    return IsRoomNumberNavigable(currentRoomNumber + 1) ? currentRoomNumber + 1 : currentRoomNumber;
}

RoomTargetConfig RoomConfigsService::GetConfiguredRoomTargetConfig(int roomNumber) const {
    return ToTargetConfig(*GetConfig(roomNumber));
}

RoomTargetConfig RoomConfigsService::GetRoomTargetConfig(int roomNumber) {
    // A fallback room has another room's target, so the pending carry-over waits until the real
    // configuration is there.
    if (HasConfig(roomNumber)) {
        ResolvePendingCarryOver(roomNumber);
    }
    auto config = GetConfiguredRoomTargetConfig(roomNumber);
    // A carry-over of 30 raises a target of 100 to 130. A negative one counts as 0, so it can't
    // lower the target.
    config.TargetValue += std::max(0, _carryOver->GetCarryOverAmount(roomNumber, config.TargetValue));
    return config;
}

void RoomConfigsService::ResolvePendingCarryOver(int roomNumber) {
    // Takes the target without carry-over. GetRoomTargetConfig would call this method again
    // without end.
    _carryOver->ResolvePendingCarryOver(roomNumber, GetConfiguredRoomTargetConfig(roomNumber).TargetValue);
}

}  // namespace Kavo::Features::Room
