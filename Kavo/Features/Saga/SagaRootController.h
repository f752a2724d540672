#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::Saga {

// Shows the island behind the lobby, which stays while popups hide that. There is nothing to build on it yet.
class SagaRootController final : public ViewControllerWithResultBase<> {
public:
    explicit SagaRootController(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

private:
    Task<> FlowAsync(CancellationToken token) override {
        co_await LoadViewAsync("Art/screens/kavo-ui-screen-lobby/Island", _placeholder->ScreensContainer,
                               std::move(token));
    }

    Ref<UIPlaceholder> _placeholder;
};

}  // namespace Kavo::Features::Saga
