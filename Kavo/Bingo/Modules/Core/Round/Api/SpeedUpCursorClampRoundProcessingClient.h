#pragma once

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"

namespace Kavo::Bingo::Round {

// For rounds that testers speed up. Wraps another client. Such a round is ahead of the server, which refuses a cursor
// that lies in its future. So from the first sync at a higher speed on, all syncs of the round say that nothing has
// been called.
class SpeedUpCursorClampRoundProcessingClient final : public Object, public IRoundProcessingClient {
public:
    explicit SpeedUpCursorClampRoundProcessingClient(Ref<IRoundProcessingClient> inner) : _inner(std::move(inner)) {}

    Task<StartRoundDataModel> StartRoundAsync(StartRoundRequest request, CancellationToken token) override {
        _wasSpedUp = false;
        return _inner->StartRoundAsync(std::move(request), std::move(token));
    }
    Task<SyncRoundResponse> SyncRoundAsync(std::string roundId, SyncRoundRequest request, CancellationToken token,
                                           RequestOptions options) override {
        _wasSpedUp = _wasSpedUp || FrameLoop::Current().TimeScale() > 1;
        if (_wasSpedUp) {
            request.Cursor = {};
        }
        return _inner->SyncRoundAsync(std::move(roundId), std::move(request), std::move(token), std::move(options));
    }
    Task<> EndRoundAsync(std::string roundId, EndRoundRequest request, CancellationToken token) override {
        return _inner->EndRoundAsync(std::move(roundId), std::move(request), std::move(token));
    }

private:
    Ref<IRoundProcessingClient> _inner;
    bool _wasSpedUp = false;
};

}  // namespace Kavo::Bingo::Round
