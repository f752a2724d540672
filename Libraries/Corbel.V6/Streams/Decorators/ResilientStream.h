#pragma once

#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStreamBase.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// Lets its callers use a restartable stream without caring for lost connections:
//
// - A read or write that fails with its connection waits for the next connection and is tried again, so a written item
//   may arrive twice. Callers only get errors that are not recoverable, and the error of a restart that fails.
// - Reads and writes go on after a stop: they wait for the next start. That restarts the stream below, which continues
//   the session.
// - Start and Stop may be called at any time. A stop ends the starts before it, which then count as done. A start does
//   nothing if another one has succeeded while it waited; on a stream that was already running, it throws.
// - If the first start fails, all later ones fail the same way.
template <class T>
class ResilientStream : public ResilientStreamBase, public IStream<T> {
public:
    ResilientStream(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IDelays> delays,
                    Ref<IRestartableStream<T>> inner, ResilienceSettings settings)
        : ResilientStreamBase(loggerFactory->CreateTracked<ResilientStream>(), std::move(delays), std::move(settings)),
          _inner(std::move(inner)) {}

    Task<> Start(CancellationToken token) override { return StartOnce(std::move(token)); }
    Task<> Stop(bool graceful) override { return StopAll(graceful); }
    Task<> DisposeAsync() override { return DisposeOnce(); }

    Task<T> ReadAsync(CancellationToken token) override {
        std::exception_ptr end;
        while (true) {
            // Reads even without a connection, and once more after the final error, because the last connection may
            // still hold items.
            auto connection = Current();
            std::exception_ptr error;
            try {
                co_return co_await _inner->ReadAsync(token);
            } catch (...) {
                error = std::current_exception();
            }
            if (end) {
                std::rethrow_exception(end);
            }
            end = co_await Recover(std::move(connection), std::move(error), token);
        }
    }

    Task<> WriteAsync(T item, CancellationToken token) override {
        ThrowIfDisposed();
        while (true) {
            co_await UntilConnected(token);
            auto connection = Current();
            std::exception_ptr error;
            try {
                co_await _inner->WriteAsync(item, token);
                co_return;
            } catch (...) {
                error = std::current_exception();
            }
            if (auto end = co_await Recover(std::move(connection), std::move(error), token)) {
                std::rethrow_exception(end);
            }
        }
    }

private:
    Task<> StartInner(CancellationToken token) override { return _inner->Start(std::move(token)); }
    Task<> RestartInner(CancellationToken token) override { return _inner->Restart(std::move(token)); }
    Task<> StopInner(bool graceful) override { return _inner->Stop(graceful); }
    Task<> DisposeInner() override { return _inner->DisposeAsync(); }

    const Ref<IRestartableStream<T>> _inner;
};

}  // namespace Corbel::V6
