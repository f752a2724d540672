#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// A view in the scene that gets a scope of its own by IWidgetBinder.
class WidgetView : public Component {
public:
    // Registers the view in its scope as its own class, and as whatever else the widget's controllers ask for:
    //
    //     builder.RegisterInstance(Handle(this)).As<IBalanceWidgetView>();
    virtual void RegisterIn(ContainerBuilder& builder) = 0;

private:
    BOOST_DESCRIBE_CLASS(WidgetView, (Component), (), (), ())
};

// A widget view with an object for its content.
class WidgetTransformView : public WidgetView {
public:
    const Handle<SceneObject>& WidgetTransform() const { return _widgetTransform; }
    void RegisterIn(ContainerBuilder& builder) override { builder.RegisterInstance(Handle(this)); }

private:
    Handle<SceneObject> _widgetTransform;

    BOOST_DESCRIBE_CLASS(WidgetTransformView, (WidgetView), (), (), (_widgetTransform))
};

}  // namespace Kavo::Core
