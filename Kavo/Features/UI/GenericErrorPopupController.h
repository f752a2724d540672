#pragma once

#include "Engine/Localization/Localization.h"

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::UI {

struct GenericErrorPopupArguments {
    Localization::Entry Title;
    Localization::Entry Message;
    Localization::Entry ActionLabel;
    // If false, the popup stays until whoever shows it ends it.
    bool IsDismissible = true;

    bool operator==(const GenericErrorPopupArguments&) const = default;
};

// Tells the player in a few words what went wrong, with one button to go on.
class GenericErrorPopupController final : public SuspendableViewController<GenericErrorPopupArguments> {
public:
    GenericErrorPopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<UIPlaceholder> _placeholder;
    Ref<IUiAnalyticsTracker> _analytics;
};

}  // namespace Kavo::Features::UI
