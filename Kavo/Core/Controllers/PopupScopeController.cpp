/*
 * Runs one popup request in a scope of its own: Install() offers the request's chain entry there,
 * then OnStart() launches the flow that executes the popup and completes with its result.
 */
#include "Kavo/Core/Controllers/PopupScopeController.h"

#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

void PopupScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, NameFromControllerType(Args().Name));
    builder.RegisterInstance(Args().Entry).As<ISuspendToken>();
}

void PopupScopeController::OnStart() {
    ScopedControllerWithResultBase::OnStart();
    StartFlow(FlowAsync());
}

Task<> PopupScopeController::FlowAsync() {
    Complete(co_await Args().Execute(*this, LifetimeToken()));
}

}  // namespace Kavo::Core
