/*
 * Declares the calls that start, sync and end a round, and the client that sends them over HTTP.
 * Callers depend on the interface, so a wrapper can stand in front of the HTTP client and change
 * requests on their way. Start delivers the round whose id the other two calls need.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SyncRoundResponse.h"
#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Core/Network/NetworkSimulator.h"

namespace Kavo::Bingo::Round {

// The service that deals rounds. It answers 404 for a round that it doesn't know any more.
class IRoundProcessingClient {
public:
    virtual ~IRoundProcessingClient() = default;
    virtual Task<StartRoundDataModel> StartRoundAsync(StartRoundRequest request, CancellationToken token) = 0;
    // The default for options exists only here, as the overrides don't repeat it. A call through a
    // concrete client type has to pass options itself.
    virtual Task<SyncRoundResponse> SyncRoundAsync(std::string roundId, SyncRoundRequest request,
                                                   CancellationToken token,
                                                   RequestOptions options = RequestOptions::Default()) = 0;
    virtual Task<> EndRoundAsync(std::string roundId, EndRoundRequest request, CancellationToken token) = 0;
};

class RoundProcessingClient final : public ApiClientBase, public IRoundProcessingClient {
public:
    RoundProcessingClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server,
                          Optional<INetworkSimulator> simulator)
        : ApiClientBase(std::move(http), server, "kavo-round-processing"), _simulator(std::move(simulator)) {}

    Task<StartRoundDataModel> StartRoundAsync(StartRoundRequest request, CancellationToken token) override;
    // Fails at once while testers simulate failing syncs.
    Task<SyncRoundResponse> SyncRoundAsync(std::string roundId, SyncRoundRequest request, CancellationToken token,
                                           RequestOptions options) override;
    Task<> EndRoundAsync(std::string roundId, EndRoundRequest request, CancellationToken token) override;

private:
    // May be empty, in which case syncs go straight to the server.
    Optional<INetworkSimulator> _simulator;
};

}  // namespace Kavo::Bingo::Round
