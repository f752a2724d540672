#pragma once

namespace Kavo::Core {

// The backdrop of one popup, from the popup's own scope. It goes by itself when the popup has ended.
class IPopupBackdrop {
public:
    virtual ~IPopupBackdrop() = default;
    // Removes the backdrop before the popup has ended, for popups that let the screen be seen while they leave. Does
    // nothing if the popup has none.
    virtual Task<> PopAsync() = 0;
};

}  // namespace Kavo::Core
