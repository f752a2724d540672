/*
 * Takes an offer from a request or a trigger to an open popup. MonetizationFeatureController
 * listens for both events: a request shows the offer straight away, a trigger puts it in a queue
 * until the app is idle, and both end in TryShowOfferAsync. That opens a scope for the one offer,
 * whose controllers share a single OfferEventContext, and the scope completes when
 * OfferPopupController does. The popup follows that context to know when to lock and when to
 * close.
 */
#include "Kavo/Features/Monetization/MonetizationControllers.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Monetization/Engines/OfferEngineControllerBase.h"
#include "Kavo/Features/Monetization/Offer/OfferClaimController.h"
#include "Kavo/Features/Monetization/Widget/OfferWidgets.h"

namespace Kavo::Features::Monetization {

static const ClassLogger Log("MonetizationFeatureController");

void MonetizationInstaller::Install(ContainerBuilder& builder) {
    builder.Register<OvraOfferFeatureConfiguration>(Lifetime::Singleton)
        .As<OvraOfferFeatureConfiguration, IFeatureConfiguration>();
    // One object behind all these interfaces, so what one user changes is seen by the others.
    builder.Register<OvraOfferFeatureState>(Lifetime::Singleton)
        .As<OvraOfferFeatureState, IFeatureState, IFeatureRetirement, IFeatureEventRequestParametersProvider>();
    builder.Register<OvraOfferEligibilityTracker>(Lifetime::Singleton);
    builder.Register<OfferClaims>(Lifetime::Singleton).As<OfferClaims, Payments::IRecoveredPurchaseObserver>();
}

void MonetizationFeatureController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_events->Subscribe<TriggerOfferEvent>(this, &MonetizationFeatureController::OnOfferRequested));
    UntilStopped(_events->Subscribe<FeatureTriggerEvent>(this, &MonetizationFeatureController::OnFeatureTriggered));
    // Runs beside the subscriptions for as long as the feature does, so it isn't awaited.
    Forget(ExecuteAndWaitResultAsync<MonetizationNavButtonScopeController>(LifetimeToken()), Log, LifetimeToken());
}

void MonetizationFeatureController::OnOfferRequested(const TriggerOfferEvent& event) {
    // The player is getting this offer now. A queued showing finds its mark gone and gives up when
    // its turn comes.
    _queued.erase(event.EventId);
    Forget(TryShowOfferAsync(event.EventId, LifetimeToken()), Log, LifetimeToken());
}

void MonetizationFeatureController::OnFeatureTriggered(const FeatureTriggerEvent& event) {
    for (const auto& entry : _configuration->GetEntries()) {
        // Queues each offer only once: the next round may be over before the app was idle.
        if (_tracker->CanTrigger(entry, event.Trigger) && _queued.insert(entry->EventId).second) {
            Forget(QueueOfferAsync(entry->EventId, LifetimeToken()), Log, LifetimeToken());
        }
    }
}

Task<> MonetizationFeatureController::QueueOfferAsync(std::string eventId, CancellationToken token) {
    // Runs however this coroutine ends, also by cancellation or an error. Without it the event
    // could not be queued again.
    const Subscription end([this, eventId] { _queued.erase(eventId); });
    // The mark is checked when the queue reaches the offer and not when it is added, because the
    // player may open it himself in between.
    const auto show = [self = Self(this), eventId](CancellationToken shown) {
        return ToAny(self->_queued.contains(eventId) ? self->TryShowOfferAsync(eventId, std::move(shown))
                                                     : ReadyTask(false));
    };
    const bool wasShown =
        co_await FromAny<bool>(_queue->RunWhenIdleAsync(PresentationPriority::Normal, std::move(token), show));
    // Looked up again, since the configuration may have changed during the wait. A trigger whose
    // offer wasn't shown isn't committed.
    if (const auto entry = _configuration->GetEntry(eventId); wasShown && entry) {
        _tracker->CommitTriggerShown(entry);
    }
}

Task<bool> MonetizationFeatureController::TryShowOfferAsync(std::string eventId, CancellationToken token) {
    const auto entry = _configuration->GetEntry(eventId);
    // Checked at the last moment for both ways in: a queued offer may have ended or been finished
    // while it waited.
    if (!entry || !_tracker->CanRun(eventId)) {
        co_return false;
    }
    // The lifetime token in the arguments is the feature's, so work tied to it can go on after the
    // popup has closed.
    co_await _showPopup->ShowAsync<MonetizationOfferScopedController>({entry, LifetimeToken()}, std::move(token));
    co_return true;
}

void MonetizationOfferScopedController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "monetization_offer");
    builder.RegisterInstance(std::make_shared<const OfferArguments>(Args()));
    // Single within this scope, so each open offer has its own context.
    builder.Register<OfferEventContext>(Lifetime::Singleton);
    builder.Register<OfferClaimController>(Lifetime::Singleton).As<IInitializable>();
    // From here on, each view type is paired with the controller that drives it.
    RegisterViewController<SimpleOfferViewController, SimpleOfferView>(builder);
    RegisterViewController<OnePlusXOfferViewController, OnePlusXOfferView>(builder);
    RegisterViewController<OfferRewardPanelController, SkuSystem::RewardPanelWidgetView>(builder);
    RegisterViewController<PriceButtonController, PriceButtonView>(builder);
    RegisterViewController<DiscountBadgeController, DiscountBadgeView>(builder);
    RegisterViewController<OfferTimerController, TimerView>(builder);
}

Task<> MonetizationOfferScopedController::FlowAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<OfferPopupController>(token);
    Complete();
}

Task<> OfferPopupController::FlowAsync(CancellationToken token) {
    const auto& key = _offer->Event().ManifestId;
    // Settled turns a failed load into a value, so that it can be reported here instead of ending
    // the flow with an exception.
    auto view = co_await Settled(LoadViewAsync<OfferPopupView>(key, _placeholder->PopupsContainer, token));
    // Must come before the check below, or a cancelled load would be reported as a missing view.
    token.ThrowIfCancelled();
    if (!view.IsCompleted()) {
        ErrorHandler::Report(Errors::Monetization::OfferPopupViewMissingError,
                             "The asset '" + key + "' has no offer popup view.", view.Error());
        CloseAtOnce();
        co_return;
    }
    _view = view.Value();
    UntilStopped(_view->CloseClicked().Subscribe(this, &OfferPopupController::OnCloseClicked));
    UntilStopped(_offer->CloseRequested.Subscribe(this, &OfferPopupController::OnCloseRequested));
    UntilStopped(_offer->Expired.Subscribe(this, &OfferPopupController::RefreshLock));
    UntilStopped(_offer->StateChanged.Subscribe(this, [](auto* self, int) { self->RefreshLock(); }));
    // The offer may have ended while the view was loading, before anything was subscribed.
    RefreshLock();
    co_await ShowViewUnlessSuspendedAsync(token);
}

void OfferPopupController::OnCloseClicked() {
    _analytics->TrackAction(UiScreens::OfferPopup, UiButtons::Close);
    OnCloseRequested();
}

// Locks the popup while it closes, because the offer wouldn't hear of a purchase that begins now.
void OfferPopupController::OnCloseRequested() {
    // Set before RefreshLock and never reset, so a later change of the offer's state can't unlock
    // a popup that is leaving.
    _isLeaving = true;
    RefreshLock();
    Close();
}

void OfferPopupController::RefreshLock() {
    // Computed afresh from both reasons each time, so the order in which the events arrive doesn't
    // matter.
    _view->SetLocked(_isLeaving || _offer->IsOver());
}

}  // namespace Kavo::Features::Monetization
