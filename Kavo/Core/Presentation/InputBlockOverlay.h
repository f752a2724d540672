#pragma once

#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

// A view over everything that catches all taps while anybody holds it. Who locks twice unlocks twice.
class IInputBlockOverlay {
public:
    virtual ~IInputBlockOverlay() = default;
    virtual void Lock(std::string source) = 0;
    // Does nothing for a source that does not hold it.
    virtual void Unlock(std::string_view source) = 0;
};

class InputBlockOverlay final : public Object, public IInputBlockOverlay {
public:
    explicit InputBlockOverlay(const Ref<UIPlaceholder>& placeholder) : _view(placeholder->ScreenOverlayView) {}

    void Lock(std::string source) override;
    void Unlock(std::string_view source) override;
    // The view stays for the next turn of the app, which must not find it locked.
    void Dispose() override;

private:
    std::vector<std::string> _sources;
    Handle<ScreenOverlayView> _view;
};

}  // namespace Kavo::Core
