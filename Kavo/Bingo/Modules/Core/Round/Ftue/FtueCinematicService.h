/*
 * Steers the film of the first round for callers that know only IFtueCinematicService. The calls
 * written out here hand over to _view, the component in the film's scene, which holds the clip
 * player and the signals that the clips set. They use _view unchecked, so the film has to be
 * loaded first; FtueIntroController awaits LoadAsync() before it calls anything else.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueCinematicView.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IFtueCinematicService.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Bingo::Round {

class FtueCinematicService final : public Object, public IFtueCinematicService {
public:
    FtueCinematicService(Ref<IAssetLoader> assets, Ref<Room::IAudioPlaybackService> audio,
                         Ref<UIPlaceholder> placeholder, Ref<ICameraProvider> cameras)
        : _assets(std::move(assets)),
          _audio(std::move(audio)),
          _placeholder(std::move(placeholder)),
          _cameras(std::move(cameras)) {}

    Task<> LoadAsync(CancellationToken token) override;
    Task<> PlayStep1Async(CancellationToken token) override;
    Task<> WaitForOpenPopupAsync(CancellationToken token) override {
        return _view->WaitForOpenPopupAsync(std::move(token));
    }
    // Starts the clip and returns at once. The intro goes on with the player's tap, not with the
    // end of this clip.
    void PlayStep2() override { _view->Film()->Play("Step2"); }
    void PlayStep3() override;
    Task<> WaitForStartRoundAsync(CancellationToken token) override {
        return _view->WaitForStartRoundAsync(std::move(token));
    }
    Task<> PlayStep4Async(CancellationToken token) override;
    void BindGreetingAnimator(Handle<StateAnimator> animator) override {
        _view->BindGreetingAnimator(std::move(animator));
    }
    void Hide() override;

private:
    Task<> PlayStep3Async(CancellationToken token);
    Task<> ShowSubtitlesAsync(CancellationToken token);

    Ref<IAssetLoader> _assets;
    Ref<Room::IAudioPlaybackService> _audio;
    Ref<UIPlaceholder> _placeholder;
    Ref<ICameraProvider> _cameras;
    // Empty after construction, since the constructor doesn't set it.
    Handle<FtueCinematicView> _view;
};

}  // namespace Kavo::Bingo::Round
