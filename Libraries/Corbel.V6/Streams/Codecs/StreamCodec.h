#pragma once

#include <deque>

#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Codecs/IStreamCodecHandler.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// Presents a stream of one type as a stream of another. Skips items that can't be read, unless the handler throws.
template <class TOuter, class TInner>
class StreamCodec : public Object, public IStream<TOuter> {
public:
    StreamCodec(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IStreamCodecHandler<TOuter, TInner>> handler,
                Ref<IStream<TInner>> next)
        : _log(loggerFactory->Create<StreamCodec>()), _handler(std::move(handler)), _next(std::move(next)) {}

    Task<> Start(CancellationToken token) override { return _next->Start(std::move(token)); }
    Task<> Stop(bool graceful) override { return _next->Stop(graceful); }
    Task<> DisposeAsync() override { return _next->DisposeAsync(); }

    Task<TOuter> ReadAsync(CancellationToken token) override {
        while (true) {
            auto item = co_await _next->ReadAsync(token);
            std::exception_ptr error;
            try {
                co_return _handler->Decode(item);
            } catch (...) {
                error = std::current_exception();
            }
            _log->Warn("Exception during decoding", error);
            _handler->HandleDecodeFailure(item, error);
        }
    }

    Task<> WriteAsync(TOuter item, CancellationToken token) override {
        co_await _next->WriteAsync(_handler->Encode(item), std::move(token));
    }

private:
    const Ref<const CorbelLogger> _log;
    const Ref<IStreamCodecHandler<TOuter, TInner>> _handler;
    const Ref<IStream<TInner>> _next;
};

// Presents a stream of one type as a stream of another, where one inner item carries any number of outer ones. An inner
// item that can't be read fails the read.
template <class TOuter, class TInner>
class StreamMisoCodec : public Object, public IStream<TOuter> {
public:
    StreamMisoCodec(Ref<IStreamMisoCodecHandler<TOuter, TInner>> handler, Ref<IStream<TInner>> next)
        : _handler(std::move(handler)), _next(std::move(next)) {}

    Task<> Start(CancellationToken token) override { return _next->Start(std::move(token)); }
    Task<> Stop(bool graceful) override { return _next->Stop(graceful); }
    Task<> DisposeAsync() override { return _next->DisposeAsync(); }

    Task<TOuter> ReadAsync(CancellationToken token) override {
        while (_items.empty()) {
            for (auto& item : _handler->Decode(co_await _next->ReadAsync(token))) {
                _items.push_back(std::move(item));
            }
        }
        auto item = std::move(_items.front());
        _items.pop_front();
        co_return item;
    }

    Task<> WriteAsync(TOuter item, CancellationToken token) override {
        co_await _next->WriteAsync(_handler->Encode(item), std::move(token));
    }

private:
    const Ref<IStreamMisoCodecHandler<TOuter, TInner>> _handler;
    const Ref<IStream<TInner>> _next;
    std::deque<TOuter> _items;  // decoded, not yet read
};

}  // namespace Corbel::V6
