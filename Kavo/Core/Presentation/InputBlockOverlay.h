#pragma once

#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

// A view over everything that catches all taps while anybody has locked it. Whoever locks it twice has to unlock it
// twice.
class IInputBlockOverlay {
public:
    virtual ~IInputBlockOverlay() = default;
    virtual void Lock(std::string source) = 0;
    // Does nothing for a source that hasn't locked it.
    virtual void Unlock(std::string_view source) = 0;
};

class InputBlockOverlay final : public Object, public IInputBlockOverlay {
public:
    explicit InputBlockOverlay(const Ref<UIPlaceholder>& placeholder) : _view(placeholder->ScreenOverlayView) {}

    void Lock(std::string source) override;
    void Unlock(std::string_view source) override;
    // Unlocks the view, which is used again after a restart of the app.
    void Dispose() override;

private:
    std::vector<std::string> _sources;
    Handle<ScreenOverlayView> _view;
};

}  // namespace Kavo::Core
