#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::HardDeprecation {

class ForceUpdatePopupView : public BaseView {
public:
    Event<>& UpdateClicked() { return _actionButton->Clicked; }

private:
    Handle<Button> _actionButton;

    BOOST_DESCRIBE_CLASS(ForceUpdatePopupView, (BaseView), (), (), (_actionButton))
};

// Each tap on its button opens the game's page in the store. The popup never closes by itself: whoever shows it ends
// it.
class ForceUpdatePopupController final : public SuspendableViewController<> {
public:
    ForceUpdatePopupController(Ref<UIPlaceholder> placeholder, Ref<WebPages> pages)
        : _placeholder(std::move(placeholder)), _pages(std::move(pages)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    const Ref<UIPlaceholder> _placeholder;
    const Ref<WebPages> _pages;
    Subscription _updateClicked;
};

}  // namespace Kavo::Features::HardDeprecation
