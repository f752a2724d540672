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
    return _resumed ? RunAsync(_resumed, std::move(token)) : ReadyTask();
}

static Task<> CallAsync(std::function<Task<>(CancellationToken token)> handler, CancellationToken token) {
    co_await handler(std::move(token));
}

// A handler that ends as cancelled although `token` isn't cancelled has lost what it hides or shows. That is no
// failure, and holds up nobody else.
Task<> SuspendToken::RunAsync(Handler handler, CancellationToken token) {
    auto outcome = co_await Settled(CallAsync(std::move(handler), token));
    if (!outcome.IsCancelled() || token.IsCancelled()) {
        outcome.Rethrow();
    }
}

Task<> SuspendToken::RunAllAsync(Handler Handlers::* step, const CancellationToken& token) const {
    // Copied, as the handlers may set or add others.
    auto all = _auxiliary;
    all.push_back(_own);
    std::vector<Task<>> running;
    for (const auto& handlers : all) {
        if (const auto& handler = handlers.*step) {
            running.push_back(RunAsync(handler, token));
        }
    }
    return WhenAll(std::move(running));
}

}  // namespace Kavo::Core
