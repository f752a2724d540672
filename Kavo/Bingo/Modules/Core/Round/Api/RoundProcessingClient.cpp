/*
 * Turns the three round calls into POST requests under one base path. Start has a fixed address,
 * while sync and end put the round's id into theirs.
 */
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"

#include "Base/Uri.h"

namespace Kavo::Bingo::Round {

static std::string PathOf(const std::string& roundId, std::string_view operation) {
    // Only the id is encoded, so the operation must already fit into a path: "r" and "sync" give
    // /public/round/v1/rounds/r/sync.
    return "/public/round/v1/rounds/" + Uri::EncodeSegment(roundId) + "/" + std::string(operation);
}

Task<StartRoundDataModel> RoundProcessingClient::StartRoundAsync(StartRoundRequest request, CancellationToken token) {
    return PostAsync<StartRoundDataModel>("/public/round/v1/rounds/start", std::move(request), std::move(token));
}

Task<SyncRoundResponse> RoundProcessingClient::SyncRoundAsync(std::string roundId, SyncRoundRequest request,
                                                              CancellationToken token, RequestOptions options) {
    // This is a coroutine, so the error reaches the caller through the task, and no request is
    // sent.
    if (_simulator && _simulator->Mode() == SimulatedNetworkMode::RoundSyncFails) {
        throw NoResponseError("Simulated network failure: RoundSyncFails.");
    }
    co_return co_await PostAsync<SyncRoundResponse>(PathOf(roundId, "sync"), std::move(request), std::move(token),
                                                    std::move(options));
}

Task<> RoundProcessingClient::EndRoundAsync(std::string roundId, EndRoundRequest request, CancellationToken token) {
    (void)co_await SendAsync("POST", PathOf(roundId, "end"), Json::Write(request), std::move(token));
}

}  // namespace Kavo::Bingo::Round
