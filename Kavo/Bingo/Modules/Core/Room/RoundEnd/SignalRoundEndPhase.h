#pragma once

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"

namespace Kavo::Bingo::Room {

// Connects a phase of the round's end with the controller that does its work. Start() and Complete() count only once.
class IRoundEndPhaseSignal {
public:
    virtual ~IRoundEndPhaseSignal() = default;
    virtual void Start() = 0;
    virtual Task<> WaitForStartAsync(CancellationToken token) = 0;
    // `result` is what the phase returns.
    virtual void Complete(bool result) = 0;
    virtual Task<bool> WaitForCompletionAsync(CancellationToken token) = 0;
};

class RoundEndPhaseSignal : public Object, public IRoundEndPhaseSignal {
public:
    void Start() override { _start.TryComplete(); }
    Task<> WaitForStartAsync(CancellationToken token) override { return Attached(_start.Task(), std::move(token)); }
    void Complete(bool result) override { _completion.TryComplete(result); }
    Task<bool> WaitForCompletionAsync(CancellationToken token) override {
        return Attached(_completion.Task(), std::move(token));
    }

private:
    CompletionSource<> _start;
    CompletionSource<bool> _completion;
};

// A phase whose work a controller does. Each module has a signal of its own, registered under its own class:
//
//     class HighlightsSignal final : public RoundEndPhaseSignal {};
//     class RoundHighlightsEndPhase final : public SignalRoundEndPhase {
//     public:
//         explicit RoundHighlightsEndPhase(Ref<HighlightsSignal> signal) : SignalRoundEndPhase(std::move(signal)) {}
//         int Order() const override { return RoundEndPhaseOrder::RoundHighlights; }
//     };
class SignalRoundEndPhase : public Object, public IRoundEndPhase {
public:
    Task<bool> ExecuteAsync(CancellationToken token) override {
        _signal->Start();
        return _signal->WaitForCompletionAsync(std::move(token));
    }

protected:
    explicit SignalRoundEndPhase(Ref<IRoundEndPhaseSignal> signal) : _signal(std::move(signal)) {}

private:
    Ref<IRoundEndPhaseSignal> _signal;
};

}  // namespace Kavo::Bingo::Room
