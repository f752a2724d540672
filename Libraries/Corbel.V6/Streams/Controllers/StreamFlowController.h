#pragma once

#include "Base/AsyncLock.h"
#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Controllers/IStreamControllerHandler.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// Runs a protocol handler between the node below and the callers above. It reads ahead and passes everything to the
// handler, which writes in both directions. It serves a single connection.
//
// The first failure of reading ends the connection. Readers still get what was received before it, and then the
// failure. Writes that fail afterwards throw the same failure.
template <class T>
class StreamFlowController : public Object, public IStream<T> {
public:
    StreamFlowController(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IStreamControllerHandler<T>> handler,
                         Ref<IStream<T>> next)
        : _log(loggerFactory->CreateTracked<StreamFlowController>()),
          _handler(std::move(handler)),
          _next(std::move(next)) {}

    void Created() override { _handler->Registered(Make<Context>(Self(this))); }

    Task<> Start(CancellationToken token) override {
        _log->Trace("Start");
        co_await _next->Start(token);
        _reading = ReadLoop();
        // If the connection fails, a handshake that waits for an answer is cancelled.
        CancellationSource starting(token, _failing.Token());
        auto outcome = co_await Settled(_handler->Start(starting.Token()));
        if (!outcome.IsCompleted() && _failure) {
            std::rethrow_exception(_failure);
        }
        outcome.Rethrow();
        _log->Trace("Start completed");
    }

    Task<> Stop(bool graceful) override {
        return RunOnce(_stop, [&] { return End(graceful); });
    }

    Task<T> ReadAsync(CancellationToken token) override { return _received.Pop(std::move(token)); }

    Task<> WriteAsync(T item, CancellationToken token) override {
        // An answer that the handler waits for can't come any more when reading has failed.
        CancellationSource writing(token, _failing.Token());
        auto outcome = co_await Settled(_handler->HandleWriteAsync(std::move(item), writing.Token()));
        if (!outcome.IsCompleted()) {
            token.ThrowIfCancelled();
            _log->Trace("Write async has been failed", outcome.Error());
            std::rethrow_exception(_failure ? _failure : outcome.Error());
        }
    }

    Task<> DisposeAsync() override {
        return RunOnce(_disposal, [this] { return Release(); });
    }

private:
    // Lets the handler write to the nodes. It holds the controller weakly, because the node below may hold the handler.
    class Context : public Object, public IStreamControllerContext<T> {
    public:
        explicit Context(const Ref<StreamFlowController>& controller) : _controller(controller) {}

        Task<> WriteToNextNodeAsync(T item, CancellationToken token) override {
            auto controller = _controller.lock();
            return controller ? controller->WriteToNext(std::move(item), std::move(token)) : FailedTask(Stopped());
        }
        Task<> WriteToPreviousNodeAsync(T item, CancellationToken) override {
            auto controller = _controller.lock();
            if (controller && controller->_received.Push(std::move(item))) {
                return ReadyTask();
            }
            return FailedTask(controller ? controller->_failure : Stopped());
        }
        void FireException(std::exception_ptr exception) override {
            if (auto controller = _controller.lock()) {
                controller->Fail(std::move(exception));
            }
        }

    private:
        const Weak<StreamFlowController> _controller;
    };

    // Writes one item after the other, because the frames must not mix.
    Task<> WriteToNext(T item, CancellationToken token) {
        auto turn = co_await _writing.Enter(token);
        if (_writeFailure) {
            std::rethrow_exception(_writeFailure);
        }
        std::exception_ptr error;
        try {
            co_await _next->WriteAsync(std::move(item), token);
        } catch (...) {
            error = std::current_exception();
        }
        if (error) {
            if (!token.IsCancelled()) {
                _log->Trace("Write loop failed", error);
                _writeFailure = error;
            }
            std::rethrow_exception(error);
        }
    }

    Task<> ReadLoop() {
        std::exception_ptr error;
        try {
            for (int read = 1;; read++) {
                co_await _handler->HandleReadAsync(co_await _next->ReadAsync(_failing.Token()));
                if (read % ItemsInATurn == 0) {
                    co_await TaskRunner::GiveWay();
                }
            }
        } catch (...) {
            error = std::current_exception();
        }
        Fail(error);
    }

    void Fail(std::exception_ptr error) {
        if (!_failure) {
            _log->Trace("Read loop failed", error);
            _failure = error;
            _received.Close(std::move(error));
            _failing.Cancel();
        }
    }

    Task<> End(bool graceful) {
        _log->Trace("Stop");
        // If reading has failed, nobody can answer a farewell.
        co_await Guarded(_handler->BeforeStreamStop(graceful && !_failure), "Exception on handler before stream stop");
        auto outcome = co_await Settled(_next->Stop(graceful));
        co_await Guarded(_handler->AfterStreamStop(graceful), "Exception on handler after stream stop");
        Fail(Stopped());
        _log->Trace("Stop completed");
        outcome.Rethrow();
    }

    Task<> Release() {
        co_await Guarded(_handler->DisposeAsync(), "Handler DisposeAsync exception");
        co_await Guarded(_next->DisposeAsync(), "Next node DisposeAsync exception");
        Fail(Stopped());
        if (_reading) {
            co_await _reading;
        }
        _log->Trace("Dispose async completed");
    }

    Task<> Guarded(Task<> task, std::string text) {
        auto outcome = co_await Settled(std::move(task));
        if (outcome.IsFailed()) {
            _log->Error(text, outcome.Error());
        }
    }

    static std::exception_ptr Stopped() { return std::make_exception_ptr(StoppedException("Stream has been stopped")); }

    const Ref<const CorbelLogger> _log;
    const Ref<IStreamControllerHandler<T>> _handler;
    const Ref<IStream<T>> _next;
    AsyncQueue<T> _received;
    AsyncLock _writing;
    std::exception_ptr _writeFailure;
    std::exception_ptr _failure;
    CancellationSource _failing;  // cancelled with the failure
    Task<> _reading;
    Task<> _stop;
    Task<> _disposal;
};

}  // namespace Corbel::V6
