#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Settings/ISupportService.h"

namespace Kavo::Features::UI {

// Stops whoever comes with an account that was deleted. It never closes, and lies over transitions too.
class DeletedAccountPopupController final : public ViewControllerWithResultBase<> {
public:
    DeletedAccountPopupController(Ref<UIPlaceholder> placeholder, Ref<Settings::ISupportService> support)
        : _placeholder(std::move(placeholder)), _support(std::move(support)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnContactSupport();

    Ref<UIPlaceholder> _placeholder;
    Ref<Settings::ISupportService> _support;
    Subscription _contactSupportClicked;
};

}  // namespace Kavo::Features::UI
