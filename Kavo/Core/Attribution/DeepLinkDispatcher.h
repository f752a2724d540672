#pragma once

#include "Kavo/Core/Attribution/DeepLinkHandler.h"

namespace Kavo::Core {

class IDeepLinkService {
public:
    virtual ~IDeepLinkService() = default;
    // Adds the handler until the subscription ends. A link that came before is handled at once. There is one handler
    // for each value: a second one throws an InvalidOperationError.
    [[nodiscard]] virtual Subscription Register(Ref<IDeepLinkHandler> handler) = 0;
};

class IDeepLinkProvider {
public:
    virtual ~IDeepLinkProvider() = default;
    // The last link that brought the player here. Without any, a link with "src=organic".
    virtual std::string CurrentDeepLink() const = 0;
};

// Brings each link to the handler of its value. As long as a value has no handler, its latest link is kept.
class DeepLinkDispatcher final : public Object, public IDeepLinkService, public IDeepLinkProvider {
public:
    Subscription Register(Ref<IDeepLinkHandler> handler) override;
    std::string CurrentDeepLink() const override { return _currentDeepLink; }

    void Receive(const DeepLinkData& data);
    // Hands the link to its handler, without making it the current one.
    void Dispatch(const DeepLinkData& data);

private:
    static void Invoke(IDeepLinkHandler& handler, const DeepLinkData& data);
    void Unregister(const Ref<IDeepLinkHandler>& handler);

    std::string _currentDeepLink = "kavoplay://?src=organic";
    std::map<std::string, Ref<IDeepLinkHandler>> _handlers;
    std::map<std::string, DeepLinkData> _pending;
};

}  // namespace Kavo::Core
