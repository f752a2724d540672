#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

void SuspendToken::ClearHandlers() {
    _own = {};
    _resumed = nullptr;
}

Task<> SuspendToken::SuspendAsync(CancellationToken token) {
    _isSuspended = true;
    return RunAllAsync(&Handlers::Suspend, token);
}

Task<> SuspendToken::ResumeAsync(CancellationToken token) {
    _isSuspended = false;
    return RunAllAsync(&Handlers::Resume, token);
}

Task<> SuspendToken::RunResumedAsync(CancellationToken token) {
    auto resumed = _resumed;
    return resumed ? resumed(std::move(token)) : ReadyTask();
}

Task<> SuspendToken::RunAllAsync(Handler Handlers::* step, const CancellationToken& token) const {
    // Copied, as they may set or add others.
    auto all = _auxiliary;
    all.push_back(_own);
    std::vector<Task<>> running;
    for (const auto& handlers : all) {
        if (const auto& handler = handlers.*step) {
            running.push_back(handler(token));
        }
    }
    return WhenAll(std::move(running));
}

}  // namespace Kavo::Core
