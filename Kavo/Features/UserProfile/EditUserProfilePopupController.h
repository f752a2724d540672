#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::UserProfile {

// Lets the player change his name, face and flag. What happens in it is done by EditUserProfilePopupViewController.
class EditUserProfilePopupController final : public SuspendableViewController<> {
public:
    EditUserProfilePopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnClose();

    const Ref<UIPlaceholder> _placeholder;
    const Ref<IUiAnalyticsTracker> _analytics;
};

}  // namespace Kavo::Features::UserProfile
