/*
 * Arranges the cards in a grid and fits it into the area that the room's panels leave free.
 * SetCards places the cards around the container's origin and stores the size of the grid;
 * UpdateLayout derives the container's scale and position from that size and the free area. It
 * does nothing until both Init and SetCards have run. Later changes of the screen or the bottom
 * panel only repeat the fit and leave the grid as it is.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/BingoCardsLayoutView.h"

#include "Engine/UI/Bounds.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Bingo::BingoCards {

COMPONENT(BingoCardsLayoutView);

static constexpr float CardSpacingUnits = 0.25f;
static constexpr float PaddingUnits = 0.1f;
static constexpr double LayoutTransitionDurationSeconds = 0.5;
// The height that stays free below the cards while the bottom panel is hidden, in the panel's own units.
static constexpr float BottomPanelOffsetReferencePixels = 180;

void BingoCardsLayoutView::Init(Ref<ICameraProvider> cameraProvider, Ref<IScreenSizeObserver> screenSizeObserver,
                                Ref<Room::IRoomLayoutView> roomLayoutView) {
    _cameraProvider = std::move(cameraProvider);
    _roomLayoutView = std::move(roomLayoutView);
    // Has to be read while this object stands in its shown place. UpdateLayout takes any distance
    // from here for a slide.
    _rest = OwnTransform().Position();
    _sizeChanged = screenSizeObserver->SizeChanged().Subscribe(this, &BingoCardsLayoutView::OnScreenSizeChanged);
    _bottomPanelChanged =
        _roomLayoutView->IsBottomPanelVisible().Changed().Subscribe(this, &BingoCardsLayoutView::OnBottomPanelChanged);
}

void BingoCardsLayoutView::OnDestroyed() {
    _sizeChanged.Reset();
    _bottomPanelChanged.Reset();
    Component::OnDestroyed();
}

void BingoCardsLayoutView::SetCards(const std::vector<Handle<ICardView>>& cards) {
    int count = static_cast<int>(cards.size());
    // One or two cards stand in a single column, more in two. Rows are rounded up: 5 cards give (5
    // + 2 - 1) / 2 = 3.
    int columns = count <= 2 ? 1 : 2;
    int rows = (count + columns - 1) / columns;
    auto first = cards.front()->Layout()->CardTransform();
    // Only the first card is measured, and its size is used for all.
    Bounds bounds(first->Owner());
    Vector2 size(bounds.Size().X, bounds.Size().Y);
    Vector2 step(size.X + CardSpacingUnits, size.Y + CardSpacingUnits);
    // A card's origin needn't be the middle of its bounds. Taking this offset off puts the visible
    // middle on the grid point.
    auto offset = bounds.Centre() - first->Position();
    for (int i = 0; i < count; i++) {
        auto card = cards[static_cast<std::size_t>(i)]->Layout()->CardTransform();
        card->Owner().SetParent(&_cardsContainer->Owner(), Keep::Local);
        // Grid points lie evenly around zero: two columns give x = -0.5 and 0.5, three rows give y
        // = 1, 0 and -1, from the top down.
        float x = static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2;
        float y = static_cast<float>(rows - 1) / 2 - static_cast<float>(i / columns);
        card->SetLocalPosition({x * step.X - offset.X, y * step.Y - offset.Y, 0});
    }
    // Each step includes a gap, but the last card has none after it. Two columns of cards 4 wide
    // give 2 * 4.25 - 0.25 + 0.2 = 8.45.
    _contentSizeUnits = Vector2(static_cast<float>(columns) * step.X - CardSpacingUnits + 2 * PaddingUnits,
                                static_cast<float>(rows) * step.Y - CardSpacingUnits + 2 * PaddingUnits);
    UpdateLayout(false);
}

BingoCardsLayoutView::Area BingoCardsLayoutView::FreeArea() const {
    auto ui = _cameraProvider->UI();
    auto corners = _roomLayoutView->CardsSizeProvider()->WorldCorners();
    auto bottomLeft = WorldToScreen(corners[0], ui);
    auto topRight = WorldToScreen(corners[2], ui);
    auto panel = _roomLayoutView->BottomPanelPlaceholder();
    // A hidden panel gives up its height except for 180 of its own units. If it is 600 high, the
    // area grows downwards by 0.7 of its height on the screen; if it is lower than 180, the area
    // shrinks instead. The height is a divisor, so it must be above zero.
    if (panel && !_roomLayoutView->IsBottomPanelVisible().Value() && panel->Size().Y > 0) {
        auto edges = panel->WorldCorners();
        float height = WorldToScreen(edges[2], ui).Y - WorldToScreen(edges[0], ui).Y;
        bottomLeft.Y -= height * (1 - BottomPanelOffsetReferencePixels / panel->Size().Y);
    }
    // The panels are seen by the UI camera and the cards by another one, so the corners pass
    // through screen points.
    auto world = _cameraProvider->Orthographic();
    auto from = world->ScreenToWorld({bottomLeft, world->Near});
    auto to = world->ScreenToWorld({topRight, world->Near});
    return {{from.X, from.Y}, {to.X, to.Y}};
}

void BingoCardsLayoutView::UpdateLayout(bool animate) {
    if (!_roomLayoutView || !_roomLayoutView->CardsSizeProvider() || _contentSizeUnits.X <= 0) {
        return;
    }
    auto area = FreeArea();
    auto size = area.Max - area.Min;
    // Cards shrink to fit but are never enlarged. Content of 8 by 10 in an area of 6 by 10 gets
    // min(0.75, 1, 1) = 0.75, and an area turned inside out gets 0.
    float scale = std::max(0.0f, std::min({size.X / _contentSizeUnits.X, size.Y / _contentSizeUnits.Y, 1.0f}));
    // The cards may be beside the screen, or on their way: their target is shifted as far as this object is.
    auto centre = Vector3((area.Min + area.Max) / 2) + OwnTransform().Position() - _rest;
    auto place = OwnTransform().ToLocal(centre);
    // The area is flat, so the container keeps its own depth.
    place.Z = _cardsContainer->LocalPosition().Z;

    // Ended even when the new fit isn't animated, or the old tween would go on to overwrite it.
    std::exchange(_layoutTween, {}).Kill();
    if (!animate) {
        _cardsContainer->SetLocalScale(scale);
        _cardsContainer->SetLocalPosition(place);
        return;
    }
    _layoutTween = Sequence();
    _layoutTween.Append(Tween::Scale(_cardsContainer, scale, LayoutTransitionDurationSeconds).Eased(Ease::InOutQuad))
        .Join(Tween::LocalMove(_cardsContainer, place, LayoutTransitionDurationSeconds).Eased(Ease::InOutQuad))
        .LinkTo(this);
}

void BingoCardsLayoutView::OnScreenSizeChanged() {
    Forget(RefitNextFrameAsync());
}

// Fits the cards into the free area again. That waits a frame, until the room's screen has its new layout.
Task<> BingoCardsLayoutView::RefitNextFrameAsync() {
    co_await NextFrame();
    // The view can be destroyed during the frame that was waited.
    if (!IsDestroyed()) {
        UpdateLayout(false);
    }
}

}  // namespace Kavo::Bingo::BingoCards
