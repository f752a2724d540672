/*
 * Brings the character into the top panel and turns charges and room events into feelings. The
 * view comes first, since the figure is shown in its picture, and the subscriptions come last, so
 * that no handler runs before both are set. When the controller stops, it gives the figure and its
 * photo booth back.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterController.h"

namespace Kavo::Bingo::Character {

COMPONENT(CharacterView);

Task<> CharacterController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<CharacterView>(ViewKey,
                                                  &_roomLayoutView->TopPanel()->CharacterPlaceholder()->Owner(), token);
    _figure = co_await _presenter->ShowAsync(_infoProvider->InfoModel()->CharacterName,
                                             CharacterPresentationContext::RoundWidget, _view->Picture(), token);
    _figure->SetLively(true);
    using Self = CharacterController;
    // Deduces the event type from the handler's signature, so a handler can't be bound to the
    // wrong event.
    auto on = [this]<class TEvent>(void (Self::*handler)(const TEvent&)) {
        UntilStopped(_roomEventBus->Subscribe<TEvent>(this, handler));
    };
    UntilStopped(_chargeService->Charged().Subscribe(this, &Self::OnCharged));
    on(&Self::OnBingoReceived);
    on(&Self::OnLastChanceStarted);
    on(&Self::OnLastChanceEnded);
    on(&Self::OnActivityStarted);
    on(&Self::OnActivityEnded);
}

void CharacterController::OnStop() {
    // The presenter is registered as transient, so this one belongs to the controller alone and
    // nobody else would release its booth.
    _presenter->Dispose();
    ViewControllerWithResultBase::OnStop();
}

void CharacterController::OnCharged(const CharacterCharge& charge) {
    // The source is checked before the completion, so a power-up that completes a cycle still
    // shows Delighted and not Cheerful.
    if (charge.Source == CharacterChargeSource::PowerUp) {
        _figure->Show(CharacterAnimationState::Delighted);
        _view->PlayChargeReaction();
    } else if (charge.IsCompleted) {
        _audioPlayer->PlayInRoundFatherCheerfulSound();
        _figure->Show(CharacterAnimationState::Cheerful);
    } else {
        _figure->Show(CharacterAnimationState::Happy);
    }
}

void CharacterController::OnBingoReceived(const Room::BingoReceivedEvent&) {
    _hasBingo = true;
    _audioPlayer->PlayInRoundFatherThrilledSound();
    _figure->Show(CharacterAnimationState::Thrilled);
}

void CharacterController::OnLastChanceEnded(const Room::LastChanceEndedEvent&) {
    _figure->Show(_hasBingo ? CharacterAnimationState::Satisfied : CharacterAnimationState::Disappointed);
}

}  // namespace Kavo::Bingo::Character
