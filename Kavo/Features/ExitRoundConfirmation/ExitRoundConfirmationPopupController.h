#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/ExitRoundConfirmation/Views/ExitRoundConfirmationPopupView.h"

namespace Kavo::Features::ExitRoundConfirmation {

// Asks whoever leaves a round whether they mean it, once for each thing that they would lose; true to leave. Show it as
// a child of what asks.
class ExitRoundConfirmationPopupController final : public SuspendableViewController<void, bool> {
public:
    static constexpr std::size_t MaxContentCount = 3;

    ExitRoundConfirmationPopupController(Ref<UIPlaceholder> placeholder,
                                         Ref<IExitRoundConfirmationContentRegistry> registry,
                                         Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _registry(std::move(registry)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Those that can be made and filled: there is always a way out.
    Task<> MakePagesAsync(Handle<SceneObject> container, CancellationToken token);
    Task<bool> PresentAsync(Handle<IExitRoundConfirmationPopupView> view, Task<> shown, CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<IExitRoundConfirmationContentRegistry> _registry;
    Ref<IUiAnalyticsTracker> _analytics;
    std::vector<InstanceResource> _pages;
};

}  // namespace Kavo::Features::ExitRoundConfirmation
