#pragma once

namespace Kavo::Core {

// Shows and hides the developers' panel, for cheats that need it out of the way. In a game without the panel nothing
// happens.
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
