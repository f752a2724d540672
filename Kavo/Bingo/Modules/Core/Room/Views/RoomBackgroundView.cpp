#include "Kavo/Bingo/Modules/Core/Room/Views/RoomBackgroundView.h"

namespace Kavo::Bingo::Room {

COMPONENT(RoomBackgroundView);

void RoomBackgroundView::Init(Handle<RectTransform> sizeProvider, Ref<ICameraProvider> cameras,
                              IScreenSizeObserver& screenSizeObserver, Ref<const Picture> sprite) {
    _sizeProvider = std::move(sizeProvider);
    _cameras = std::move(cameras);
    if (sprite) {
        _picture->Sprite = std::move(sprite);
    }
    _sizeChanged = screenSizeObserver.SizeChanged().Subscribe(this, &RoomBackgroundView::UpdateLayout);
    UpdateLayout();
}

void RoomBackgroundView::OnDestroyed() {
    _sizeChanged.Reset();
    Component::OnDestroyed();
}

// Scales the picture so that it covers the area, but never below its own size.
void RoomBackgroundView::UpdateLayout() {
    if (!_sizeProvider) {
        return;
    }
    auto world = _cameras->Orthographic();
    auto seen = [&](Vector3 corner) {
        auto screen = _cameras->UI()->WorldToScreen(corner);
        return world->ScreenToWorld({screen.X, screen.Y, world->Near});
    };
    auto corners = _sizeProvider->WorldCorners();
    auto bottomLeft = seen(corners[0]);
    auto topRight = seen(corners[2]);
    auto size = _picture->Area().Size();
    // The picture gets a little larger than the area, because its edges are soft.
    float scale = std::max({(topRight.X - bottomLeft.X) / size.X, (topRight.Y - bottomLeft.Y) / size.Y, 1.f}) * 1.005f;
    auto& own = OwnTransform();
    own.SetLocalScale({scale, scale, scale});
    own.SetPosition({(bottomLeft.X + topRight.X) / 2, (bottomLeft.Y + topRight.Y) / 2, own.Position().Z});
}

}  // namespace Kavo::Bingo::Room
