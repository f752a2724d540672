#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"

namespace Kavo::Bingo::Round {

// What the server said when the round began. Without an answer, it is a shipped one.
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
