/*
 * Plays the film of the welcome round step by step on a single view. LoadAsync() has to finish
 * first, since steps 1 and 3 need the view; step 4 and Hide() do nothing without it. After steps 1
 * and 3 the service itself calls the view's animation event, so the flow moves on when the clip
 * ends.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueCinematicService.h"

#include "Engine/UI/SpriteRenderer.h"
#include "Kavo/Core/Audio/AudioCueIds.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("FtueCinematicService");
static const std::string folder = "Art/SagaScenes/CinematicScene_000_Into/";

Task<> FtueCinematicService::LoadAsync(CancellationToken token) {
    auto object = co_await _assets->InstantiateAsync(folder + "CinematicScene_000_Intro", nullptr, token);
    auto view = object ? object->Get<FtueCinematicView>() : nullptr;
    // Covers both a missing object and an object without the view component.
    if (!view) {
        throw InvalidOperationError("The film of the welcome round can't be shown.");
    }
    using namespace AudioCueIds;
    // Loaded ahead, so that no cue has to be fetched in the middle of the film.
    co_await _audio->PreloadAsync(
        {FtueCheetahRoar, FtueSeagullDistant, FtueTransitionToRound, FtueBingoBoardEnter, FtuePopupOpen, FtueRoundEnd},
        token);
    view->SetAudio(_audio);
    // Everything is drawn once before the film begins, so that the film doesn't falter.
    const auto prewarmer = _cameras->Prewarmer();
    const auto& film = view->Film()->Owner();
    for (const auto& picture : film.AllInChildren<SpriteRenderer>(true)) {
        prewarmer->Add(&picture->Owner());
    }
    co_await prewarmer->PrewarmAsync(film.FindInChildren<Camera>(true), token);
    // Set last, so a load that fails or is cancelled on the way leaves no half-prepared view
    // behind.
    _view = view;
}

Task<> FtueCinematicService::PlayStep1Async(CancellationToken token) {
    // The subtitles run beside the clip. They aren't awaited, so a failure in them doesn't stop
    // the film.
    Forget(ShowSubtitlesAsync(token), Log, token);
    co_await _view->Film()->PlayAsync("Step1", token);
    // The clip calls OpenPopupAnimationEvent() itself. If it doesn't, this call keeps the round from waiting for ever.
    if (_view) {
        _view->OpenPopupAnimationEvent();
    }
}

void FtueCinematicService::PlayStep3() {
    // Returns at once. The token is the view's own, which ties the clip to the view's lifetime.
    Forget(PlayStep3Async(_view->LifetimeToken()), Log, {});
}

Task<> FtueCinematicService::PlayStep3Async(CancellationToken token) {
    co_await _view->Film()->PlayAsync("Step3", std::move(token));
    if (_view) {
        // The view may have gone while the clip was playing, so it is checked again after the
        // wait.
        _view->StartRoundAnimationEvent();
    }
}

Task<> FtueCinematicService::ShowSubtitlesAsync(CancellationToken token) {
    auto subtitles =
        co_await _assets->InstantiateResourceAsync(folder + "Subtitles", _placeholder->PopupsContainer, token);
    co_await subtitles->Get<ClipPlayer>()->PlayAsync(token);
}

Task<> FtueCinematicService::PlayStep4Async(CancellationToken token) {
    // There is no view if the intro has failed.
    return _view ? _view->Film()->PlayAsync("Step4", std::move(token)) : ReadyTask();
}

void FtueCinematicService::Hide() {
    if (_view) {
        // The view is only switched off and stays in _view.
        _view->Owner().SetActive(false);
    }
}

}  // namespace Kavo::Bingo::Round
