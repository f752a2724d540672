#pragma once

#include "Libraries/ClientLibraries.Common/IApplicationStateMonitor.h"

namespace Kavo::Core {

using ClientLibraries::Common::IApplicationStateMonitor;

// Raised when the app goes to the background. Its handlers return a task, and all of them begin before any is awaited:
//
//     _paused = _monitor->ApplicationPauseAsync().Subscribe(this, &UserStateSync::SyncAsync);
class PauseEvent {
public:
    template <class TObject, class TFunction>
        requires std::same_as<std::invoke_result_t<TFunction&, TObject*>, Task<>>
    [[nodiscard]] Subscription Subscribe(TObject* object, TFunction function) {
        return _event.Subscribe(object, [function = std::move(function)](TObject* self, std::vector<Task<>>* tasks) {
            tasks->push_back(std::invoke(function, self));
        });
    }
    // A handler that fails before it returns its task is reported, and the others begin all the same.
    std::vector<Task<>> Raise() const {
        std::vector<Task<>> tasks;
        _event.RaiseReporting(&tasks);
        return tasks;
    }

private:
    Event<std::vector<Task<>>*> _event;
};

class IAsyncApplicationStateMonitor : public IApplicationStateMonitor {
public:
    // Handlers do here what has to be done before the system may end the app. They have 3 s.
    virtual PauseEvent& ApplicationPauseAsync() = 0;
};

}  // namespace Kavo::Core
