/*
 * Keeps the last chance open until the player leaves it. OnStart() registers an activity whose
 * execution is WaitForExitAsync(). Exit requests arrive as room events, also from the button made
 * here, and complete _exit, for which that loop waits.
 */
#include "Kavo/Bingo/Modules/Plugins/EndLastChance/EndLastChanceModule.h"

#include "Engine/UI/Button.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationPopupController.h"

namespace Kavo::Bingo::EndLastChance {

using Features::ExitRoundConfirmation::ExitRoundConfirmationPopupController;

void EndLastChanceController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    using Controller = EndLastChanceController;
    UntilStopped(_roomEventBus->Subscribe<Room::BingoReceivedEvent>(
        this, [](Controller* self, const Room::BingoReceivedEvent&) { self->_hasBingo = true; }));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundExitRequestedEvent>(
        this, [](Controller* self, const Room::RoundExitRequestedEvent&) { self->_exit.TryComplete(); }));
    // The first two callbacks hold the controller weakly, so the registration doesn't keep it
    // alive. If it is gone, they finish at once. The last one needs only the round-end tasks and
    // holds them itself.
    RoundLastChance::RoundLastChanceActivity activity{
        .InitializeAsync =
            [weak = Weak<Controller>(Self(this))](const Handle<RectTransform>& slot, const CancellationToken&) {
                if (auto self = weak.lock()) {
                    self->_slot = slot;
                }
                return ReadyTask();
            },
        .ExecuteAsync =
            [weak = Weak<Controller>(Self(this))](CancellationToken token) {
                auto self = weak.lock();
                return self ? self->WaitForExitAsync(std::move(token)) : ReadyTask();
            },
        .CompleteAsync = [tasks = _roundEndTasks](CancellationToken token) { return tasks->WaitAllAsync(token); }};
    UntilStopped(_activities->Register(RoundLastChance::RoundLastChanceActivitySlotId::Slot1, std::move(activity)));
}

Task<> EndLastChanceController::MakeButtonAsync(CancellationToken token) {
    // The button is placed under _slot, so InitializeAsync must have run before. If there is no
    // button, exit requests from elsewhere still work.
    auto object = co_await _assets->InstantiateAsync("BingoRoom/Prefabs/RoomPlugins/EndLastChance/ExitButton",
                                                     &_slot->Owner(), std::move(token));
    if (auto button = object ? object->Get<Button>() : nullptr) {
        UntilStopped(button->Clicked.Subscribe(this, &EndLastChanceController::OnClicked));
    }
}

void EndLastChanceController::OnClicked() {
    _analytics->TrackAction(UiScreens::Room, UiButtons::Exit);
    // Publishes the request rather than completing _exit, so that a click takes the same way as
    // any other request.
    _roomEventBus->Publish(Room::RoundExitRequestedEvent{});
}

Task<> EndLastChanceController::WaitForExitAsync(CancellationToken token) {
    if (!_roomLayoutView->RoundChestRewardsOrigin()) {
        co_await MakeButtonAsync(token);
    }
    while (true) {
        // A completed source can't be waited for again, so each turn needs a new one. Requests
        // made before this point, such as during the popup, are dropped.
        _exit = {};
        co_await Attached(_exit.Task(), token);
        // The lock is kept while the player is asked: an activity that he began meanwhile would be cut off by his
        // answer.
        auto lock = _locks->TryLockActivity(RoundLastChance::RoundLastChanceActivitySlotId::Slot1);
        if (!lock) {
            // Another activity holds the lock, so this request is forgotten and the player has to
            // ask again.
            continue;
        }
        // With a bingo the popup is skipped. If the player decides to stay, the lock goes at the
        // end of this turn and the loop waits for the next request.
        if (_hasBingo ||
            co_await _popups->ShowAsync<ExitRoundConfirmationPopupController>(token, ShowingBehaviour::Child())) {
            co_return;
        }
    }
}

}  // namespace Kavo::Bingo::EndLastChance
