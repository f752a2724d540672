#include "Libraries/Skein.V6/SkeinTermination.h"

#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

void SkeinTermination::Terminate(const std::exception_ptr& reason) {
    if (std::exchange(_isOver, true)) {
        return;
    }
    _hasTerminated = true;
    _recovering.Cancel();
    if (_listener) {
        RunReporting([&] { _listener->OnClientTerminated(reason); });
    }
    _action();
}

void SkeinTermination::Dispose() {
    _isOver = true;
    _recovering.Cancel();
}

void SkeinTermination::OnStateChanged(ClientState previous, ClientState current) {
    if (_listener) {
        _listener->OnStateChanged(previous, current);
    }
    if (current == ClientState::Connected) {
        _recovering.Cancel();
    } else if (previous == ClientState::Connected && _recoveryTimeout > TimeSpan::zero() && !_isOver) {
        const auto isLeft = current == ClientState::Stopping || current == ClientState::Stopped;
        _recovering = CancellationSource();
        Forget(Wait(isLeft ? std::make_exception_ptr(SkeinPauseTooLongException())
                           : std::make_exception_ptr(SkeinReconnectTimeoutException()),
                    _recovering.Token()));
    }
}

Task<> SkeinTermination::Wait(std::exception_ptr reason, CancellationToken token) {
    co_await _delays->Delay(_recoveryTimeout, token);
    token.ThrowIfCancelled();
    Terminate(reason);
}

}  // namespace Skein::V6
