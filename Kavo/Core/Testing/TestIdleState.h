/*
 * Stands in for the app's idle state, which changes only when a test calls SetIdle() or sets
 * HasPage.
 */
#pragma once

#include "Kavo/Core/Controllers/IAppIdleState.h"

namespace Kavo::Core {

// Idle when the test says so.
class TestIdleState final : public Object, public IAppIdleState {
public:
    bool IsIdle() const override { return _isIdle; }
    Event<>& Idled() override { return _idled; }
    bool IsPageShown() const override { return HasPage; }
    void SetIdle(bool isIdle) {
        // Set before the event, so handlers already see the new state. Each call with true raises
        // Idled, even if it was idle before.
        _isIdle = isIdle;
        if (isIdle) {
            _idled.Raise();
        }
    }
    bool HasPage = false;

private:
    bool _isIdle = false;
    Event<> _idled;
};

}  // namespace Kavo::Core
