/*
 * Brings links and handlers together by value, whichever comes first. Receive() notes a link as
 * the current one and passes it to Dispatch(), which calls the handler or keeps the link until
 * Register() picks it up. Both call handlers through Invoke(), which reports what they throw, so a
 * failing handler stays registered.
 */
#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"

namespace Kavo::Core {

static const ClassLogger Log("DeepLinkDispatcher");

Subscription DeepLinkDispatcher::Register(Ref<IDeepLinkHandler> handler) {
    const auto value = handler->Value();
    if (value.empty()) {
        throw ArgumentError("handler", "Deep link handler must have a non-empty Value");
    }
    // emplace() leaves an existing entry as it is, so a refused handler changes nothing.
    if (!_handlers.emplace(value, handler).second) {
        throw InvalidOperationError("A deep link handler for deep_link_value '" + value + "' is already registered");
    }
    // The link is taken out before it is handled, so it is handled once even if the handler fails.
    if (const auto pending = _pending.extract(value)) {
        Invoke(*handler, pending.mapped());
    }
    // Holds the dispatcher weakly: the subscription may outlast it and then does nothing.
    return Subscription([weak = Weak<DeepLinkDispatcher>(Self(this)), handler = std::move(handler)] {
        if (auto dispatcher = weak.lock()) {
            dispatcher->Unregister(handler);
        }
    });
}

void DeepLinkDispatcher::Receive(const DeepLinkData& data) {
    // Logs only the address, because the rest of the link may be a secret.
    const auto address = data.Link.substr(0, data.Link.find_first_of("?#"));
    Log->InfoFormat("Deep link received: IsDeferred: {0}, Link: '{1}'", data.IsDeferred, address);
    _currentDeepLink = data.Link;
    Dispatch(data);
}

void DeepLinkDispatcher::Dispatch(const DeepLinkData& data) {
    const auto& value = data.DeepLinkValue;
    if (value.empty()) {
        ErrorHandler::Report(Errors::DeepLink::MissingValueWarning, "Deep link has no deep_link_value, ignoring");
    } else if (const auto handler = _handlers.find(value); handler != _handlers.end()) {
        // This Ref keeps the handler alive if it ends its own registration during the call.
        Invoke(*Ref<IDeepLinkHandler>(handler->second), data);
    } else {
        _pending.insert_or_assign(value, data);
        Log->Info("No handler for deep_link_value '" + value + "', keeping it pending");
    }
}

void DeepLinkDispatcher::Invoke(IDeepLinkHandler& handler, const DeepLinkData& data) {
    try {
        handler.Handle(data);
    } catch (...) {
        ErrorHandler::Report(Errors::DeepLink::HandlerFailedError,
                             "Handler for deep_link_value '" + data.DeepLinkValue + "' failed",
                             std::current_exception());
    }
}

void DeepLinkDispatcher::Unregister(const Ref<IDeepLinkHandler>& handler) {
    // Compares the handlers themselves, so that another handler's entry stays even if the values
    // are alike.
    std::erase_if(_handlers, [&](const auto& entry) { return entry.second == handler; });
}

}  // namespace Kavo::Core
