/*
 * Checks which ends of a forgotten task are logged, by comparing all captured lines in order.
 */
#include <gmock/gmock.h>

#include "Base/Threads.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Annalo {

using testing::ElementsAre;

static const ClassLogger Log("Tests");

TEST(ForgetTests, LogsFailuresAndCancellationsThatNobodyAskedFor) {
    const CapturedLog log;
    Forget(FailedTask(std::make_exception_ptr(TimeoutError("Too late."))), Log, {});

    CancellationSource living;
    // DestroyedError counts as a cancellation here, so with a living token it gives a warning
    // instead of an error.
    Forget(FailedTask<int>(std::make_exception_ptr(DestroyedError("The view is gone."))), Log, living.Token());
    CancellationSource cancelled;
    CompletionSource<> ended;
    Forget(ended.Task(), Log, cancelled.Token());
    // The task ends before its token is cancelled, but the check is posted and runs later, so it
    // finds the token cancelled and logs nothing.
    ended.TryCancel();
    cancelled.Cancel();
    MainQueue::RunPosted();

    EXPECT_THAT(log.Lines(), ElementsAre("ERROR|Tests|Too late. --> TimeoutException : Too late.",
                                         "WARN |Tests|Ended as cancelled, though nobody cancelled it --> "
                                         "OperationCanceledException : The view is gone."));
}

}  // namespace Annalo
