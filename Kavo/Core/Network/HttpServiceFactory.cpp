#include "Kavo/Core/Network/HttpServiceFactory.h"

#include "Kavo/Core/Network/ServerTimeDecorator.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Kavo::Core {

using namespace Veltrano::Http;

Ref<IHttpService> HttpServiceFactory::Create() const {
    HttpServiceBuilder builder(_clock, _delays);
    builder.Timeout(Seconds(60))
        .RetryOnNetworkErrors({.MaxRetryAttemptsCount = 3, .DelayBaseline = Seconds(1)})
        // Innermost, so that of a repeated request it measures only the attempt that was answered.
        .Decorate([clock = _clock](Ref<IHttpService> inner) { return Make<ServerTimeDecorator>(inner, clock); },
                  std::numeric_limits<int>::min());
    const auto proxy = _device->Get<HttpProxySettings>(HttpProxySettings::Key);
    if (proxy.Enabled && !proxy.Host.empty() && proxy.Port > 0) {
        builder.UseProxy(proxy.Host, proxy.Port);
    }
    return builder.Build();
}

}  // namespace Kavo::Core
