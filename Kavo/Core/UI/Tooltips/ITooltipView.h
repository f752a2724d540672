#pragma once

#include <functional>

#include "Base/Cancellation.h"

namespace Kavo::Core {

using namespace Base;

// A bubble that explains what it stands beside. The tasks end with the animation; cancelling one ends only the wait.
class ITooltipView {
public:
    virtual ~ITooltipView() = default;
    virtual Task<> ShowAsync(CancellationToken token = {}) = 0;
    // Ends when it has gone, whoever hid it.
    virtual Task<> ShowAndWaitUntilHiddenAsync(CancellationToken token = {}, std::function<void()> onOpen = {},
                                               std::function<void()> onClose = {}) = 0;
    virtual Task<> HideAsync(CancellationToken token = {}) = 0;
};

}  // namespace Kavo::Core
