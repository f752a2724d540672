#pragma once

#include "Engine/Animation/Ease.h"
#include "Engine/UI/SpriteRenderer.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Bingo::InstantBingoPowerUp {

// A parrot that flies out to one side, enlarged and at the height of the cell, and then lands on the cell.
class InstantBingoApplyView : public Component {
public:
    // `start` and `cell` are in world space, as the UI camera sees it.
    Task<> FlyAsync(Vector3 start, Vector3 cell, bool toTheLeft, CancellationToken token);

private:
    Handle<SpriteRenderer> _parrot;
    float _leftSideOffset = -1;
    float _rightSideOffset = 6.5f;
    float _stagingSeconds = 0.45f;
    float _apexScale = 3;
    float _pauseSeconds = 0.2f;
    float _toCellSeconds = 0.5f;
    float _endScale = 1;

    BOOST_DESCRIBE_CLASS(InstantBingoApplyView, (Component), (), (),
                         (_parrot, _leftSideOffset, _rightSideOffset, _stagingSeconds, _apexScale, _pauseSeconds,
                          _toCellSeconds, _endScale))
};

class InstantBingoApplyAnimator final : public Object {
public:
    InstantBingoApplyAnimator(Ref<ICameraProvider> cameras, Ref<IAssetLoader> assetLoader,
                              Ref<Room::IRoomViewProvider> views, Ref<IContainerProvider> containers)
        : _cameras(std::move(cameras)),
          _assetLoader(std::move(assetLoader)),
          _views(std::move(views)),
          _containers(std::move(containers)) {}

    // Flies the parrot from the charger to the cell. Ends when it has landed.
    Task<> PlayApplyAsync(Handle<BingoCards::ICardCellView> cell, Handle<BingoCards::ICardView> card, int cardId,
                          CancellationToken token);

private:
    Task<> PlayEffectAsync(std::string key, Vector3 place, CancellationToken token);

    Ref<ICameraProvider> _cameras;
    Ref<IAssetLoader> _assetLoader;
    Ref<Room::IRoomViewProvider> _views;
    Ref<IContainerProvider> _containers;
};

}  // namespace Kavo::Bingo::InstantBingoPowerUp
