#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"

namespace Kavo::Bingo::Round {

// The server's answer to the start of the round. If `Answer` is empty, the round is a shipped one.
class TestServerRound final : public Object, public ISyncRoundDataService {
public:
    Event<SyncRoundResponse>& DataUpdated() override { return _dataUpdated; }
    const std::optional<SyncRoundResponse>& LastData() const override { return Answer; }
    Task<SyncRoundResponse> SyncAsync(std::string, CancellationToken) override {
        return ReadyTask(SyncRoundResponse(*Answer));
    }

    std::optional<SyncRoundResponse> Answer;

private:
    Event<SyncRoundResponse> _dataUpdated;
};

}  // namespace Kavo::Bingo::Round
