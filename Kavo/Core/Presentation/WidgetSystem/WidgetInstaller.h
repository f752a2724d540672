#pragma once

namespace Kavo::Core {

struct WidgetIds {
    static constexpr auto OverlayRoot = "overlay_root";
    static constexpr auto SpotlightRoot = "spotlight_root";
};

// Tells the services in a widget's scope which widget that is.
struct WidgetInfo {
    std::string WidgetId;
};

// What stands in the scope of a widget besides its view: its controllers, a WidgetInfo, and an IWidgetBinder for the
// widgets inside it. Offered with RegisterWidget.
class WidgetInstaller {
public:
    virtual ~WidgetInstaller() = default;
    virtual std::string GetWidgetId() const = 0;
    void Install(ContainerBuilder& builder) const;

private:
    virtual void Build(ContainerBuilder& builder) const = 0;
};

// The widgets that can be bound in a scope and those below.
class WidgetInstallersRegistry final : public Object {
public:
    // Adds the installer until the subscription ends. Throws an InvalidOperationError if its id is taken.
    [[nodiscard]] Subscription RegisterWidgetInstaller(Ref<const WidgetInstaller> installer);
    // Throws an ArgumentError for an unknown id.
    Ref<const WidgetInstaller> Find(const std::string& widgetId) const;

private:
    std::map<std::string, Ref<const WidgetInstaller>> _widgetInstallers;
};

void RegisterWidget(ContainerBuilder& builder, Ref<const WidgetInstaller> installer);

// For installers: the widget can be bound as long as the scope lives.
template <std::derived_from<WidgetInstaller> T>
void RegisterWidget(ContainerBuilder& builder) {
    RegisterWidget(builder, std::make_shared<const T>());
}

}  // namespace Kavo::Core
