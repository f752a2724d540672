/*
 * Checks the card's rules on cards from MakeTestCard, with a game set up first in each test. The
 * cards are driven through their public methods, and the results are read from the cells, the view
 * and the free functions. In these cards the cell at index 7 has the number 8, so numbers are one
 * above indexes.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Testing/TestCards.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::BingoCards {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(BingoCardTests, OnlyACalledCellTakesThePlayersDaub) {
    TestGame game;
    auto card = MakeTestCard(1, 3, {12});
    auto& cell = *card->Cells()[7];

    card->CallCell(8);
    // The call made before Activate is lost, not kept for later, so the player's daub below is
    // still refused.
    EXPECT_FALSE(cell.IsCalled()) << "The card is not active yet.";
    card->Activate();
    EXPECT_FALSE(cell.Daub(DaubSource::Player, false));
    card->CallCell(8);
    card->CallCell(13);
    // No cell has this number, so the call changes nothing.
    card->CallCell(99);
    EXPECT_TRUE(cell.Daub(DaubSource::Player, false));
    EXPECT_FALSE(cell.Daub(DaubSource::Player, false));
    EXPECT_THAT(GetCalledNumbers(*card), ElementsAre(8, 13));

    auto& centre = *card->Cells()[12];
    // The centre was daubed in advance, so the player can't daub it again even though 13 has been
    // called. The bomb's daub is taken, and it ends the state of being daubed in advance.
    EXPECT_FALSE(centre.Daub(DaubSource::Player, false));
    EXPECT_THAT(GetDaubedCellIndexes(*card), UnorderedElementsAre(7, 12));
    EXPECT_TRUE(centre.Daub(DaubSource::BombPowerUp, true));
    EXPECT_FALSE(centre.IsPredaubed());
    // Of 25 cells, those at 7 and 12 are daubed.
    EXPECT_EQ(GetUndaubedCellIndexes(*card).size(), 23u);
    card->Dispose();
}

TEST(BingoCardTests, TheLastBingoDeactivatesTheCardOnce) {
    TestGame game;
    auto card = MakeTestCard(1, 3);
    int deactivations = 0;
    auto deactivated = card->Deactivated().Subscribe([&](const Ref<IBingoCard>& which) {
        EXPECT_EQ(which, card);
        deactivations++;
    });
    card->Activate();
    BingoPattern row({0, 1, 2, 3, 4}, 1);
    // Equality depends neither on the order of the cells nor on the second argument.
    BingoPattern same({4, 3, 2, 1, 0}, 9);
    EXPECT_EQ(row, same);

    card->CompleteBingoPatterns({row});
    card->CompleteBingoPatterns({same});
    EXPECT_EQ(card->BingoCount(), 2);
    EXPECT_EQ(card->CompletedBingoPatterns().size(), 1u);
    EXPECT_TRUE(card->IsActive());
    // One bingo is left of three, so the first pattern is taken and the second dropped. The call
    // after it finds none left and must not raise the event again.
    card->CompleteBingoPatterns({BingoPattern({5}, 1), BingoPattern({6}, 1)});
    card->CompleteBingoPatterns({BingoPattern({7}, 1)});
    EXPECT_EQ(card->BingoCount(), 3);
    EXPECT_FALSE(card->CompletedBingoPatterns().contains(BingoPattern({6}, 1)));
    EXPECT_FALSE(card->IsActive());
    EXPECT_EQ(deactivations, 1);
    EXPECT_FALSE(card->Cells()[0]->View()->IsTappable());
    card->Dispose();
}

TEST(BingoCardTests, CellsHoldOneModifierOfEachType) {
    TestGame game;
    auto waiting = std::make_shared<CellModifierModel>(CellModifierModel{3, ModifierType::Candy, 1});
    auto card = MakeTestCard(1, 3, {}, {waiting});
    auto& cell = *card->Cells()[3];
    EXPECT_THAT(cell.Modifiers(), ElementsAre(waiting));
    EXPECT_FALSE(cell.IsModifierActive(ModifierType::Candy));
    // The type decides, not the object: this is another modifier, but the cell already has a
    // candy, even though that one isn't active.
    EXPECT_FALSE(cell.TryToAddMod(std::make_shared<CellModifierModel>(CellModifierModel{3, ModifierType::Candy, 2})));
    auto bomb = std::make_shared<CellModifierModel>(CellModifierModel{3, ModifierType::Bomb, 2, CellModState::Active});
    EXPECT_TRUE(cell.TryToAddMod(bomb));
    EXPECT_TRUE(cell.IsModifierActive(ModifierType::Bomb));
    // The card knows the first modifier already, so the list grows only by the bomb.
    EXPECT_THAT(card->UpdateMods({waiting, bomb}), ElementsAre(waiting, bomb));
    card->Dispose();
}

TEST(BingoCardTests, ALockIsCounted) {
    TestGame game;
    auto card = MakeTestCard(1, 3);
    auto blocker = card->View()->Layout()->InputBlockerOverlay();
    auto& lock = card->LockComponent();
    EXPECT_FALSE(blocker->IsActiveSelf());
    // This extra Unlock must not count against the two locks that follow.
    lock.Unlock();
    lock.Lock();
    lock.Lock();
    lock.Unlock();
    EXPECT_TRUE(blocker->IsActiveSelf());
    lock.Unlock();
    EXPECT_FALSE(blocker->IsActiveSelf());
    lock.Lock();
    // Disposing releases a lock that is still held.
    card->Dispose();
    EXPECT_FALSE(lock.IsLocked());
    EXPECT_FALSE(blocker->IsActiveSelf());
}

TEST(BingoCardTests, ANumberTwiceIsNoCard) {
    TestGame game;
    auto card = MakeTestCard(1, 3);
    // Two cells are fewer than the view offers, so the check on its size passes and the repeated 5
    // is what throws.
    BingoCardModel model{.Cells = {{0, 5, false}, {1, 5, false}}};
    EXPECT_THROW(Make<BingoCard>(card->View(), model), ArgumentError);
    card->Dispose();
}

}  // namespace Kavo::Bingo::BingoCards
