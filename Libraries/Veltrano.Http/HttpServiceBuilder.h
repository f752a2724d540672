#pragma once

#include "Libraries/ClientLibraries.Common/Retrier.h"
#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Veltrano::Http {

// Builds a service: a transport with connections of its own, and decorators around it.
class HttpServiceBuilder {
public:
    using Decorator = std::function<Ref<IHttpService>(Ref<IHttpService> inner)>;
    static constexpr int RetryOrder = -90;

    HttpServiceBuilder(Ref<IClock> clock, Ref<IDelays> delays) : _clock(std::move(clock)), _delays(std::move(delays)) {}

    // For requests without a limit of their own.
    HttpServiceBuilder& Timeout(TimeSpan limit);
    HttpServiceBuilder& UseProxy(const std::string& host, int port);
    // The lowest number stands nearest to the transport; equal ones in the order of adding. What stands below
    // RetryOrder sees every attempt.
    HttpServiceBuilder& Decorate(Decorator decorate, int orderNumber);
    // Sends again what got no response. A response is never repeated, whatever its status.
    HttpServiceBuilder& RetryOnNetworkErrors(ClientLibraries::Common::ProgressiveDelayRetryPolicy policy = {
                                                 .MaxRetryAttemptsCount = 3, .DelayBaseline = Seconds(0.1)});
    Ref<IHttpService> Build() const;

private:
    Ref<IClock> _clock;
    Ref<IDelays> _delays;
    HttpOptions _options;
    std::vector<std::pair<int, Decorator>> _decorators;
};

// The trace of each attempt that reached the transport.
struct HttpCallV2 final : Halcy::Beatwell::Abstractions::IBeatwellEvent {
    std::string Url;  // without its query, which may hold secrets
    UtcTime StartTimeUtc;
    TimeSpan Latency{};
    int StatusCode = 0;
    std::exception_ptr Exception;  // instead of a status
};

}  // namespace Veltrano::Http
