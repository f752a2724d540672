#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/RulesPopup/Views/RulesPopupView.h"

namespace Kavo::Features::RulesPopup {

struct RulesPopupControllerArguments {
    // If there is a definition, it is used instead of the DefinitionPath.
    Ref<const RulesPopupDefinition> Definition;
    std::string DefinitionPath;
    // The timer that the header counts down; empty for none.
    std::string TimerId;

    bool operator==(const RulesPopupControllerArguments&) const = default;
};

// Explains a feature page by page, like a story: it goes on by itself, and closes after the last page. A popup shows it
// with ShowingBehaviour::Child().
class RulesPopupController : public SuspendableViewController<RulesPopupControllerArguments> {
public:
    RulesPopupController(Ref<UIPlaceholder> placeholder, Ref<ITimerService> timers, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _timers(std::move(timers)), _analytics(std::move(analytics)) {}

protected:
    // Lets a derived popup do something after the last page, before it closes.
    virtual Task<> OnClosedAsync(CancellationToken) { return ReadyTask(); }

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Only hides the view: the pages go on behind whatever covers the popup.
    Task<> OnSuspendAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;

    Ref<UIPlaceholder> _placeholder;
    Ref<ITimerService> _timers;
    Ref<IUiAnalyticsTracker> _analytics;
    Handle<RulesPopupView> _view;
    Ref<Timer> _timer;
    Subscription _ticked;
};

struct RulesPopupInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::RulesPopup
