#pragma once

#include "Base/AsyncLock.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"

namespace Corbel::V6 {

// The innermost node of a chain over one transport connection. Reads and writes wait for its start; a stop is final.
//
// Who cancels his read or write only stops waiting for it: what the handler then reads goes to the next reader, and a
// frame that it has begun to write is written to its end before the next one.
template <class T>
class StreamSource : public Object, public IStream<T> {
public:
    StreamSource(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IStreamSourceHandler<T>> handler)
        : _log(loggerFactory->CreateTracked<StreamSource>()), _handler(std::move(handler)) {}

    Task<> Start(CancellationToken token) override {
        if (_stopping.IsCancelled()) {
            throw StoppedException("Starting the stopping stream");
        }
        _log->Debug("Start");
        CancellationSource starting(token, _stopping.Token());
        auto outcome = co_await Settled(_handler->Start(starting.Token()));
        if (_stopping.IsCancelled()) {
            throw StoppedException("Start of the stream has been stopped");
        }
        outcome.Rethrow();
        _log->Debug("Start completed");
        _started.TryComplete();
    }

    Task<> Stop(bool graceful) override {
        return RunOnce(_stop, [&] { return End(graceful); });
    }

    Task<T> ReadAsync(CancellationToken token) override {
        if (!_isReading && !token.IsCancelled()) {
            if (auto item = _received.TryPop()) {
                return ReadyTask(std::move(*item));
            }
            (void)Receive();
        }
        return _received.Pop(std::move(token));
    }

    Task<> WriteAsync(T item, CancellationToken token) override {
        if (token.IsCancelled()) {
            return FailedTask(std::make_exception_ptr(OperationCanceled()));
        }
        auto written = std::make_shared<CompletionSource<>>();
        (void)Send(std::move(item), token, written);
        return CancelledBy(written, std::move(token));
    }

    Task<> DisposeAsync() override {
        return RunOnce(_disposal, [this] { return Release(); });
    }

private:
    Task<> End(bool graceful) {
        _log->Debug("Stop");
        auto hasStarted = _started.IsFinished();
        _started.TryFail(Stopped());
        _stopping.Cancel();
        std::exception_ptr error;
        if (hasStarted) {
            error = (co_await Settled(_handler->Stop(graceful))).Error();
        }
        _received.Close(Stopped());
        _log->Debug("Stream source has been stopped", error);
        if (error) {
            std::rethrow_exception(error);
        }
    }

    Task<> Release() {
        (void)co_await Settled(Stop(false));
        // Stops once more, because a start that was still running at the first stop may have connected.
        (void)co_await Settled(_handler->Stop(false));
        co_await _handler->DisposeAsync();
        _log->Debug("Dispose async completed");
    }

    // Reads the next item from the handler. Only one such read runs at a time, and none follows a failed one.
    Task<> Receive() {
        _isReading = true;
        std::exception_ptr error;
        try {
            co_await _started.Task();
            _stopping.Token().ThrowIfCancelled();
            auto item = co_await _handler->ReadAsync(_stopping.Token());
            _isReading = false;
            _received.Push(std::move(item));
            co_return;
        } catch (...) {
            error = std::current_exception();
        }
        _log->Debug("Read async from underlying stream failed", error);
        _received.Close(_stopping.IsCancelled() ? Stopped() : error);
    }

    Task<> Send(T item, CancellationToken token, Ref<CompletionSource<>> written) {
        std::exception_ptr error;
        try {
            auto turn = co_await _writing.Enter(token);
            co_await Attached(_started.Task(), token);
            _stopping.Token().ThrowIfCancelled();
            co_await _handler->WriteAsync(std::move(item), _stopping.Token());
        } catch (...) {
            error = std::current_exception();
        }
        if (error) {
            _log->Debug("Write async to underlying stream failed", error);
            written->TryFail(_stopping.IsCancelled() ? Stopped() : error);
        } else {
            written->TryComplete();
        }
    }

    static std::exception_ptr Stopped() {
        return std::make_exception_ptr(StoppedException("Stream source has been stopped"));
    }

    const Ref<const CorbelLogger> _log;
    const Ref<IStreamSourceHandler<T>> _handler;
    CompletionSource<> _started;
    CancellationSource _stopping;
    AsyncQueue<T> _received;
    AsyncLock _writing;
    bool _isReading = false;
    Task<> _stop;
    Task<> _disposal;
};

}  // namespace Corbel::V6
