#include "Libraries/Annalo/Forget.h"

#include "Base/Threads.h"

namespace Annalo {

void LogTaskError(const Logger& logger, const std::exception_ptr& exception) {
    if (IsCancellation(exception)) {
        return;
    }
    const auto* known = As<std::exception>(exception);
    logger.Error(known ? known->what() : "Unknown error", exception);
}

void WarnOfCancellation(const Logger& logger, const std::exception_ptr& exception) {
    logger.Warn("Ended as cancelled, though nobody cancelled it", exception);
}

void Detail::LogEnd(const Base::Detail::TaskStateBase& task, const ClassLogger& log, CancellationToken token) {
    if (task.Status() == TaskStatus::Failed) {
        LogTaskError(log, task.Error());
    } else if (task.Status() == TaskStatus::Cancelled && !token.IsCancelled()) {
        // An object that is being stopped may end its tasks just before it cancels its token, so the token is asked a
        // little later.
        PostToMain([&log, token = std::move(token), error = task.Error()] {
            if (!token.IsCancelled()) {
                WarnOfCancellation(log, error);
            }
        });
    }
}

}  // namespace Annalo
