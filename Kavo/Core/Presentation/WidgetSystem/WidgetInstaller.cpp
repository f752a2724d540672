/*
 * Widgets are offered by id. RegisterWidget ties an installer to the life of a scope, the registry
 * hands it out by id, and Install then fills the widget's own scope.
 */
#include "Kavo/Core/Presentation/WidgetSystem/WidgetInstaller.h"

#include "Kavo/Core/Presentation/WidgetSystem/WidgetBinder.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

void WidgetInstaller::Install(ContainerBuilder& builder) const {
    // A binder for each widget's scope: widgets bound inside go below this scope and end with it.
    builder.Register<WidgetBinder>(Lifetime::Singleton).As<IWidgetBinder>();
    Build(builder);
    RegisterMainScopeTag(builder, GetWidgetId(), ScopeGroup::Widget);
    builder.RegisterInstance(WidgetInfo{GetWidgetId()});
}

Subscription WidgetInstallersRegistry::RegisterWidgetInstaller(Ref<const WidgetInstaller> installer) {
    auto id = installer->GetWidgetId();
    // A taken id keeps its first installer, as try_emplace replaces nothing.
    if (!_widgetInstallers.try_emplace(id, std::move(installer)).second) {
        throw InvalidOperationError("Widget installer for widget ID '" + id + "' is already registered.");
    }
    // Weak, so the subscription may outlive the registry.
    return Subscription([weak = Weak<WidgetInstallersRegistry>(Self(this)), id] {
        if (auto self = weak.lock()) {
            self->_widgetInstallers.erase(id);
        }
    });
}

Ref<const WidgetInstaller> WidgetInstallersRegistry::Find(const std::string& widgetId) const {
    auto installer = _widgetInstallers.find(widgetId);
    if (installer == _widgetInstallers.end()) {
        throw ArgumentError("widgetId", "There is no widget '" + widgetId + "'.");
    }
    return installer->second;
}

void RegisterWidget(ContainerBuilder& builder, Ref<const WidgetInstaller> installer) {
    // Shared by both callbacks: the first fills it once the scope can resolve the registry, the
    // second frees the id.
    auto registration = std::make_shared<Subscription>();
    builder.OnBuilt([registration, installer = std::move(installer)](Resolver& scope) {
        *registration = scope.Resolve<WidgetInstallersRegistry>()->RegisterWidgetInstaller(installer);
    });
    builder.OnDispose([registration](Resolver&) { registration->Reset(); });
}

}  // namespace Kavo::Core
