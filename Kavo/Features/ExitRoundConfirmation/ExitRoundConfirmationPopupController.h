#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/ExitRoundConfirmation/Views/ExitRoundConfirmationPopupView.h"

namespace Kavo::Features::ExitRoundConfirmation {

// Asks a player who wants to leave a round whether he means it, once for each thing that he would lose. Returns true if
// he leaves. Show it with ShowingBehaviour::Child().
class ExitRoundConfirmationPopupController final : public SuspendableViewController<void, bool> {
public:
    static constexpr std::size_t MaxContentCount = 3;

    ExitRoundConfirmationPopupController(Ref<UIPlaceholder> placeholder,
                                         Ref<IExitRoundConfirmationContentRegistry> registry,
                                         Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _registry(std::move(registry)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Leaves out pages that can't be created or filled, so that the player can always leave.
    Task<> MakePagesAsync(Handle<SceneObject> container, CancellationToken token);
    // The first page can be answered while it still appears, the later ones once they stand still.
    Task<bool> PresentAsync(Handle<IExitRoundConfirmationPopupView> view, Task<> shown, bool isFirst,
                            CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<IExitRoundConfirmationContentRegistry> _registry;
    Ref<IUiAnalyticsTracker> _analytics;
    std::vector<InstanceResource> _pages;
};

}  // namespace Kavo::Features::ExitRoundConfirmation
