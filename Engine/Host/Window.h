#pragma once

#include "Base/Event.h"
#include "Engine/Scene/Scene.h"

namespace Engine {

// The app as the system sees it: in front or not, paused, about to end. There is one with each scene; the host feeds it
// from the real window, tests call Focus, Pause and Resume themselves.
class Window final : public Object {
public:
    static Window& Current();

    Event<bool> FocusChanged;
    // Frames go on after this as long as somebody holds HoldSuspend(), 3 s at most, so that handlers can save.
    Event<> Paused;
    Event<> Resumed;
    Event<> Quitting;
    // A second start of the program hands over its link.
    Event<std::string> LinkActivated;

    bool HasFocus() const { return _hasFocus; }
    bool IsPaused() const { return _isPaused; }
    bool IsQuitting() const { return _isQuitting; }
    [[nodiscard]] Subscription HoldSuspend();
    bool IsSuspendHeld() const { return _holds > 0; }

    // Ends the app after this frame. With an error the program fails with it.
    void Quit(std::exception_ptr failure = nullptr) {
        _isQuitting = true;
        _failure = std::move(failure);
    }
    const std::exception_ptr& Failure() const { return _failure; }

    // Plain settings, which the host obeys. BackLeavesApp: the "back" button and Escape put the app into the
    // background.
    bool BackLeavesApp = false;
    bool KeepsScreenOn = false;
    int TargetFrameRate = 60;
    // What the app was started with; empty for none.
    std::string LaunchLink;

    // From the host, or from tests.
    void Focus(bool hasFocus);
    void Pause();
    void Resume();

private:
    bool _hasFocus = true;
    bool _isPaused = false;
    bool _isQuitting = false;
    int _holds = 0;
    std::exception_ptr _failure;
};

}  // namespace Engine
