#pragma once

#include "Base/Clock.h"
#include "Libraries/Skein.V6/SkeinClientSettings.h"

namespace Skein::V6 {

// How a session ends that nobody has ended: its connection is lost, or has been away for too long. For the client's
// task runner.
class SkeinTermination : public Object, public IClientStateObserver {
public:
    SkeinTermination(Ref<ISkeinClientListener> listener, Ref<IDelays> delays, TimeSpan recoveryTimeout)
        : _listener(std::move(listener)), _delays(std::move(delays)), _recoveryTimeout(recoveryTimeout) {}

    // What the client does then.
    void SetAction(std::function<void()> action) { _action = std::move(action); }
    // The first reason counts.
    void Terminate(const std::exception_ptr& reason);
    bool HasTerminated() const { return _hasTerminated; }
    // From now on there is nothing to lose.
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
