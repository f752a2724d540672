#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Kavo::Core {

// A proxy for all requests, which testers set on their device.
struct HttpProxySettings {
    bool Enabled = false;
    std::string Host;
    std::int32_t Port = 0;
    static constexpr auto Key = "HttpProxySettings";
};
BOOST_DESCRIBE_STRUCT(HttpProxySettings, (), (Enabled, Host, Port))

// Makes the services through which the game and its libraries reach the servers: with a time limit, a few repetitions
// where no answer came, and an eye on the server's clock. Whoever asks for one disposes it.
class HttpServiceFactory final : public Object {
public:
    HttpServiceFactory(Ref<IDataProvider> device, Ref<IClock> clock, Ref<IDelays> delays)
        : _device(std::move(device)), _clock(std::move(clock)), _delays(std::move(delays)) {}

    Ref<Veltrano::Http::IHttpService> Create() const;

private:
    const Ref<IDataProvider> _device;
    const Ref<IClock> _clock;
    const Ref<IDelays> _delays;
};

}  // namespace Kavo::Core
