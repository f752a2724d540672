/*
 * Builds real BingoCard objects on top of views that draw nothing, so that rules can be tested
 * without prefabs or waiting. MakeTestCard creates the scene objects, gives the card view its 25
 * cell views and makes the card from that view and a model. The views answer animation requests
 * with finished tasks, and the cell view keeps public fields such as Text and InvalidDaubs for
 * tests to check. Calls that neither return nor record something are left empty.
 */
#pragma once

#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/BingoCard.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

// Cards without their looks, for the tests of rules.
namespace Kavo::Bingo::BingoCards {

// Records what it is asked to show. Every animation ends at once.
class TestCellView : public Component, public ICardCellView, public ICellAnimations {
public:
    Event<>& Clicked() override { return _clicked; }
    // The transforms of a cell are all its own, so whatever is placed in one of the holders
    // becomes a child of the cell's object. The tests of the frames search for them there.
    Handle<RectTransform> CellTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> TileTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> TileHolder() const override { return &OwnTransform(); }
    Handle<RectTransform> XToGoIndicatorHolder() const override { return &OwnTransform(); }
    // There is no label, so a test checks the number through Text, which SetText fills.
    Handle<Label> NumberText() const override { return nullptr; }
    bool IsTappable() const override { return _isTappable; }
    void SetTappable(bool isTappable) override { _isTappable = isTappable; }
    bool HasBingoDauber() const override { return static_cast<bool>(_bingoDauber); }
    void EnableNumberStroke(bool isEnabled) override { HasStroke = isEnabled; }
    void SetText(const std::string& text) override { Text = text; }
    // Only the number of calls is kept; the view itself is dropped, and HideModifiers doesn't
    // lower the count.
    void AddModifier(const Handle<IModifierView>&) override { Modifiers++; }
    Task<> ShowBingoCountAsync(int, CancellationToken) override { return ReadyTask(); }
    // Returns false if the cell has a regular dauber already, and then keeps the first one.
    bool SetRegularDauber(const Handle<IRegularDauberView>& dauber) override { return Set(_regularDauber, dauber); }
    Task<> SetRegularDauberBingoSprite(int, CancellationToken) override { return ReadyTask(); }
    bool SetBingoDauber(const Handle<IBingoDauberView>& dauber) override { return Set(_bingoDauber, dauber); }
    void HideBackground() override {}
    void HideNumber() override {}
    // The dauber stays held after this, so SetRegularDauber still refuses another.
    void HideRegularDauber() override {}
    void HideModifiers() override {}
    Task<> PlayInvalidDaubAnimationAsync(CancellationToken) override {
        InvalidDaubs++;
        return ReadyTask();
    }
    Handle<ICellAnimations> CellAnimations() const override {
        // The method is const but the handle gives access to a mutable object, hence the cast. The
        // handle is tied to the life of this component and doesn't own it.
        return Handle<ICellAnimations>(const_cast<TestCellView*>(this), Life());
    }
    Task<> PlayCellHideAnimationAsync(CancellationToken) override { return ReadyTask(); }
    Task<> PlayItemLandingAnimation(CancellationToken) override { return ReadyTask(); }
    void PlayAlertAnimation() override { IsAlerting = true; }
    void StopAlertAnimation() override { IsAlerting = false; }

    std::string Text;
    int InvalidDaubs = 0;
    int Modifiers = 0;
    bool HasStroke = false;
    bool IsAlerting = false;

private:
    template <class T>
    static bool Set(T& held, const T& given) {
        // The assignment runs only if the slot is empty, and the comma then makes the result true.
        // A first dauber is stored and gives true; a second gives false and changes nothing. An
        // empty handle put in an empty slot gives true too, but leaves the slot free.
        return !held && ((held = given), true);
    }

    Event<> _clicked;
    Handle<IRegularDauberView> _regularDauber;
    Handle<IBingoDauberView> _bingoDauber;
    bool _isTappable = false;
};

class TestCardView : public Component, public ICardView, public ICardViewLayout, public ICardAnimations {
public:
    // One component plays the card view, its layout and its animations, so these handles all lead
    // back to the same object.
    Handle<ICardViewLayout> Layout() const override { return As<ICardViewLayout>(); }
    const CardCellViews& CellsViews() const override { return _cells; }
    Handle<ICardAnimations> CardAnimations() const override { return As<ICardAnimations>(); }
    void SetCells(CardCellViews cells) override { _cells = std::move(cells); }
    void MoveToForwardZ() override {}
    void MoveToDefaultZ() override {}
    Handle<RectTransform> CardTransform() const override { return &OwnTransform(); }
    Handle<RectTransform> CellsContainer() const override { return &OwnTransform(); }
    Handle<RectTransform> HeaderContainer() const override { return &OwnTransform(); }
    Handle<RectTransform> AnimationContainer() const override { return &OwnTransform(); }
    Handle<RectTransform> BingoContainer() const override { return &OwnTransform(); }
    Handle<RectTransform> BottomPanelContainer() const override { return &OwnTransform(); }
    Handle<SceneObject> InputBlockerOverlay() const override { return Blocker; }
    // The shock waves end at once and don't touch the cells they are given, so a test sees only
    // what the rules do to them.
    Task<> PlayCellsShockWaveDaub(Handle<ICardCellView>, CardCellViews, CancellationToken) override {
        return ReadyTask();
    }
    Task<> PlayCellsShockWaveBomb(Handle<ICardCellView>, CardCellViews, CancellationToken) override {
        return ReadyTask();
    }
    Task<> PlayCellsShockWaveBusterLandOnCellAsync(Handle<ICardCellView>, CardCellViews, CancellationToken) override {
        return ReadyTask();
    }
    Task<> PlayCellsShockWaveLastChanceCannon(Handle<ICardCellView>, CardCellViews, CancellationToken) override {
        return ReadyTask();
    }
    Task<> PlayBounceAnimationAsync(CancellationToken) override { return ReadyTask(); }
    Task<> PlayBounceMinimalAnimationAsync(CancellationToken) override { return ReadyTask(); }
    Task<> ShakeCardAsync(CancellationToken) override { return ReadyTask(); }
    void ShowHeaderGlow(int) override {}

    Handle<SceneObject> Blocker;

private:
    template <class T>
    Handle<T> As() const {
        // Like the handle to the cell animations, this casts const away and shares the life of the
        // component.
        return Handle<T>(const_cast<TestCardView*>(this), Life());
    }

    CardCellViews _cells;
};

// A card with the numbers 1 to 25 at the cells 0 to 24.
inline Ref<BingoCard> MakeTestCard(int id, int maxBingoCount, std::vector<int> predaubed = {},
                                   std::vector<Ref<CellModifierModel>> mods = {}) {
    auto object = SceneObject::Create("Card");
    auto view = object->Add<TestCardView>();
    // The blocker is a child of the card's object, and so are the cells below.
    view->Blocker = SceneObject::Create("Blocker", object.Get());
    BingoCardModel model{.Mods = std::move(mods), .CardId = id, .MaxBingoCount = maxBingoCount};
    CardCellViews cells;
    for (int i = 0; i < 25; i++) {
        cells.push_back(SceneObject::Create("Cell", object.Get())->Add<TestCellView>());
        // Index and number differ by one: cell 4 has the number 5. With predaubed {0, 1, 2}, the
        // numbers 1 to 3 start daubed. Duplicates in the list make no difference, and an index
        // outside 0 to 24 matches no cell.
        model.Cells.push_back({i, i + 1, std::ranges::find(predaubed, i) != predaubed.end()});
    }
    // The view gets its cells before the card is made from it, so the card finds all 25 from the
    // start.
    view->SetCells(std::move(cells));
    return Make<BingoCard>(view, std::move(model));
}

// The details of a power-up or a modifier that acts on these cells.
inline Ref<Round::ModifierDetailsDataModel> MakeTestDetails(const std::vector<CardCellData>& cells) {
    std::vector<Ref<Round::TargetDataModel>> targets;
    for (const auto& cell : cells) {
        // Makes one target for each given cell, in the same order and with duplicates kept. An
        // empty list gives details without targets.
        targets.push_back(std::make_shared<Round::TargetDataModel>(cell.CardId, cell.CellIndex));
    }
    return std::make_shared<Round::ModifierDetailsDataModel>(std::move(targets));
}

}  // namespace Kavo::Bingo::BingoCards
