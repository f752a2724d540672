#include "Kavo/Features/RateUs/RateUsService.h"

#include "Kavo/Features/RateUs/RateUsPopupController.h"

namespace Kavo::Features::RateUs {

static const ClassLogger Log("RateUsService");

void RateUsService::Created() {
    _room = _rooms->CurrentRoomNumber();
    _roomChanged = _rooms->RoomChanged().Subscribe(this, &RateUsService::OnRoomChanged);
}

// RoomChanged() is also raised for the player's first room, and when only a room's stored data has changed. Neither
// counts here.
void RateUsService::OnRoomChanged() {
    const auto before = std::exchange(_room, _rooms->CurrentRoomNumber());
    _hasChangedRoom |= before > 0 && before != _room;
}

RateUsStateDto& RateUsService::State() const {
    if (!_state->Data()) {
        _state->SetData(std::make_shared<RateUsStateDto>());
    }
    return *_state->Data();
}

RateUsConfigDto RateUsService::Config() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry && entry->Data ? *entry->Data : RateUsConfigDto();
}

bool RateUsService::IsEligible() const {
    const auto entry = _configuration->GetActiveEntry();
    const auto& state = State();
    if (!entry || !entry->Data || !entry->Data->IsEnabled || state.HasRated || !_hasChangedRoom ||
        !_saga->HasCompletedFirstScene() ||
        _rooms->CurrentRoomNumber() < state.NextEligibleRoom.value_or(entry->Data->FirstShowRoom)) {
        return false;
    }
    const auto cooldown = Seconds(_dismissCooldownSeconds.value_or(entry->Data->DismissCooldownSeconds));
    return !state.LastDismissUtc || _clock->UtcNow() >= *state.LastDismissUtc + cooldown;
}

Task<bool> RateUsService::TryShowAsync(CancellationToken token) {
    if (!IsEligible()) {
        Log->Info("Nobody is asked for a rating now");
        co_return false;
    }
    const auto show = co_await Settled(ShowAsync(token));
    // A cancelled popup doesn't postpone the next prompt: a restart of the app takes the popup away, perhaps before it
    // cancels the token, and that is no answer of the player.
    if (show.IsFailed()) {
        ErrorHandler::Report(Errors::RateUs::TryShowFailedError, "TryShow failed", show.Error());
        Postpone();
        Save();
    }
    co_return show.IsCompleted();
}

Task<> RateUsService::ShowForcedAsync(CancellationToken token) {
    const auto show = co_await Settled(ShowAsync(token));
    if (show.IsFailed()) {
        ErrorHandler::Report(Errors::RateUs::ShowForcedFailedError, "ShowForced failed", show.Error());
    }
}

Task<> RateUsService::ShowAsync(CancellationToken token) {
    const auto result =
        co_await _showPopup->ShowAsync<RateUsPopupController>({.RatingThreshold = Config().RatingThreshold}, token);
    token.ThrowIfCancelled();
    if (result.Stars > 0) {
        State().HasRated = true;
        _analytics->SendEvent(RateUsRatingEventData{result.Stars});
        if (!Text::Trim(result.FeedbackText).empty()) {
            _analytics->SendEvent(RateUsFeedbackEventData{result.FeedbackText});
        }
    } else {
        Postpone();
    }
    Save();
}

// If the disk is full, the answer is remembered until the app ends.
void RateUsService::Save() {
    RunReporting([this] { _state->Save(); });
}

// The next room is counted from the one in which the prompt was due, not from the player's current room.
void RateUsService::Postpone() {
    const auto config = Config();
    auto& state = State();
    state.LastDismissUtc = _clock->UtcNow();
    state.NextEligibleRoom = state.NextEligibleRoom.value_or(config.FirstShowRoom) + config.RepeatEveryRooms;
}

void RateUsService::ResetStateForDebug() {
    State() = RateUsStateDto();
    _hasChangedRoom = false;
    _dismissCooldownSeconds.reset();
    Save();
}

}  // namespace Kavo::Features::RateUs
