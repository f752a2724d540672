#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::Accounts {

class RestoreProgressPopupView : public BaseView {
public:
    Task<> WaitForRestoreAsync(CancellationToken token) { return _restoreButton->NextClick(std::move(token)); }

private:
    Handle<Button> _restoreButton;

    BOOST_DESCRIBE_CLASS(RestoreProgressPopupView, (BaseView), (), (), (_restoreButton))
};

// Tells the player that he has another account. It closes only when he taps the button to go on with that one.
class RestoreProgressPopupController final : public SuspendableViewController<> {
public:
    explicit RestoreProgressPopupController(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    const Ref<UIPlaceholder> _placeholder;
};

}  // namespace Kavo::Features::Accounts
