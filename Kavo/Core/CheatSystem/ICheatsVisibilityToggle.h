#pragma once

namespace Kavo::Core {

// The developers' panel, for cheats that have to get out of the way. Most games have none, and nothing happens.
class ICheatsVisibilityToggle {
public:
    virtual ~ICheatsVisibilityToggle() = default;
    virtual void ToggleVisibility() = 0;
    virtual void SetVisible(bool isVisible) = 0;
};

class NullCheatsVisibilityToggle final : public Object, public ICheatsVisibilityToggle {
public:
    void ToggleVisibility() override {}
    void SetVisible(bool) override {}
};

}  // namespace Kavo::Core
