#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/SpriteRenderer.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Bingo::Room {

// The picture behind the cards, as large as the screen needs it.
class RoomBackgroundView : public Component, public IRoomBackgroundView {
public:
    // If `sprite` is null, the view keeps the picture of its template.
    void Init(Handle<RectTransform> sizeProvider, Ref<ICameraProvider> cameras, IScreenSizeObserver& screenSizeObserver,
              Ref<const Picture> sprite);
    Task<> PlayBingoReactAnimation(CancellationToken token) override { return _reaction->PlayAsync("Reaction", token); }
    void SetActive(bool isActive) override { Owner().SetActive(isActive); }
    void OnDestroyed() override;

private:
    void UpdateLayout();

    Handle<SpriteRenderer> _picture;
    Handle<ClipPlayer> _reaction;
    Handle<RectTransform> _sizeProvider;
    Ref<ICameraProvider> _cameras;
    Subscription _sizeChanged;

    BOOST_DESCRIBE_CLASS(RoomBackgroundView, (Component), (), (), (_picture, _reaction))
};

}  // namespace Kavo::Bingo::Room
