#pragma once

#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"

namespace Kavo::Core {

class IIdleQueueRunner {
public:
    virtual ~IIdleQueueRunner() = default;
    // Runs the queue if the app is idle, once more if the queue runs already. Otherwise it runs by itself as soon as
    // the app is idle.
    virtual void RequestProcessing() = 0;
};

// Runs the processing queue whenever the app becomes idle.
class IdleQueueRunner final : public Object, public IIdleQueueRunner, public IInitializable {
public:
    IdleQueueRunner(Ref<IAppIdleState> idleState, Ref<IAsyncProcessingQueue> queue)
        : _idleState(std::move(idleState)), _queue(std::move(queue)) {}

    void RequestProcessing() override;
    void Initialize() override;
    void Dispose() override;

private:
    Task<> RunAsync();

    Ref<IAppIdleState> _idleState;
    Ref<IAsyncProcessingQueue> _queue;
    CancellationSource _lifetime;
    Subscription _idled;
    bool _isRunning = false;
    bool _isRerunRequested = false;
};

}  // namespace Kavo::Core
