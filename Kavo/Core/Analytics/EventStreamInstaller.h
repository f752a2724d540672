#pragma once

#include "Base/AsyncLock.h"

namespace Kavo::Core {

// Registered in the root scope, as it outlives a restart of the app: the event stream of the next start waits until the
// last one has stored its events.
class EventStreamTurn final : public Object {
public:
    const Ref<AsyncLock> Turn = std::make_shared<AsyncLock>();
};

// All that records what players do and what fails: IAnalyticsSender, ITechAnalyticsSender, IUiAnalyticsTracker,
// IErrorReporter. Their events go through one stream to the collecting service.
struct EventStreamInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
