#pragma once

#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Presentation/AnyResult.h"
#include "Kavo/Core/Presentation/ShowingBehaviour.h"
#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

class PopupScopeController;

// A popup that somebody asked for, without its types.
struct PopupRequest {
    std::string Name;  // of the controller's class
    PresentationKey Key;
    ShowingBehaviour Behaviour;
    // Executes the popup's controller in the scope made for it.
    std::function<Task<AnyResult>(PopupScopeController& scope, CancellationToken token)> Execute;
    // Once it is shown.
    Ref<SuspendToken> Entry;
};

// Gives one popup a scope of its own, in which ISuspendToken is the popup's entry in the presentation chain, and ends
// with the popup's result. The popup sees what this scope, the popups scope and the app scope offer, not that of the
// screen or feature that asked for it.
class PopupScopeController final : public ScopedControllerWithResultBase<PopupRequest, AnyResult> {
public:
    using ControllerBase::ExecuteAndWaitResultAsync;

private:
    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    Task<> FlowAsync();
};

}  // namespace Kavo::Core
