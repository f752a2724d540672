/*
 * Opens the Cards scene in a test game and plays it through the picture: cells are found in the
 * scene, their places are projected to the screen and tapped there. The results are read from
 * pixels, playing sounds and the label that counts claims. The steps between the taps follow the
 * pace of the balls, one every two seconds, so a changed pace breaks the tests.
 */
#include <gmock/gmock.h>

#include "App/Cards/CardsScene.h"
#include "Engine/Assets/Template.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/ICardView.h"

namespace App {

namespace {

// Plays by taps on the picture, as a player does.
class CardsSceneTests : public testing::Test {
protected:
    void Open() {
        _scene = Instantiate(Assets::Load<Template<>>("Scenes/Cards"), nullptr);
        _game.Step(1);
    }
    // Looked up anew at each call, since a new deal replaces the cards.
    std::vector<Handle<Bingo::BingoCards::ICardView>> Cards() const {
        return _scene->AllInChildren<Bingo::BingoCards::ICardView>();
    }
    Handle<Bingo::BingoCards::ICardCellView> Cell(std::size_t card, std::size_t cell) const {
        return Cards()[card]->CellsViews()[cell];
    }
    // From the top left of the picture.
    Vector2 PlaceOf(const Handle<Bingo::BingoCards::ICardCellView>& cell, Vector3 offset = {}) const {
        auto camera = _scene->Find("OrthographicCamera")->Get<Camera>();
        auto place = WorldToScreen(cell->CellTransform()->Position() + offset, camera);
        // The projection counts Y from the bottom and taps count it from the top: at a height of
        // 1000, 300 becomes 700.
        return {place.X, Screen::Current().Size().Y - place.Y};
    }
    void Tap(std::size_t card, std::size_t cell) {
        auto place = PlaceOf(Cell(card, cell));
        _game.TapPicture(place.X, place.Y);
    }
    // Near the upper edge of the cell, above its number.
    std::string ColourOf(std::size_t card, std::size_t cell) {
        auto place = PlaceOf(Cell(card, cell), {0, 0.4f, 0});
        return TestGame::ColourAt(ReadPixels(_game.Screenshot()), static_cast<int>(place.X), static_cast<int>(place.Y));
    }
    bool Hears(const std::string& sound) const {
        auto clip = Assets::Load<Sound>(sound);
        for (const auto& root : _game.World->Roots()) {
            for (const auto& source : root->AllInChildren<AudioSource>()) {
                if (source->IsPlaying() && source->Clip == clip) {
                    return true;
                }
            }
        }
        return false;
    }
    std::string Claims() const { return _scene->Find("_claims")->Get<Label>()->Text; }

    TestGame _game;
    Handle<SceneObject> _scene;
};

}  // namespace

// The balls 7, 65, 24, 59 and 67 make the middle row of the first card.
TEST_F(CardsSceneTests, ABingoByTaps) {
    Open();
    // Cells count row by row, so 10 to 14 are the middle row. Cell 12, the centre, is not tapped
    // in any test.
    Tap(0, 10);
    _game.Step(0.4);
    EXPECT_TRUE(Hears("Sounds/Daub"));
    EXPECT_FALSE(Hears("Sounds/WrongDaub"));
    _game.Step(0.4);  // no shard of the tile flies any more
    EXPECT_EQ(ColourOf(0, 10), "#FFC93C");
    EXPECT_EQ(ColourOf(0, 11), "#FFFFFF");
    Tap(0, 11);
    _game.StepFrame();
    EXPECT_TRUE(Hears("Sounds/WrongDaub")) << "Its number was not called yet.";

    // 24 is the third ball and comes four seconds after the first. About 5.1 seconds have passed
    // since the scene was opened, so cell 11 is valid now; 59 and 67 follow after two seconds
    // each.
    _game.Step(3.3);
    Tap(0, 11);
    _game.Step(2);
    Tap(0, 13);
    _game.Step(2);
    EXPECT_EQ(Claims(), "0");
    Tap(0, 14);
    _game.Step(0.7);
    EXPECT_EQ(Claims(), "1");
    EXPECT_TRUE(Hears("Sounds/Fanfare"));
    EXPECT_TRUE(_game.World->Find("BingoStampView.prefab"));
    _game.Step(3);
    EXPECT_EQ(ColourOf(0, 10), "#FFA23D") << "The row shows that it won.";
}

TEST_F(CardsSceneTests, ACardGoesWithItsLastBingo) {
    // Has to come before the scene opens, because the deal loads the room's configuration when it
    // starts.
    Assets::Add("Configs/Rooms/room_1", R"({ "cards": { "maxBingoOnCard": 1 } })");
    Open();
    // 67, the fifth ball, is called eight seconds after the first, so all four taps below find
    // their numbers called.
    _game.Step(8);
    for (std::size_t cell : {10u, 11u, 13u, 14u}) {
        Tap(0, cell);
    }
    _game.Step(3);
    for (const auto& cell : Cards()[0]->CellsViews()) {
        EXPECT_FALSE(cell->CellTransform()->Owner().IsActiveSelf());
    }
    EXPECT_EQ(ColourOf(1, 0), "#FFFFFF");
}

TEST_F(CardsSceneTests, DealingAgainLeavesNothingBehind) {
    Open();
    auto dealBoth = [&] {
        for (auto [button, cards] : {std::pair("_dealFour", 4u), std::pair("_dealTwo", 2u)}) {
            _game.Tap("Cards/MainCanvas/Constrained/ScreensContainer/CardsTable/_bottomPanelPlaceholder/" +
                      std::string(button));
            _game.Step(0.2);
            EXPECT_EQ(Cards().size(), cards);
        }
    };
    // The sounds that overlap keep their players.
    dealBoth();
    // Counted after one full round, which ends with two cards as each later one does, so the
    // numbers can be compared.
    auto objects = Object::LiveCount();
    auto coroutines = LiveCoroutines();
    for (int i = 0; i < 5; i++) {
        dealBoth();
    }
    EXPECT_EQ(Object::LiveCount(), objects);
    EXPECT_EQ(LiveCoroutines(), coroutines);
}

}  // namespace App
