#pragma once

#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"

namespace Corbel::V6 {

// Disposes another object once, whoever asks first.
class DisposableAsyncObject : public Object, public IDisposableAsync {
public:
    explicit DisposableAsyncObject(Ref<IDisposableAsync> target) : _target(std::move(target)) {}

    // From the moment when disposal begins.
    void ThrowIfDisposed() const {
        if (_isDisposing) {
            throw DisposedError("Object disposed or being disposed");
        }
    }
    // Everybody gets what the one disposal comes to.
    Task<> DisposeAsync() override;

private:
    const Ref<IDisposableAsync> _target;
    std::atomic<bool> _isDisposing = false;
    CompletionSource<> _disposed;
};

}  // namespace Corbel::V6
