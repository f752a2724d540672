/*
 * Checks that the clamping client hides the cursor of a sped-up round, and goes on hiding it until
 * the next round starts. A fake server behind the client records what reaches it.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/SpeedUpCursorClampRoundProcessingClient.h"

namespace Kavo::Bingo::Round {

namespace {

class Server final : public Object, public IRoundProcessingClient {
public:
    Task<StartRoundDataModel> StartRoundAsync(StartRoundRequest, CancellationToken) override {
        return ReadyTask(StartRoundDataModel());
    }
    Task<SyncRoundResponse> SyncRoundAsync(std::string, SyncRoundRequest request, CancellationToken,
                                           RequestOptions) override {
        Balls.push_back(request.Cursor.LastBallIndex);
        // Reads the claims without checking for them, so every sync sent to this fake has to carry
        // a list.
        Claims += request.BingoClaims->size();
        return ReadyTask(SyncRoundResponse());
    }
    Task<> EndRoundAsync(std::string, EndRoundRequest, CancellationToken) override { return ReadyTask(); }

    std::vector<int> Balls;
    std::size_t Claims = 0;
};

}  // namespace

TEST(SpeedUpCursorClampTests, AHurriedRoundIsNeverAheadOfTheServer) {
    TestGame game;
    const auto server = Make<Server>();
    const auto client = Make<SpeedUpCursorClampRoundProcessingClient>(server);
    const auto sync = [&](float speed) {
        game.Loop.SetTimeScale(speed);
        (void)client->SyncRoundAsync("r", {{7, 3}, {{{.CardId = 1}}}}, {}, {});
    };
    sync(1);
    sync(4);
    // Back at normal speed the cursor is still hidden, because the client remembers the sync at
    // speed 4. Only StartRoundAsync clears that, so the last sync delivers 7 again.
    sync(1);
    (void)client->StartRoundAsync({}, {});
    sync(1);
    EXPECT_THAT(server->Balls, testing::ElementsAre(7, -1, -1, 7));
    // One claim from each of four syncs: the clamp resets the cursor but leaves the claims alone.
    EXPECT_EQ(server->Claims, 4u);
}

}  // namespace Kavo::Bingo::Round
