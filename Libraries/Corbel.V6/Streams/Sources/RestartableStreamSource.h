#pragma once

#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Sources/IStreamSourceHandler.h"

namespace Corbel::V6 {

// The innermost node of a chain that outlives its connections: a start or restart replaces the stream below. Meanwhile,
// reads and writes wait for the new stream, but reads first return what the old one had received. The node never
// connects by itself.
template <class T>
class RestartableStreamSource : public Object, public IRestartableStream<T> {
    using Handler = IRestartableStreamSourceHandler<T>;

public:
    RestartableStreamSource(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<Handler> handler)
        : _log(loggerFactory->CreateTracked<RestartableStreamSource>()), _handler(std::move(handler)) {}

    Task<> Start(CancellationToken token) override { return Connect(&Handler::Connect, "Start", std::move(token)); }
    Task<> Restart(CancellationToken token) override {
        return Connect(&Handler::Reconnect, "Restart", std::move(token));
    }

    Task<> Stop(bool graceful) override { return _stream ? _stream->Stop(graceful) : ReadyTask(); }

    Task<T> ReadAsync(CancellationToken token) override {
        while (true) {
            auto connection = Known(_read);
            std::exception_ptr error;
            try {
                auto stream = co_await connection->Stream(token);
                co_return co_await stream->ReadAsync(token);
            } catch (...) {
                error = std::current_exception();
            }
            token.ThrowIfCancelled();
            if (!connection->Next) {
                std::rethrow_exception(error);
            }
            _read = connection->Next;
        }
    }

    Task<> WriteAsync(T item, CancellationToken token) override {
        while (true) {
            auto connection = Known(_current);
            std::exception_ptr error;
            try {
                auto stream = co_await connection->Stream(token);
                co_await stream->WriteAsync(item, token);
                co_return;
            } catch (...) {
                error = std::current_exception();
            }
            token.ThrowIfCancelled();
            if (!connection->Next) {
                std::rethrow_exception(error);
            }
        }
    }

    Task<> DisposeAsync() override { return Discard(std::exchange(_stream, nullptr)); }

private:
    // The outcome of one start or restart. Connections that have not been read to their end yet form a chain.
    struct Connection {
        Task<Ref<IStream<T>>> Stream(CancellationToken token) const {
            return Attached(Outcome.Task(), std::move(token));
        }
        CompletionSource<Ref<IStream<T>>> Outcome;
        Ref<Connection> Next;
    };

    static Ref<Connection> Known(const Ref<Connection>& connection) {
        if (!connection) {
            throw StoppedException("Stream has not been started");
        }
        return connection;
    }

    Task<> Connect(Task<Ref<IStream<T>>> (Handler::*connector)(CancellationToken), std::string name,
                   CancellationToken token) {
        token.ThrowIfCancelled();
        _log->Debug("Execute " + name);
        auto connection = std::make_shared<Connection>();
        (_current ? _current->Next : _read) = connection;
        _current = connection;
        auto outcome = co_await Settled(Replace(connector, token));
        _log->Debug("Execute " + name + " completed", outcome.Error());
        if (outcome.IsCompleted()) {
            connection->Outcome.TryComplete(_stream);
            co_return;
        }
        // For those who wait for the connection, a cancelled start counts as a stop.
        connection->Outcome.TryFail(token.IsCancelled()
                                        ? std::make_exception_ptr(StoppedException("Stream has been stopped because " +
                                                                                   name + " has been cancelled"))
                                        : outcome.Error());
        outcome.Rethrow();
    }

    Task<> Replace(Task<Ref<IStream<T>>> (Handler::*connector)(CancellationToken), CancellationToken token) {
        if (_stream) {
            auto reuse = co_await Settled(_handler->Reuse(token));
            if (reuse.IsCompleted() && reuse.Value()) {
                _log->Debug("Current stream reused");
                co_return;
            }
            token.ThrowIfCancelled();
            _log->Debug("Current stream is not reused", reuse.Error());
            co_await Discard(std::exchange(_stream, nullptr));
        }
        _stream = co_await (_handler.get()->*connector)(token);
    }

    // Only logs failures, because they must not prevent the next connection.
    Task<> Discard(Ref<IStream<T>> stream) {
        if (!stream) {
            co_return;
        }
        auto stopped = co_await Settled(stream->Stop(false));
        auto disposed = co_await Settled(stream->DisposeAsync());
        if (!stopped.IsCompleted() || !disposed.IsCompleted()) {
            _log->Warn("Previous stream unexpectedly failed to end",
                       stopped.IsCompleted() ? disposed.Error() : stopped.Error());
        }
    }

    const Ref<const CorbelLogger> _log;
    const Ref<Handler> _handler;
    Ref<IStream<T>> _stream;  // to be stopped and disposed
    Ref<Connection> _read;    // the oldest one that may still hold items
    Ref<Connection> _current;
};

}  // namespace Corbel::V6
