/*
 * Fits the popup with the round's honours into the end of the round. The end phase gives it a
 * place among the other phases, and the module's controller does the work when that phase starts.
 * The two meet in one shared RoundHighlightsPhaseSignal: the phase is built on it, while the
 * controller waits for its start and completes it. The popup's controller gets the same signal and
 * completes it after a successful showing. RoundHighlightsModule registers these parts and tells
 * from the room's data whether they are active.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/SignalRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Plugins/RoundHighlights/RoundHighlightsPopupView.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"
#include "Kavo/Features/RoundModes/RoundModeBackgroundColorsProvider.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"

namespace Kavo::Bingo::RoundHighlights {

// Adds nothing to its base, but as a type of its own it can be registered and injected apart from
// the signals of other phases.
class RoundHighlightsPhaseSignal final : public Room::RoundEndPhaseSignal {};

// Names the players who were best at something. Those of these honours that the player himself has won are paid when
// he taps, and also when nothing of it could be shown.
class RoundHighlightsPopupController final : public ViewControllerWithResultBase<> {
public:
    RoundHighlightsPopupController(Ref<Social::ISocialService> social, Ref<Social::ISocialAssetPathProvider> paths,
                                   Ref<Features::UserProfile::IFacebookProfilePictureLoader> facebookPictures,
                                   Ref<UIPlaceholder> placeholder, Ref<Features::SkuSystem::IRewardsRegistry> rewards,
                                   Ref<Features::SkuSystem::IRewardClaimService> rewardClaim,
                                   Ref<Features::SkuSystem::IBalanceContext> balanceContext,
                                   Ref<IBackgroundMusicService> music, Ref<Round::IRoundDataService> roundData,
                                   Ref<Features::RoundModes::IRoundModeBackgroundColorsProvider> backgroundColors,
                                   Ref<Features::RoundModes::IRoundModesService> modes,
                                   Ref<Features::Room::IRoomProgressService> progress,
                                   Ref<IUiAnalyticsTracker> analytics, Ref<IKeyValueStorage> storage,
                                   Ref<RoundHighlightsPhaseSignal> signal)
        : _social(std::move(social)),
          _paths(std::move(paths)),
          _facebookPictures(std::move(facebookPictures)),
          _placeholder(std::move(placeholder)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)),
          _music(std::move(music)),
          _roundData(std::move(roundData)),
          _backgroundColors(std::move(backgroundColors)),
          _modes(std::move(modes)),
          _progress(std::move(progress)),
          _analytics(std::move(analytics)),
          _storage(std::move(storage)),
          _signal(std::move(signal)) {}

private:
    // Defined in the source file. The declaration is enough here, even for the static array below,
    // whose element type must be complete only where the array is defined.
    struct Highlight;

    Task<> FlowAsync(CancellationToken token) override;
    // Empty if nobody has earned the highlight. The social service is asked on each call; nothing
    // is cached.
    std::optional<Social::PlayerDataModel> PlayerOf(const Highlight& highlight) const;
    // Compares ids with the main player; a highlight without a player is nobody's own.
    bool IsOwn(const Highlight& highlight) const;
    // Runs once per popup, before ClaimRewards(): it appends to _rewardIds without clearing it.
    void PrepareRewards();
    // Opens no transaction if the player has won none of the highlights.
    void ClaimRewards() const;
    // Ends after the tap, or with an exception if loading fails or the token is cancelled.
    // FlowAsync() holds that exception back until it has paid.
    Task<> ShowAsync(CancellationToken token);
    // Loads the avatar and the flag together. Returns nothing for a highlight without a player,
    // whose element in the view is then not set up.
    Task<std::optional<RoundHighlightsViewData>> DescribeAsync(const Highlight* highlight, CancellationToken token);

    Ref<Social::ISocialService> _social;
    Ref<Social::ISocialAssetPathProvider> _paths;
    Ref<Features::UserProfile::IFacebookProfilePictureLoader> _facebookPictures;
    Ref<UIPlaceholder> _placeholder;
    Ref<Features::SkuSystem::IRewardsRegistry> _rewards;
    Ref<Features::SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<Features::SkuSystem::IBalanceContext> _balanceContext;
    Ref<IBackgroundMusicService> _music;
    Ref<Round::IRoundDataService> _roundData;
    Ref<Features::RoundModes::IRoundModeBackgroundColorsProvider> _backgroundColors;
    Ref<Features::RoundModes::IRoundModesService> _modes;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<IKeyValueStorage> _storage;
    Ref<RoundHighlightsPhaseSignal> _signal;
    // Filled by PrepareRewards() in the order of Highlights, so it holds three ids at most.
    std::vector<std::string> _rewardIds;  // to be claimed
    // Not set until ShowAsync() has loaded it, so FlowAsync() touches it only after a showing
    // without error.
    Handle<RoundHighlightsPopupView> _view;

    // The size has to match the rows in the source file, and the view needs an element for each
    // row that has a player.
    static const std::array<Highlight, 3> Highlights;
};

class RoundHighlightsEndPhase final : public Room::SignalRoundEndPhase {
public:
    explicit RoundHighlightsEndPhase(Ref<RoundHighlightsPhaseSignal> signal) : SignalRoundEndPhase(std::move(signal)) {}
    // The place among the end phases is all that this class adds to its base.
    int Order() const override { return Room::RoundEndPhaseOrder::RoundHighlights; }
};

// Whatever becomes of the popup, the round goes on to its summary.
class RoundHighlightsModuleController final : public Room::ModuleControllerBase {
public:
    explicit RoundHighlightsModuleController(Ref<RoundHighlightsPhaseSignal> signal) : _signal(std::move(signal)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // A coroutine of its own, so that an exception from creating the popup ends up in its task
    // too. FlowAsync() can then log it and still complete the signal.
    Task<> ShowPopupAsync(CancellationToken token);

    Ref<RoundHighlightsPhaseSignal> _signal;
};

class RoundHighlightsModule final : public Room::ModuleBase<RoundHighlightsModule> {
public:
    static constexpr auto Id = "roundHighlights";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Only the presence of the entry counts; what it contains isn't looked at here.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return modules.RoundHighlights.has_value(); }
    // Also has the popup's prefab preloaded. The signal is registered as scoped, the end phase as
    // transient.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundHighlights
