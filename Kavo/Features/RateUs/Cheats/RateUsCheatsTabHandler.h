/*
 * Declares the debug tab for the rating prompt, whose buttons call the service and hide the cheat
 * panel when a prompt may appear.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Features/RateUs/IRateUsService.h"

namespace Kavo::Features::RateUs {

class RateUsCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    RateUsCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IRateUsService> service,
                           Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)), _service(std::move(service)), _panel(std::move(panel)) {}

private:
    std::string TabId() const override { return "Rate Us"; }
    void BuildContent() override;
    // Leaves `answer` empty if the prompt was shown; otherwise it opens the panel again and
    // explains there.
    Task<> TryShowAsync(Handle<Label> answer);

    Lazy<IRateUsService> _service;
    Lazy<ICheatsVisibilityToggle> _panel;
};

}  // namespace Kavo::Features::RateUs
