/*
 * Tests the views of cards, cells, daubers and stamps, and the layout of several cards, on real
 * prefabs. Each test makes its own TestGame before it loads anything. Those about motion let time
 * pass with Step() and then look at transforms, pictures and tasks. Show() makes an object of one
 * prefab, and ShowCard() uses it to build a card with its 25 cells.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/CardView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/BingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampView.h"
#include "Kavo/Bingo/Testing/TestRoom.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/SceneInstaller.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Bingo::BingoCards {

using testing::ElementsAre;

namespace {

// Paths and names of child objects, such as "_daub" or "Heads/B/_glow", are part of what the tests
// rely on: renaming an asset or a child fails them even if the code stays the same.
const std::string Skin = "BingoRoom/Skins/BingoCards/Default/Default/";
const std::string Layout = "BingoRoom/Prefabs/RoomBasis/BingoCards/Prefabs/BingoCardsLayoutView.prefab";

template <class T>
Handle<T> Show(const std::string& key) {
    return Instantiate(Assets::Load<Template<>>(key), nullptr)->Get<T>();
}

Handle<ICardView> ShowCard() {
    auto card = Show<ICardView>(Skin + "Cards/Prefabs/CardView.prefab");
    CardCellViews cells;
    // In five rows of five, index 12 is the centre (2 * 5 + 2). Cell 7 is right above it, 13
    // beside it, 14 two steps away and 0 in the corner.
    for (int i = 0; i < 25; i++) {
        cells.push_back(Show<ICardCellView>(Skin + "Cards/Prefabs/CardCellView.prefab"));
    }
    card->SetCells(std::move(cells));
    return card;
}

}  // namespace

TEST(CardViewTests, AWavePushesTheNeighboursAndNotTheCentre) {
    TestGame game;
    auto card = ShowCard();
    const auto& cells = card->CellsViews();
    // Cells stand 1.16 units apart, from left to right and from the top down, so cell 0 is 4 *
    // 1.16 = 4.64 higher than cell 24.
    EXPECT_NEAR(cells[1]->CellTransform()->Position().X - cells[0]->CellTransform()->Position().X, 1.16f, 1e-4f);
    EXPECT_NEAR(cells[0]->CellTransform()->Position().Y - cells[24]->CellTransform()->Position().Y, 4 * 1.16f, 1e-4f);

    CellsShockWaveFxMotionData motion;
    // The curve ends at 1, so the tiles stay pushed out after the wave and their final places can
    // be measured.
    motion.WaveCurve = Curve::Straight({0, 0}, {1, 1});
    auto wave = card->Layout()->CardTransform()->Get<CellsShockWaveAnimationView>();
    auto playing = wave->PlayAsync(cells, cells[12], std::make_shared<const CellsShockWaveFxMotionData>(motion), {});
    EXPECT_TRUE(wave->PlayAsync(cells, cells[0], nullptr, {}).IsFinished()) << "One wave at a time.";
    // The wave reaches a ring of cells every 0.03 s.
    auto hasMoved = [&](std::size_t cell) { return cells[cell]->TileHolder()->LocalPosition() != Vector3(); };
    // At 0.05 s the wave has reached the first ring (0.03 s) but not the second (0.06 s).
    game.Step(0.05);
    EXPECT_TRUE(hasMoved(13) && hasMoved(7));
    EXPECT_FALSE(hasMoved(14) || hasMoved(0));
    game.Step(1);
    ASSERT_TRUE(playing.IsFinished());
    EXPECT_EQ(cells[12]->TileHolder()->LocalPosition(), Vector3());
    // The push weakens over 5 units. A direct neighbour at 1.16 gets 1 - 0.232 = 0.768 of it, so
    // it moves by 0.9 * 0.768 = 0.691 and grows to 1 + 0.3 * 0.768 = 1.23.
    float share = 1 - 1.16f / 5;
    EXPECT_NEAR(cells[13]->TileHolder()->LocalPosition().X, 0.9f * share, 1e-3f);
    EXPECT_NEAR(cells[13]->TileHolder()->LocalScale().X, 1 + 0.3f * share, 1e-3f);
    EXPECT_LT(cells[0]->TileHolder()->LocalPosition().X, 0);
}

TEST(CardViewTests, OneColumnIsLit) {
    TestGame game;
    auto card = ShowCard();
    std::vector<Handle<SceneObject>> glow;
    for (const auto* head : {"B", "I", "N", "G", "O"}) {
        glow.push_back(card->Layout()->CardTransform()->Owner().Find("Heads/" + std::string(head) + "/_glow"));
    }
    auto lit = [&] {
        std::string columns;
        for (const auto& one : glow) {
            columns += one->IsActiveSelf() ? '*' : '-';
        }
        return columns;
    };
    EXPECT_EQ(lit(), "-----");
    // A column has fifteen numbers, so (ball - 1) / 15 gives its index: 0 for 15, 1 for 16, 4 for
    // 75. Nothing is reset between the balls, so each step also checks that the previous head goes
    // dark.
    for (auto [ball, columns] : {std::pair{15, "*----"}, {16, "-*---"}, {45, "--*--"}, {60, "---*-"}, {75, "----*"}}) {
        card->CardAnimations()->ShowHeaderGlow(ball);
        EXPECT_EQ(lit(), columns) << ball;
    }
}

TEST(CardViewTests, ACellTakesOneDauberOfEachKind) {
    TestGame game;
    auto canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    auto cell = Show<ICardCellView>(Skin + "Cards/Prefabs/CardCellView.prefab");
    cell->CellTransform()->Owner().SetParent(canvas.Get(), Keep::Local);
    auto dauber = Show<IRegularDauberView>(Skin + "Daubers/Prefabs/RegularDauberView.prefab");
    EXPECT_TRUE(cell->SetRegularDauber(dauber));
    EXPECT_FALSE(cell->SetRegularDauber(Show<IRegularDauberView>(Skin + "Daubers/Prefabs/RegularDauberView.prefab")));

    // Two bingos soon after one another: the later picture stays.
    auto picture = dauber->DauberTransform()->Owner().Find("_daub")->Get<Image>();
    auto first = cell->SetRegularDauberBingoSprite(1, {});
    game.Step(0.1);
    // Comes 0.1 s into the first fade, which takes 0.25 s by default. The first call must end too,
    // but without putting its own picture on the dauber.
    auto second = cell->SetRegularDauberBingoSprite(2, {});
    game.Step(1);
    EXPECT_TRUE(first.IsFinished() && second.IsFinished());
    EXPECT_EQ(picture->Sprite, Assets::Load<Picture>("Pictures/Cards/DaubBingo2"));

    // The cell belongs to two patterns, so its mark is shown twice. Neither call ends before the mark is fully shown.
    auto mark = Show<IBingoDauberView>(Skin + "Daubers/Prefabs/BingoDauberView.prefab");
    EXPECT_TRUE(cell->SetBingoDauber(mark));
    auto row = cell->ShowBingoCountAsync(2, {});
    auto column = cell->ShowBingoCountAsync(2, {});
    // By default the fade takes 0.25 s, so at 0.1 s both calls still wait, and at 0.3 s both are
    // over.
    game.Step(0.1);
    EXPECT_FALSE(row.IsFinished() || column.IsFinished());
    game.Step(0.2);
    EXPECT_TRUE(row.IsFinished() && column.IsFinished());
    EXPECT_EQ(mark->DauberTransform()->Owner().Find("_doubleBingo")->Get<Image>()->Colour.A, 1);

    // Two wrong taps in a row leave the tile where it was.
    auto shake = cell->PlayInvalidDaubAnimationAsync({});
    game.Step(0.3);
    // The motion takes 0.1 + 0.5 + 0.1 = 0.7 s, so the second tap at 0.3 s falls into the shake,
    // when the tile is small and may be off its place.
    auto again = cell->PlayInvalidDaubAnimationAsync({});
    game.Step(1);
    EXPECT_TRUE(shake.IsFinished() && again.IsFinished());
    EXPECT_EQ(cell->TileTransform()->LocalPosition(), Vector3());
    EXPECT_EQ(cell->TileTransform()->LocalScale(), Vector3(1, 1, 1));
}

TEST(CardViewTests, EachBingoHasItsStampWhoseClipHitsTheCard) {
    TestGame game;
    auto stamp = Show<IBingoStampView>(Skin + "BingoStamps/Prefabs/BingoStampView.prefab");
    std::vector<std::string> names;
    // A card that can win only one bingo gets the classic stamp even with a count of 3. For the
    // others the count chooses the stamp.
    for (auto [isMulti, count] : {std::pair{false, 3}, {true, 1}, {true, 2}, {true, 3}, {true, 4}}) {
        auto item = stamp->GetCurrentStamp(isMulti, count);
        names.push_back(item->ItemObject()->Name());
        int hits = 0;
        // Subscribed before the object is activated, because activating it sets the clip going and
        // the hit comes from the clip.
        auto hit = item->StartPlayCardBounceFx().Subscribe([&] { hits++; });
        item->SetVisualType(0);
        item->ItemObject()->SetActive(true);
        game.Step(0.5);
        EXPECT_EQ(hits, 1) << names.back();
        auto hiding = item->PlayHideAnimationAsync({});
        game.Step(0.5);
        EXPECT_TRUE(hiding.IsFinished());
        EXPECT_FALSE(item->ItemObject()->IsActiveSelf());
    }
    EXPECT_THAT(names, ElementsAre("_classicBingo", "_singleBingo", "_doubleBingo", "_tripleBingo", "_multiBingo"));
}

TEST(CardViewTests, WhatIsCutShortLeavesNoTrace) {
    TestGame game;
    auto card = ShowCard();
    const auto& transform = *card->Layout()->CardTransform();
    CancellationSource cancellation;
    auto shake = card->CardAnimations()->ShakeCardAsync(cancellation.Token());
    game.Step(0.05);
    // Shows that the shake is under way. Without this, the check after the cancel would also pass
    // for a card that never moved.
    EXPECT_NE(transform.LocalScale(), Vector3(1, 1, 1));
    cancellation.Cancel();
    // The task gets one frame to notice the cancel and to restore the scale.
    game.StepFrame();
    EXPECT_EQ(shake.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(transform.LocalScale(), Vector3(1, 1, 1));

    // A wave that can't start doesn't stop the later ones.
    auto cells = card->CellsViews();
    // If the failed start left the card marked as busy, the next wave would be dropped and
    // finished at once. That is why the next one is expected to be unfinished.
    auto gone = card->CardAnimations()->PlayCellsShockWaveBomb(nullptr, cells, {});
    EXPECT_TRUE(gone.IsFinished());
    auto wave = card->CardAnimations()->PlayCellsShockWaveBomb(cells[12], cells, {});
    EXPECT_FALSE(wave.IsFinished());
    game.Step(1);
    EXPECT_TRUE(wave.IsFinished());
    EXPECT_EQ(cells[13]->TileHolder()->LocalPosition(), Vector3()) << "Real waves bring the tiles back.";

    // A power-up lands, and the cell is daubed at once.
    auto landing = cells[13]->CellAnimations()->PlayItemLandingAnimation({});
    game.Step(0.06);
    EXPECT_NE(cells[13]->TileTransform()->LocalScale(), Vector3(1, 1, 1));
    // Takes over while the landing clip has the tile scaled. The landing's task must end although
    // its clip was cut off, and the tile must still come back to full size.
    auto clearing = cells[13]->CellAnimations()->PlayCellHideAnimationAsync({});
    game.Step(0.5);
    EXPECT_TRUE(landing.IsFinished() && clearing.IsFinished());
    EXPECT_EQ(cells[13]->TileTransform()->LocalScale(), Vector3(1, 1, 1));

    // A card's next bingo destroys the stamp of the one before, even while that is being hidden.
    auto stamp = Show<IBingoStampView>(Skin + "BingoStamps/Prefabs/BingoStampView.prefab");
    auto item = stamp->GetCurrentStamp(true, 1);
    item->ItemObject()->SetActive(true);
    auto hiding = item->PlayHideAnimationAsync({});
    game.Step(0.1);
    Destroy(stamp->StampObject());
    auto shaking = card->CardAnimations()->ShakeCardAsync({});
    game.Step(0.05);
    Destroy(&card->Layout()->CardTransform()->Owner());
    game.Step(0.1);
    // Code that waits for a stamp goes on after the stamp is gone: the task counts as completed,
    // not as cancelled.
    EXPECT_EQ(hiding.Status(), TaskStatus::Completed);
    EXPECT_TRUE(shaking.IsFinished());
    EXPECT_THAT(TestGame::TakeErrors(), testing::IsEmpty());
}

TEST(CardViewTests, AlertingCellsPulseTogether) {
    TestGame game;
    auto first = Show<ICardCellView>(Skin + "Cards/Prefabs/CardCellView.prefab");
    auto second = Show<ICardCellView>(Skin + "Cards/Prefabs/CardCellView.prefab");
    auto scale = [](const Handle<ICardCellView>& cell) { return cell->NumberText()->OwnTransform().LocalScale().X; };
    auto rest = scale(first);
    first->CellAnimations()->PlayAlertAnimation();
    // By default a cycle lasts 0.25 + 0.25 + 0.2 = 0.7 s. Pulses that each began at their own
    // start would be 0.6 s apart after 1.3 s, so equal scales show that both follow one clock.
    game.Step(1.3);
    second->CellAnimations()->PlayAlertAnimation();
    for (int i = 0; i < 20; i++) {
        game.Step(0.05);
        EXPECT_NEAR(scale(first), scale(second), 1e-5f) << i;
    }
    // Now 1.3 + 1 + 0.05 = 2.35 s have passed. From a clock at zero that is 0.25 s into the fourth
    // cycle, where the text is smallest, so the stop below has something to restore.
    game.Step(0.05);
    EXPECT_LT(scale(second), rest);
    second->CellAnimations()->StopAlertAnimation();
    EXPECT_EQ(scale(second), rest);
    EXPECT_EQ(second->NumberText()->Colour.A, 1);
}

TEST(CardsLayoutTests, TheGridFitsWhatTheRoomLeaves) {
    TestGame game;
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    auto screen = scene->Find("ScreensContainer");
    auto room = Make<Room::TestRoom>();
    auto place = [&](const char* name, Vector2 from, Vector2 to) {
        auto& rect = SceneObject::Create(name, screen.Get())->OwnTransform();
        rect.SetAnchors(from, to);
        return Handle<RectTransform>(&rect);
    };
    // The screen is 19.2 units high. The middle of the upper three quarters is at 0.625 * 19.2 =
    // 12 from the bottom, which is 12 - 9.6 = 2.4 above the centre.
    room->Cards = place("Cards", {0, 0.25f}, {1, 1});  // 10.8 x 14.4 units, the middle at 2.4
    room->Panel = place("Panel", {0, 0}, {1, 0.25f});  // 480 pixels high

    ContainerBuilder builder;
    builder.Install(SceneInstaller{*scene});
    auto scope = builder.Build();
    auto layout = Show<IBingoCardsLayoutView>(Layout);
    layout->Init(scope->Resolve<ICameraProvider>(), scope->Resolve<IScreenSizeObserver>(), room);
    game.StepFrame();

    // Places are in the container's own units, before its scale. One column fits at full size. Two
    // columns need 12.45 units and are scaled to the width of 10.8, about 0.867. A third card
    // stands on the left of the second row.
    const struct {
        float Scale;
        std::vector<Vector2> Places;
    } grids[] = {{1, {{0, 0}}},
                 {1, {{0, 3.59f}, {0, -3.59f}}},
                 {10.8f / 12.45f, {{-3.125f, 3.59f}, {3.125f, 3.59f}, {-3.125f, -3.59f}}},
                 {10.8f / 12.45f, {{-3.125f, 3.59f}, {3.125f, 3.59f}, {-3.125f, -3.59f}, {3.125f, -3.59f}}}};
    const auto& container = *layout->CardsContainer();
    for (const auto& grid : grids) {
        std::vector<Handle<ICardView>> cards;
        for (std::size_t i = 0; i < grid.Places.size(); i++) {
            cards.push_back(ShowCard());
        }
        // The same layout takes the grids one after another, so each call also has to replace the
        // arrangement of the one before.
        layout->SetCards(cards);
        EXPECT_NEAR(container.LocalScale().X, grid.Scale, 1e-3f) << cards.size();
        EXPECT_NEAR(container.Position().Y, 2.4f, 1e-3f) << cards.size();
        for (std::size_t i = 0; i < cards.size(); i++) {
            auto place = cards[i]->Layout()->CardTransform()->LocalPosition();
            EXPECT_NEAR(place.X, grid.Places[i].X, 1e-3f) << cards.size();
            EXPECT_NEAR(place.Y, grid.Places[i].Y, 1e-3f) << cards.size();
        }
    }

    // The bottom panel is hidden while the cards still wait beside the screen. They come to the middle all the same.
    auto animator = container.Owner().Parent()->Get<ICardsAnimator>();
    animator->SnapToHiddenState();
    room->HasPanel.SetValue(false);
    game.Step(0.6);
    // The freed panel space changes only the height. X must stay at 25, or the hidden cards would
    // slide into view.
    EXPECT_NEAR(container.Position().X, 25, 1e-3f);
    EXPECT_NEAR(container.Position().Y, 0.9f, 1e-3f);
    auto showing = animator->ShowAsync(true, {});
    game.Step(0.7);
    EXPECT_TRUE(showing.IsFinished());
    EXPECT_NEAR(container.Position().X, 0, 1e-3f);

    // A wider screen of the same height.
    auto scale = container.LocalScale().X;
    // The last grid has two columns and was limited by the width, so a wider screen makes its
    // cards larger.
    Screen::Current().SetSize({1440, 1920});
    game.Step(0.1);
    EXPECT_GT(container.LocalScale().X, scale);
    scope->Dispose();
}

TEST(CardsLayoutTests, CardsBreakApartRowByRow) {
    TestGame game;
    auto animator = Show<ICardsAnimator>(Layout);
    std::vector<Handle<ICardView>> cards;
    std::vector<Handle<RectTransform>> places;
    for (Vector2 place : {Vector2(-3, 4), {3, 4}, {-3, -4}, {3, -4}}) {
        cards.push_back(ShowCard());
        places.push_back(cards.back()->Layout()->CardTransform());
        places.back()->SetPosition(Vector3(place));
    }
    animator->SetCards(cards);
    auto falling = animator->BreakCardsAsync({});
    // Early enough that the lower row is on its way up while the upper one hasn't started.
    game.Step(0.14);
    EXPECT_GT(places[2]->Position().Y, -4) << "The lowest row jumps first.";
    EXPECT_FLOAT_EQ(places[0]->Position().Y, 4);
    game.Step(1);
    EXPECT_TRUE(falling.IsFinished());
    for (std::size_t i = 0; i < 4; i++) {
        // Every card ends 20 units below its start: 4 - 20 = -16 and -4 - 20 = -24.
        EXPECT_NEAR(places[i]->Position().Y, (i < 2 ? 4 : -4) - 20, 1e-3f);
        EXPECT_GT(std::abs(places[i]->Position().X), 4) << "Away from the middle.";
    }

    // Cards in one column fall to either side by turns.
    cards.resize(2);
    // Both cards have fallen, so they are put back, now at X = 0, where the position gives no side
    // to fall to. The first one goes left and the second right.
    places[0]->SetPosition({0, 4, 0});
    places[1]->SetPosition({0, -4, 0});
    animator->SetCards(cards);
    falling = animator->BreakCardsAsync({});
    game.Step(1);
    EXPECT_LT(places[0]->Position().X, -1);
    EXPECT_GT(places[1]->Position().X, 1);
}

}  // namespace Kavo::Bingo::BingoCards
