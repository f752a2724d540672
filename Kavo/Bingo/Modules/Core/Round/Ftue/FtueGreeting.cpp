/*
 * Loads the greeting while it is hidden, shows it with the father in it, and waits for the player.
 * PrepareAsync() has to end before ShowAsync() and WaitForPlayerClickAsync(), since it sets _view
 * and _father, which they use unchecked.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueGreeting.h"

#include "Kavo/Core/Audio/AudioCueIds.h"

namespace Kavo::Bingo::Round {

COMPONENT(FtueGreetingView);

static constexpr auto ViewKey = "Art/popups/kavo-ui-popup-welcome/kavo-ui-popup-welcome";
static constexpr double ExitDelaySeconds = 0.1;

void FtueGreetingView::OnCreated() {
    Component::OnCreated();
    Owner().SetActive(false);
}

void FtueGreeting::Dispose() {
    // The presenter goes first, because its figure was given a picture that belongs to the popup.
    _presenter->Dispose();
    _popup = {};
}

Task<> FtueGreeting::PrepareAsync(CancellationToken token) {
    _popup =
        co_await _assets->InstantiateResourceAsync(ViewKey, &_roomLayoutView->RoundPopupsPlaceholder()->Owner(), token);
    // A popup that is empty and one that lacks the view both end in the error below.
    _view = _popup ? _popup->Get<FtueGreetingView>() : nullptr;
    if (!_view) {
        throw InvalidOperationError("The greeting of the welcome round can't be shown.");
    }
    _father = co_await _presenter->ShowAsync("FatherIntro", Character::CharacterPresentationContext::FtueGreeting,
                                             _view->Picture(), token);
}

Task<> FtueGreeting::ShowAsync(CancellationToken token) {
    _view->Owner().SetActive(true);
    _father->Restart();
    co_await Delay(_view->ShowCharacterDelaySeconds(), std::move(token));
    _father->Show(Character::CharacterAnimationState::Intro);
}

Task<> FtueGreeting::WaitForPlayerClickAsync(CancellationToken token) {
    co_await _view->Prompt()->WaitForClickOrTimeoutAsync(
        token, [audio = _audio] { audio->Play(AudioCueIds::FtueTapToContinue); });
    // With a cancelled token the flow ends here and doesn't begin the exit delay.
    token.ThrowIfCancelled();
    co_await Delay(ExitDelaySeconds, token);
}

}  // namespace Kavo::Bingo::Round
