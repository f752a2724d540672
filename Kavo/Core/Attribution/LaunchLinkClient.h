#pragma once

#include "Kavo/Core/Attribution/IAttributionClient.h"

namespace Kavo::Core {

// Takes the place of the attribution service where there is none. It has no id, and gives the links that the program is
// opened with. Those that come while nobody listens, as before the login, wait for the next start.
class LaunchLinkClient final : public Object, public IAttributionClient, public IInitializable {
public:
    void Initialize() override;
    Task<std::string> StartAsync() override;
    Event<DeepLinkData>& LinkReceived() override { return _linkReceived; }
    void SetUninstallToken(const std::string&) override {}

private:
    void Receive(const std::string& link);

    Event<DeepLinkData> _linkReceived;
    std::vector<DeepLinkData> _waiting;
    Subscription _linkActivated;
};

}  // namespace Kavo::Core
