#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Features::Saga {

enum class NeedStarsPopupResult : std::int32_t { Undefined, PlayClicked, CloseClicked };

// Tells a player who has too few stars for something that rounds earn them.
class NeedStarsPopupController final : public SuspendableViewController<void, NeedStarsPopupResult> {
public:
    NeedStarsPopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)), _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<UIPlaceholder> _placeholder;
    Ref<IUiAnalyticsTracker> _analytics;
};

}  // namespace Kavo::Features::Saga
