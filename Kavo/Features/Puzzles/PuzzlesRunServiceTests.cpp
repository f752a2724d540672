/*
 * Tests the service against a test economy with a server, a disk and balances of its own. Say()
 * sets what the server answers, Sync() brings it into the game, and Progress() puts the outcome
 * into one short string to compare. The events that the service raises are collected in _told,
 * which shows their order as well.
 */
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"

#include <gmock/gmock.h>

#include "Kavo/Features/SkuSystem/Testing/TestEconomy.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Puzzles {

class PuzzlesRunServiceTests : public testing::Test {
protected:
    PuzzlesRunServiceTests() {
        // The answer must be there before the start. The free third piece of the second puzzle is
        // for the case that a piece can't be bought.
        Say("e1", {{2, 3}, {1, 1, 0}});
        Start();
        SetTokens(100);
    }

    // Has the server send puzzles, each given by the prices of its pieces. The first pays 10 coins, the second 20.
    void Say(const std::string& eventId, const std::vector<std::vector<int>>& puzzles, bool hasIds = true) {
        std::vector<std::pair<std::vector<int>, int>> tiers;
        for (const auto& prices : puzzles) {
            // The size is read before the element is added: 10 * (0 + 1) for the first puzzle, 10
            // * (1 + 1) for the second.
            tiers.emplace_back(prices, 10 * (static_cast<int>(tiers.size()) + 1));
        }
        _economy.SayTiers("ovra_puzzle", eventId, SkuId::PuzzlesToken, tiers, hasIds);
    }
    // Can be called again within a test to play a restart of the game. The new subscriptions then
    // replace the old ones.
    void Start() {
        _economy.Start();
        _run = _economy.Resolve<PuzzlesRunService>();
        _run->Activate();
        _completed =
            _run->PuzzleCompleted().Subscribe([this](int index) { _told += Text::Format("done {0} ", index); });
        _changed = _run->ProgressChanged().Subscribe([this] { _told += "changed "; });
    }
    void SetTokens(int amount) { _economy.Resolve<SkuSystem::IBalanceService>()->Set(SkuId::PuzzlesToken, amount); }
    // The puzzle's index, its cleared pieces, tokens and coins.
    std::string Progress() {
        std::string pieces;
        for (const int piece : _run->CurrentClearedPieces()) {
            pieces += std::to_string(piece);
        }
        // "0:1 97 0" means puzzle 0 with piece 1 cleared, 97 tokens and no coins.
        return Text::Format("{0}:{1} {2} {3}", _run->CurrentPuzzleIndex().Value(), pieces,
                            _economy.Balance(SkuId::PuzzlesToken), _economy.Balance(SkuId::Coins));
    }

    // Declared first and so destroyed last, after the service and the subscriptions that come from
    // it.
    SkuSystem::TestEconomy _economy{
        [](ContainerBuilder& builder) {
            builder.Register<PuzzlesFeatureConfiguration>(Lifetime::Singleton).As<IFeatureConfiguration>();
            builder.Register<PuzzlesFeatureState>(Lifetime::Singleton)
                .As<IFeatureState, IFeatureEventRequestParametersProvider>();
            builder.Register<PuzzlesEligibilityTracker>(Lifetime::Singleton);
            builder.Register<PuzzlesRunService>(Lifetime::Singleton);
        },
        SkuId::PuzzlesToken, PuzzlesFeatureState::Id};
    Ref<PuzzlesRunService> _run;
    std::string _told;
    Subscription _completed;
    Subscription _changed;
};

TEST_F(PuzzlesRunServiceTests, APieceIsBoughtOnceAndTheLastOnePaysThePuzzle) {
    EXPECT_TRUE(_run->TryClearPieceOnCurrentPuzzle(1));
    // Piece 1 costs 3 of the 100 tokens.
    EXPECT_EQ(Progress(), "0:1 97 0");
    EXPECT_FALSE(_run->TryClearPieceOnCurrentPuzzle(1));
    // The first puzzle has only pieces 0 and 1, so this is a wrong index and not merely a refused
    // purchase.
    EXPECT_THROW(_run->TryClearPieceOnCurrentPuzzle(2), ArgumentError);
    // One token less than piece 0 costs.
    SetTokens(1);
    EXPECT_FALSE(_run->TryClearPieceOnCurrentPuzzle(0));
    EXPECT_EQ(Progress(), "0:1 1 0");
    EXPECT_EQ(std::exchange(_told, ""), "changed ");

    // Exactly the price, which must be enough.
    SetTokens(2);
    EXPECT_TRUE(_run->TryClearPieceOnCurrentPuzzle(0));
    EXPECT_EQ(Progress(), "1: 0 10");
    EXPECT_EQ(_told, "done 0 changed ");
    EXPECT_EQ(_economy.Pending(SkuId::Coins), 10);
    EXPECT_EQ(_economy.Resolve<RewardClaimPopup::IRewardClaimPendingRequests>()->TryDequeue()->RewardId,
              "Puzzle0Reward");
    // The piece bought last has index 0, hence "t0.0".
    EXPECT_EQ(Json::Write(_economy.Resolve<PuzzlesFeatureState>()->GetEventRequestParameters("e1")),
              R"({"completedTierId":"t0","completedMilestoneId":"t0.0"})");

    SetTokens(50);
    EXPECT_FALSE(_run->TryClearPieceOnCurrentPuzzle(2)) << "What is free can't be bought.";
    Say("e1", {{2, 3}, {1, 1, 1}});
    _economy.Sync();
    for (const int piece : {0, 1, 2}) {
        EXPECT_TRUE(_run->TryClearPieceOnCurrentPuzzle(piece));
    }
    // The second puzzle costs 1 + 1 + 1 of the 50 tokens and pays 20 coins on top of the 10.
    EXPECT_EQ(Progress(), "0: 47 30") << "They begin again.";
}

TEST_F(PuzzlesRunServiceTests, WhatCantBeStoredIsNeitherBoughtNorPaid) {
    // Piece 0 only adds to the progress, while piece 1 also completes the puzzle, so both ways of
    // storing are made to fail.
    for (const int piece : {0, 1}) {
        const auto before = Progress();
        {
            const Annalo::CapturedLog log;
            const auto full = _economy.FillDisk();
            EXPECT_ANY_THROW(_run->TryClearPieceOnCurrentPuzzle(piece));
            EXPECT_EQ(Progress(), before);
        }
        // The disk has room again, and the same purchase succeeds, so the failed one has left
        // nothing behind.
        EXPECT_TRUE(_run->TryClearPieceOnCurrentPuzzle(piece));
    }
    // 100 - 2 - 3 = 95 tokens, and the reward is paid once in spite of the failed attempt.
    EXPECT_EQ(Progress(), "1: 95 10");
    EXPECT_EQ(_economy.Pending(SkuId::Coins), 10);
}

TEST_F(PuzzlesRunServiceTests, AChangedConfigurationLeavesAPuzzleThatCanBeFinished) {
    _run->TryClearPieceOnCurrentPuzzle(0);
    _run->TryClearPieceOnCurrentPuzzle(1);
    _run->TryClearPieceOnCurrentPuzzle(1);
    // 100 - 2 - 3 - 1 = 94 tokens.
    EXPECT_EQ(Progress(), "1:1 94 10");

    // The server removes the bought piece.
    Say("e1", {{2, 3}, {1}});
    _economy.Sync();
    // Piece 1 doesn't exist in a puzzle of one piece, so it is dropped. Its token isn't given
    // back.
    EXPECT_EQ(Progress(), "1: 94 10");
    // The server removes the current puzzle.
    Say("e1", {{2, 3, 4}}, false);
    _economy.Sync();
    EXPECT_EQ(Progress(), "0: 94 10");
    // The server removes all pieces but the bought one, which completes the puzzle. The puzzle pays once, though the
    // payment couldn't be stored at first.
    _run->TryClearPieceOnCurrentPuzzle(0);
    Say("e1", {{2}, {1, 1}}, false);
    {
        const Annalo::CapturedLog log;
        const auto full = _economy.FillDisk();
        _economy.Sync();
        // The completion is undone as a whole: piece 0 stays cleared, and no coins arrive.
        EXPECT_EQ(Progress(), "0:0 92 10");
        EXPECT_FALSE(TestGame::TakeErrors().empty());
    }
    // Activating the service repairs the progress again, and now the payment can be stored.
    Start();
    EXPECT_EQ(Progress(), "1: 92 20");
    // A new event begins with the first puzzle, and the tokens stay.
    Say("e2", {{2}, {1, 1}});
    _economy.Sync();
    EXPECT_EQ(Progress(), "0: 92 20");
    // The only piece of puzzle 0, so this completes it and brings the coins to 30. The reset then
    // takes the tokens but not the coins.
    _run->TryClearPieceOnCurrentPuzzle(0);
    _run->ResetState();
    EXPECT_EQ(Progress(), "0: 0 30");
}

TEST_F(PuzzlesRunServiceTests, AnEventThatIsMissingForAWhileComesBackAsItWas) {
    _run->TryClearPieceOnCurrentPuzzle(1);
    const auto available = std::exchange(_economy.Server->Available, {});
    // Meanwhile the game has only the puzzles that it ships.
    _economy.Resolve<PuzzlesFeatureConfiguration>()->ApplyLocal({.Tiers = {{.Milestones = {{}}}}});
    _economy.Sync();
    EXPECT_FALSE(_economy.Resolve<PuzzlesEligibilityTracker>()->CanRun());
    _economy.Server->Available = available;
    _economy.Sync();
    EXPECT_EQ(Progress(), "0:1 97 0");
}

}  // namespace Kavo::Features::Puzzles
