#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Daughter/DaughterTaskCompletionView.h"
#include "Kavo/Features/Room/IRoundResultsService.h"
#include "Kavo/Features/Room/RoomsCompletionResult.h"
#include "Kavo/Features/RoundModes/RoundModeBackgroundColorsProvider.h"
#include "Kavo/Features/SkuSystem/Widgets/SkuMultiplierColorsProvider.h"

namespace Kavo::Features::RoundSummary {

struct SummaryPopupArguments {
    // The target of the room that was played, and the player's points there before the round.
    int StartRoomTarget = 0;
    int StartRoomTargetProgress = 0;
    Room::RoomsCompletionResult RoomsCompletionResult;
    SkuCollectionDto Rewards;
    int SelectedModeId = 0;
    // Applied to the rewards before the player's eyes.
    OrderedMap<SkuId, int> RewardsMultipliers;
    int CompletedRoomNumber = 0;
    int BingosInRound = 0;
    Room::RoundSummaryPresentationOptions Options;
};

// Shows at the end of a round what it did for the room, and what it brought. All of that is paid already; here the
// player only sees it, and taps to collect.
class SummaryPopupController final : public SuspendableViewController<SummaryPopupArguments> {
public:
    static constexpr double FadeInDurationSeconds = 0.2;

    SummaryPopupController(Ref<UIPlaceholder> placeholder, Ref<IAnimationSkipService> animationSkip,
                           Ref<IBackgroundMusicService> music, Ref<IUiAnalyticsTracker> analytics,
                           Ref<RoundModes::IRoundModeBackgroundColorsProvider> backgroundColors,
                           Ref<SkuSystem::ISkuMultiplierColorsProvider> multiplierColors,
                           Ref<IAnimationMediator> animations, Ref<IAspectRatioConstrain> aspectRatioConstrain)
        : _placeholder(std::move(placeholder)),
          _animationSkip(std::move(animationSkip)),
          _music(std::move(music)),
          _analytics(std::move(analytics)),
          _backgroundColors(std::move(backgroundColors)),
          _multiplierColors(std::move(multiplierColors)),
          _animations(std::move(animations)),
          _aspectRatioConstrain(std::move(aspectRatioConstrain)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Null if the daughter isn't to be shown.
    Task<Handle<Daughter::IDaughterTaskCompletionView>> LoadDaughterAsync(CancellationToken token);
    std::string Title() const;

    Ref<UIPlaceholder> _placeholder;
    Ref<IAnimationSkipService> _animationSkip;
    Ref<IBackgroundMusicService> _music;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<RoundModes::IRoundModeBackgroundColorsProvider> _backgroundColors;
    Ref<SkuSystem::ISkuMultiplierColorsProvider> _multiplierColors;
    Ref<IAnimationMediator> _animations;
    Ref<IAspectRatioConstrain> _aspectRatioConstrain;
};

}  // namespace Kavo::Features::RoundSummary
