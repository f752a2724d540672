#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::UI {

// Tells that the connection to a round was lost.
class DisconnectPopupController final : public ViewControllerWithResultBase<> {
public:
    explicit DisconnectPopupController(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<UIPlaceholder> _placeholder;
};

}  // namespace Kavo::Features::UI
