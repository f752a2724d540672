#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/PointingFinger/IPointingFinger.h"

namespace Kavo::Features::Dev {

// Hides a pointing finger that was left on the screen. Leaving the tab hides it, too.
class UtilsCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    UtilsCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<IPointingFinger> finger)
        : BaseCheatsTabHandler(std::move(registry)), _finger(std::move(finger)) {}

    void Deactivate() override {
        _finger->Hide();
        BaseCheatsTabHandler::Deactivate();
    }

private:
    std::string TabId() const override { return "Utils"; }
    int TabPriority() const override { return 10; }
    void BuildContent() override {
        AddSectionHeader("Finger Pointer");
        AddButton("Hide", [this] { _finger->Hide(); });
    }

    Ref<IPointingFinger> _finger;
};

}  // namespace Kavo::Features::Dev
