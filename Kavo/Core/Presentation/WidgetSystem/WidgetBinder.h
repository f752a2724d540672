#pragma once

#include "Kavo/Core/Presentation/WidgetSystem/WidgetInstaller.h"
#include "Kavo/Core/Presentation/WidgetSystem/WidgetView.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

// Gives each view a scope of its own, below that of the binder. The installer that is registered for the widget's id
// builds it.
class IWidgetBinder {
public:
    virtual ~IWidgetBinder() = default;

    // Binds the view for as long as the binder lives.
    void ForgetBind(const std::string& widgetId, const Handle<WidgetView>& view) { ForgetBindWith(widgetId, view, {}); }
    // Registers `args` in the widget's scope, too, and shows it in the scope's tags.
    template <class TArgs>
    void ForgetBind(const std::string& widgetId, const Handle<WidgetView>& view, const TArgs& args) {
        std::string text = TypeNameOf<TArgs>();
        if constexpr (Described::Class<TArgs>) {
            text = Json::Write(args);
        }
        ForgetBindWith(widgetId, view, [&](ContainerBuilder& builder) {
            builder.RegisterInstance(args);
            RegisterScopeArgumentTag(builder, "arg", text);
        });
    }

protected:
    virtual void ForgetBindWith(const std::string& widgetId, const Handle<WidgetView>& view,
                                const Installer& arguments) = 0;
};

class WidgetBinder final : public Object, public IWidgetBinder {
public:
    WidgetBinder(Ref<IScopeFactory> scopes, Ref<WidgetInstallersRegistry> installers)
        : _scopes(std::move(scopes)), _installers(std::move(installers)) {}

    // The widget's scope, which belongs to the caller.
    Ref<Resolver> Bind(const std::string& widgetId, const Handle<WidgetView>& view, const Installer& arguments = {});
    void Dispose() override { _widgets.Dispose(); }

private:
    void ForgetBindWith(const std::string& widgetId, const Handle<WidgetView>& view,
                        const Installer& arguments) override {
        _widgets.Add(Bind(widgetId, view, arguments));
    }

    Ref<IScopeFactory> _scopes;
    Ref<WidgetInstallersRegistry> _installers;
    ControllerCompositeDisposable _widgets;
};

}  // namespace Kavo::Core
