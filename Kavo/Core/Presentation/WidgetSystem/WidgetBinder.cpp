/*
 * Builds a widget's scope from its view, the caller's arguments and the installer registered for
 * its id.
 */
#include "Kavo/Core/Presentation/WidgetSystem/WidgetBinder.h"

namespace Kavo::Core {

Ref<Resolver> WidgetBinder::Bind(const std::string& widgetId, const Handle<WidgetView>& view,
                                 const Installer& arguments) {
    // An unknown id throws here, before any scope exists.
    auto installer = _installers->Find(widgetId);
    return _scopes->CreateScope([&](ContainerBuilder& builder) {
        view->RegisterIn(builder);
        if (arguments) {
            arguments(builder);
        }
        installer->Install(builder);
    });
}

}  // namespace Kavo::Core
