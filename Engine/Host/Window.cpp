/*
 * Turns calls from the host or from tests into window state and events; repeating the current
 * state raises nothing.
 */
#include "Engine/Host/Window.h"

#include "Engine/UI/Screen.h"

namespace Engine {

Window& Window::Current() {
    return Scene::Current().Part<Window>();
}

Subscription Window::HoldSuspend() {
    _holds++;
    return Subscription([self = Self(this)] { self->_holds--; });
}

void Window::Focus(bool hasFocus) {
    // The new state is stored before the event, so handlers that ask HasFocus get the new value.
    if (std::exchange(_hasFocus, hasFocus) == hasFocus) {
        return;
    }
    if (!hasFocus) {
        Screen::Current().Pointers().Cancel();
    }
    FocusChanged.RaiseReporting(hasFocus);
}

void Window::Pause() {
    if (!std::exchange(_isPaused, true)) {
        FrameLoop::Current().SetPaused(true);
        Paused.RaiseReporting();
    }
}

void Window::Resume() {
    if (std::exchange(_isPaused, false)) {
        FrameLoop::Current().SetPaused(false);
        Resumed.RaiseReporting();
    }
}

}  // namespace Engine
