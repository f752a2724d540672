#pragma once

#include "Kavo/Core/FeatureManager/Api/IFeatureAvailabilityApiClient.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"

namespace Kavo::Core {

// An event that was active and isn't any more is taken from its feature's configuration. As long as something that the
// server says of a feature can't be read, no event of that feature counts as missing. Nothing is stored: each start
// waits for the server.
class FeatureAvailabilityStore final : public Object, public IFeatureAvailabilityStore {
public:
    FeatureAvailabilityStore(std::vector<Ref<IFeatureConfiguration>> configurations,
                             Ref<IFeatureAvailabilityApiClient> client, Ref<ILoginStateProvider> login)
        : _configurations(std::move(configurations)), _client(std::move(client)), _login(std::move(login)) {}

    Ref<const FeatureAvailability> GetAvailability(std::string_view featureKey,
                                                   std::string_view eventId) const override;
    std::vector<Ref<const FeatureAvailability>> GetAvailabilities(std::string_view featureKey) const override;
    bool IsReady() const override { return _isReady; }
    Event<>& Ready() override { return _ready; }
    Task<> RefreshAsync(CancellationToken token) override;

private:
    using Launches = OrderedMap<std::string, Ref<const FeatureAvailability>>;
    bool Replace(IFeatureConfiguration& configuration, Launches launches);

    const std::vector<Ref<IFeatureConfiguration>> _configurations;
    const Ref<IFeatureAvailabilityApiClient> _client;
    const Ref<ILoginStateProvider> _login;
    std::map<std::string, Launches, std::less<>> _launches;  // by feature
    bool _isReady = false;
    Event<> _ready;
};

}  // namespace Kavo::Core
