#pragma once

#include "Base/Clock.h"
#include "Libraries/Skein.V6/SkeinClientSettings.h"

namespace Skein::V6 {

// Ends a session that nobody has stopped, when its connection is lost or has been away for too long. It is used on the
// client's task runner.
class SkeinTermination : public Object, public IClientStateObserver {
public:
    SkeinTermination(Ref<ISkeinClientListener> listener, Ref<IDelays> delays, TimeSpan recoveryTimeout)
        : _listener(std::move(listener)), _delays(std::move(delays)), _recoveryTimeout(recoveryTimeout) {}

    // Sets what the client does at the end of the session.
    void SetAction(std::function<void()> action) { _action = std::move(action); }
    // Ends the session. Only the first call counts.
    void Terminate(const std::exception_ptr& reason);
    bool HasTerminated() const { return _hasTerminated; }
    // After this, neither Terminate() nor a lost connection ends the session.
    void Dispose() override;

    void OnStateChanged(ClientState previous, ClientState current) override;

private:
    Task<> Wait(std::exception_ptr reason, CancellationToken token);

    const Ref<ISkeinClientListener> _listener;
    const Ref<IDelays> _delays;
    const TimeSpan _recoveryTimeout;
    std::function<void()> _action;
    CancellationSource _recovering;
    bool _isOver = false;
    bool _hasTerminated = false;
};

}  // namespace Skein::V6
