#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// For views that fit themselves to the screen.
class IScreenSizeObserver {
public:
    virtual ~IScreenSizeObserver() = default;
    virtual Event<>& SizeChanged() = 0;
};

// Tells when its rectangle has taken another size: once for all changes of a frame, a frame later, when everything
// below it is laid out, and never for an empty one. It also tells when it is switched on.
class ScreenSizeObserver : public Component, public IScreenSizeObserver {
public:
    Event<>& SizeChanged() override { return _sizeChanged; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectChanged() override { Schedule(); }

private:
    void Schedule();
    Task<> TellAsync(CancellationToken token);

    Event<> _sizeChanged;
    CancellationSource _telling;

    BOOST_DESCRIBE_CLASS(ScreenSizeObserver, (Component), (), (), ())
};

}  // namespace Kavo::Core
