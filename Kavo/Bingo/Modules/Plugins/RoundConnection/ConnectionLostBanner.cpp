/*
 * Shows a banner with a countdown while the round's connection is offline. The controller loads
 * the view, follows the connection's state and has the view shown or hidden, while a loop of its
 * own refreshes the seconds. The view runs two independent animations, one for its scale and one
 * for the turning icon, and both end when it is deactivated.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/ConnectionLostBanner.h"

#include "Kavo/Bingo/Common/LocalizationDataConstants.h"

namespace Kavo::Bingo::RoundConnection {

static const ClassLogger Log("ConnectionLostBannerController");

COMPONENT(ConnectionLostBannerView);

void ConnectionLostBannerView::SetRemainingSeconds(int seconds) {
    _reconnectingLocalize->Bind(LocalizationDataConstants::ConnectionLostReconnecting, seconds);
}

void ConnectionLostBannerView::Show() {
    // A banner that is still shrinking is active, so it grows again from its present size instead
    // of jumping to zero.
    if (!Owner().IsActiveSelf()) {
        OwnTransform().SetLocalScale(0);
        Owner().SetActive(true);
    }
    // A hide that is under way has to be stopped, or its completion would deactivate the banner
    // that is just being shown.
    _scaling.Kill();
    _scaling = Tween::Scale(this, 1, _showDurationSeconds).Eased(Ease::OutBack);
    StartTurning();
}

void ConnectionLostBannerView::StartTurning() {
    if (_turning.IsAlive()) {
        return;
    }
    // A turn that was killed halfway leaves the icon askew, so a new one starts from upright.
    _reconnectionIcon->SetLocalRotation({});
    _turning = Sequence()
                   .Append(Tween::Rotate(_reconnectionIcon, -360, _turnDurationSeconds).Eased(Ease::InOutCubic))
                   .Interval(_turnPauseSeconds)
                   .LinkTo(this)
                   .Loops(Tween::Forever);
}

// The icon goes on turning while the banner shrinks; HideImmediate stops it at the end.
void ConnectionLostBannerView::Hide() {
    if (Owner().IsActiveSelf()) {
        _scaling.Kill();
        _scaling = Tween::Scale(this, 0, _hideDurationSeconds)
                       .Eased(Ease::InBack)
                       .OnComplete(this, &ConnectionLostBannerView::HideImmediate);
    }
}

void ConnectionLostBannerView::HideImmediate() {
    _scaling.Kill();
    _turning.Kill();
    OwnTransform().SetLocalScale(0);
    Owner().SetActive(false);
}

Task<> ConnectionLostBannerController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<ConnectionLostBannerView>(
        ViewKey, &_roomLayoutView->ConnectionBannerPlaceholder()->Owner(), token);
    // Subscribes only when the view is there, because OnStateChanged uses it. The call after it
    // makes up for changes that happened during loading.
    UntilStopped(_connection->StateChanged().Subscribe(this, &ConnectionLostBannerController::OnStateChanged));
    OnStateChanged(_connection->State());
}

void ConnectionLostBannerController::OnStop() {
    _countdown.Cancel();
    ViewControllerWithResultBase::OnStop();
}

void ConnectionLostBannerController::OnStateChanged(RoundConnectionState state) {
    if (state == RoundConnectionState::Backgrounded) {
        return;  // a pause changes nothing about what the banner shows
    }
    // Stops the old countdown before a new one starts, so two never write to the label. A pause
    // returns above this, so a running countdown survives it.
    _countdown.Cancel();
    switch (state) {
        case RoundConnectionState::Online:
            _view->Hide();
            break;
        case RoundConnectionState::Offline:
            _countdown = CancellationSource(LifetimeToken());
            Forget(CountDownAsync(_countdown.Token()), Log, _countdown.Token());
            _view->Show();
            break;
        default:
            // A lost round leaves no time for the animation, since the player's exit is requested
            // right after this change.
            _view->HideImmediate();
            break;
    }
}

Task<> ConnectionLostBannerController::CountDownAsync(CancellationToken token) {
    while (true) {
        const float untilTimeout = _connection->RemainingTimeoutSeconds().value_or(0);
        // The nearer end counts: with 28 seconds to the deadline and 7.9 until the balls run out,
        // it shows 7, as the fraction is cut off. If the buffer gives no time, the deadline alone
        // counts.
        _view->SetRemainingSeconds(
            static_cast<int>(std::min(untilTimeout, _ballBuffer->RemainingBufferSeconds().value_or(untilTimeout))));
        co_await Delay(1, token, Time::Unscaled);
    }
}

}  // namespace Kavo::Bingo::RoundConnection
