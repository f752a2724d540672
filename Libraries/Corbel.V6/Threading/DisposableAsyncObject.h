#pragma once

#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"

namespace Corbel::V6 {

// Disposes another object only once, however many callers ask for it.
class DisposableAsyncObject : public Object, public IDisposableAsync {
public:
    explicit DisposableAsyncObject(Ref<IDisposableAsync> target) : _target(std::move(target)) {}

    // Throws from the moment when the disposal begins.
    void ThrowIfDisposed() const {
        if (_isDisposing) {
            throw DisposedError("Object disposed or being disposed");
        }
    }
    // All callers get the outcome of the one disposal.
    Task<> DisposeAsync() override;

private:
    const Ref<IDisposableAsync> _target;
    std::atomic<bool> _isDisposing = false;
    CompletionSource<> _disposed;
};

}  // namespace Corbel::V6
