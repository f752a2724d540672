#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::RoundLastChance {

// Announces the last chance, or shows what a round teaches about it.
class ITamboTimeHintView {
public:
    virtual ~ITamboTimeHintView() = default;
    virtual float TransitionDelaySeconds() const = 0;
    virtual Task<> ShowTamboTimeTextAsync(CancellationToken token) = 0;
    virtual Task<> PlayDaughterAnimationAsync(CancellationToken token) = 0;
    virtual Task<> PlayTamboMenAsync(CancellationToken token) = 0;
};

class TamboTimeHintAnimator final : public Object {
public:
    TamboTimeHintAnimator(Ref<IAssetLoader> assetLoader, Ref<Room::IRoomLayoutView> roomLayoutView)
        : _assetLoader(std::move(assetLoader)), _roomLayoutView(std::move(roomLayoutView)) {}

    // Ends after the title; the hint's figures may still be flying.
    Task<> ShowAsync(std::string assetPath, CancellationToken token);

private:
    Ref<IAssetLoader> _assetLoader;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
};

}  // namespace Kavo::Bingo::RoundLastChance
