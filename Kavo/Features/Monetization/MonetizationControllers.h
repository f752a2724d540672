#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/QueuedPresenter.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Monetization/Offer/OfferEventContext.h"
#include "Kavo/Features/Monetization/Widget/OfferNavButton.h"

namespace Kavo::Features::Monetization {

class OfferPopupView;

// Shows offers: at once if the player asks for one, and when the app is idle if something triggers one.
class MonetizationFeatureController final : public ControllerWithResultBase<> {
public:
    MonetizationFeatureController(Ref<IEventBus> events, Ref<IShowPopupControllerCommand> showPopup,
                                  Ref<OvraOfferFeatureConfiguration> configuration,
                                  Ref<OvraOfferEligibilityTracker> tracker, const Ref<IAsyncProcessingQueue>& queue,
                                  const Ref<IIdleQueueRunner>& idleQueueRunner, const Ref<IAppIdleState>& idleState)
        : _events(std::move(events)),
          _showPopup(std::move(showPopup)),
          _configuration(std::move(configuration)),
          _tracker(std::move(tracker)),
          _queue(Make<QueuedPresenter>(queue, idleQueueRunner, idleState)) {}

private:
    void OnStart() override;
    void OnOfferRequested(const TriggerOfferEvent& event);
    void OnFeatureTriggered(const FeatureTriggerEvent& event);
    Task<> QueueOfferAsync(std::string eventId, CancellationToken token);
    // Returns false if the event may not run now, for example because the player has finished it.
    Task<bool> TryShowOfferAsync(std::string eventId, CancellationToken token);

    Ref<IEventBus> _events;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<OvraOfferFeatureConfiguration> _configuration;
    Ref<OvraOfferEligibilityTracker> _tracker;
    Ref<QueuedPresenter> _queue;
    // The events whose offers wait to be shown, except those that the player has opened himself since.
    std::set<std::string> _queued;
};

// The scope of one open offer.
class MonetizationOfferScopedController final : public ScopedControllerWithResultBase<OfferArguments> {
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

class OfferPopupController final : public SuspendableViewController<> {
public:
    OfferPopupController(Ref<UIPlaceholder> placeholder, Ref<OfferEventContext> offer,
                         Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _offer(std::move(offer)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnCloseClicked();
    void OnCloseRequested();
    void RefreshLock();

    Ref<UIPlaceholder> _placeholder;
    Ref<OfferEventContext> _offer;
    Ref<IUiAnalyticsTracker> _analytics;
    Handle<OfferPopupView> _view;
    bool _isLeaving = false;
};

struct MonetizationInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Monetization
