/*
 * Declares the sender of support cards and the error that it throws when the service doesn't
 * answer with success. The sender keeps nothing between calls: it asks its services for the
 * player, the logs and the features each time, so a card shows them as they are when it is sent.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/IFeatureState.h"
#include "Kavo/Core/Logging/ILogsProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Features/Cards/ICardsSender.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Kavo::Features::Cards {

// The service has refused a support card.
class CardsServiceException : public Exception {
public:
    CardsServiceException(int responseCode, std::string responseBody);
    const char* TypeName() const noexcept override { return "CardsServiceException"; }

    // The exception's message names only the code, so the service's own words must be read from
    // ResponseBody.
    const int ResponseCode;
    const std::string ResponseBody;
};

class CardsSender final : public Object, public ICardsSender {
public:
    CardsSender(Ref<Veltrano::Http::IHttpService> http, Ref<IServerConfig> server, Ref<IUserDataProvider> user,
                Ref<ILogsProvider> logs, Ref<ITechAnalyticsSender> analytics, Ref<IClock> clock,
                std::vector<Ref<IFeatureConfiguration>> configurations, std::vector<Ref<IFeatureState>> states)
        : _http(std::move(http)),
          _server(std::move(server)),
          _user(std::move(user)),
          _logs(std::move(logs)),
          _analytics(std::move(analytics)),
          _clock(std::move(clock)),
          _configurations(std::move(configurations)),
          _states(std::move(states)) {}

    Task<std::int32_t> SendCardAsync(std::string source, bool includeFeatureData, CancellationToken token) override;

private:
    // Defined in the .cpp, so a change to the card's fields doesn't touch this header.
    struct Description;
    using Files = std::vector<std::pair<std::string, std::string>>;

    Description Describe() const;
    // Gives pairs of name and content, in the order in which they are zipped.
    Files FilesOf(const Description& description, bool includeFeatureData) const;

    const Ref<Veltrano::Http::IHttpService> _http;
    const Ref<IServerConfig> _server;
    const Ref<IUserDataProvider> _user;
    const Ref<ILogsProvider> _logs;
    const Ref<ITechAnalyticsSender> _analytics;
    const Ref<IClock> _clock;
    // Used only when feature data is asked for. Each Key becomes part of a file name.
    const std::vector<Ref<IFeatureConfiguration>> _configurations;
    const std::vector<Ref<IFeatureState>> _states;
};

}  // namespace Kavo::Features::Cards
