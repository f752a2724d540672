#pragma once

#include "Base/AsyncLock.h"

namespace Kavo::Core {

// Makes the event stream wait, after a restart of the app, until the last one has stored its events. It is registered
// in the root scope, which outlives the restart.
class EventStreamTurn final : public Object {
public:
    const Ref<AsyncLock> Turn = std::make_shared<AsyncLock>();
};

// Registers all that records what players do and what fails: IAnalyticsSender, ITechAnalyticsSender,
// IUiAnalyticsTracker, IErrorReporter. Their events go through one stream to the collecting service.
struct EventStreamInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
