/*
 * Wraps a stream source in layers. Each step returns a new phase that holds the logger factory and
 * the outermost stream so far, and the next step wraps that stream again. The kind of source
 * decides the first phase: a restartable one takes decorators and has no Build(), so such a chain
 * can be finished only after a decorator has returned a plain stream. From then on, flow
 * controllers and codecs can be added as well.
 */
#pragma once

#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Codecs/StreamCodec.h"
#include "Libraries/Corbel.V6/Streams/Controllers/StreamFlowController.h"
#include "Libraries/Corbel.V6/Streams/Sources/RestartableStreamSource.h"
#include "Libraries/Corbel.V6/Streams/Sources/StreamSource.h"

namespace Corbel::V6 {

// Composes a chain of streams from the inside out, each step around the one before:
//
//     auto stream = StreamBuilder(loggerFactory)
//                       .WithSource(transport)
//                       .WithCodec<StompFrame>(Make<StompByteStreamCodecHandler>())
//                       .WithDecorator([](auto inner) { return Make<HeartbeatCheck>(inner); })
//                       .Build();
template <class T>
class StreamBuilderPhase {
public:
    // Not explicit, because the steps return their result as a braced list, which needs a
    // converting constructor.
    StreamBuilderPhase(Ref<ICorbelLoggerFactory> loggerFactory, Ref<IStream<T>> current)
        : _loggerFactory(std::move(loggerFactory)), _current(std::move(current)) {}

    // Leaves this phase as it was. Two chains may branch off from one phase, but they then share
    // the streams below.
    StreamBuilderPhase WithFlowController(Ref<IStreamControllerHandler<T>> handler) const {
        return {_loggerFactory, Make<StreamFlowController<T>>(_loggerFactory, std::move(handler), _current)};
    }
    // The handler's interface picks the overload. Callers whose handler is a derived class must
    // name TOuter, as in WithCodec<int>(numbers), since it can't be deduced through the pointer
    // conversion. Later steps work on TOuter items.
    template <class TOuter>
    StreamBuilderPhase<TOuter> WithCodec(Ref<IStreamCodecHandler<TOuter, T>> handler) const {
        return {_loggerFactory, Make<StreamCodec<TOuter, T>>(_loggerFactory, std::move(handler), _current)};
    }
    template <class TOuter>
    StreamBuilderPhase<TOuter> WithCodec(Ref<IStreamMisoCodecHandler<TOuter, T>> handler) const {
        return {_loggerFactory, Make<StreamMisoCodec<TOuter, T>>(std::move(handler), _current)};
    }
    // `decorate` gets the current stream and returns the one around it.
    template <class TDecorate>
    StreamBuilderPhase WithDecorator(TDecorate decorate) const {
        // The result must convert to Ref<IStream<T>>, so a decorator can't change the item type;
        // that takes a codec.
        return {_loggerFactory, decorate(_current)};
    }
    Ref<IStream<T>> Build() const { return _current; }

private:
    const Ref<ICorbelLoggerFactory> _loggerFactory;
    const Ref<IStream<T>> _current;
};

// Composes a chain that can restart. It becomes an ordinary chain when a decorator returns a plain stream.
template <class T>
class RestartableStreamBuilderPhase {
public:
    RestartableStreamBuilderPhase(Ref<ICorbelLoggerFactory> loggerFactory, Ref<IRestartableStream<T>> current)
        : _loggerFactory(std::move(loggerFactory)), _current(std::move(current)) {}

    template <class TDecorate>
    auto WithDecorator(TDecorate decorate) const {
        // Keeps the type that the decorator declares. A decorator that returns Ref<IStream<T>>
        // therefore ends the restartable part, even if the object behind it could restart.
        auto decorated = decorate(_current);
        if constexpr (std::is_convertible_v<decltype(decorated), Ref<IRestartableStream<T>>>) {
            return RestartableStreamBuilderPhase(_loggerFactory, std::move(decorated));
        } else {
            // The two branches return different types. That compiles only because `if constexpr`
            // drops the one not taken.
            return StreamBuilderPhase<T>(_loggerFactory, std::move(decorated));
        }
    }

private:
    const Ref<ICorbelLoggerFactory> _loggerFactory;
    const Ref<IRestartableStream<T>> _current;
};

class StreamBuilder {
public:
    explicit StreamBuilder(Ref<ICorbelLoggerFactory> loggerFactory) : _loggerFactory(std::move(loggerFactory)) {}

    template <class T>
    StreamBuilderPhase<T> WithSource(Ref<IStream<T>> stream) const {
        return {_loggerFactory, std::move(stream)};
    }
    template <class T>
    StreamBuilderPhase<T> WithSource(Ref<IStreamSourceHandler<T>> handler) const {
        return {_loggerFactory, Make<StreamSource<T>>(_loggerFactory, std::move(handler))};
    }
    // Chosen by the handler's interface, like the other overloads, but the phase it returns keeps
    // the restartable type for the decorators.
    template <class T>
    RestartableStreamBuilderPhase<T> WithSource(Ref<IRestartableStreamSourceHandler<T>> handler) const {
        return {_loggerFactory, Make<RestartableStreamSource<T>>(_loggerFactory, std::move(handler))};
    }

private:
    const Ref<ICorbelLoggerFactory> _loggerFactory;
};

}  // namespace Corbel::V6
