#pragma once

#include "Kavo/Core/Utility/IdleQueueRunner.h"

namespace Kavo::Core {

// Holds presentations back until the app is idle and no page is shown, and then runs them one at a time by priority.
class QueuedPresenter final : public Object {
public:
    using Run = std::function<Task<AnyResult>(CancellationToken token)>;

    QueuedPresenter(Ref<IAsyncProcessingQueue> queue, Ref<IIdleQueueRunner> idleQueueRunner,
                    Ref<IAppIdleState> idleState)
        : _queue(std::move(queue)), _idleQueueRunner(std::move(idleQueueRunner)), _idleState(std::move(idleState)) {}

    // `run` gets the token. Cancelling it ends this task at once; a presentation that runs already closes by itself.
    // With `mayCoverPage`, it doesn't wait until the player is back from a page.
    Task<AnyResult> RunWhenIdleAsync(int priority, CancellationToken token, Run run, bool mayCoverPage = false);

private:
    class Item;

    Ref<IAsyncProcessingQueue> _queue;
    Ref<IIdleQueueRunner> _idleQueueRunner;
    Ref<IAppIdleState> _idleState;
};

}  // namespace Kavo::Core
