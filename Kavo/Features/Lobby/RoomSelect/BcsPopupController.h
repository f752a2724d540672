/*
 * Declares the controller of the popup that stands between the lobby and a round. The base class
 * drives it through FlowAsync, OnSuspendAsync, OnResumeAsync and OnStop; the player drives it
 * through OnClicked, which starts the other flows without waiting for them. Several of those may
 * therefore be under way at once, and the flags at the end of the class keep them apart. The
 * player's choices are stored in the progress service, while the members here belong to one
 * showing of the popup.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/Lobby/FtueBingoRules/FtueBingoRules.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsModeRewards.h"
#include "Kavo/Features/Lobby/RoomSelect/CurrentRoomPattern.h"
#include "Kavo/Features/Room/IRoomCostService.h"

namespace Kavo::Features::Lobby {

class BcsPopupView;
// The fixed underlying type makes the enum complete here, so OnClicked can take it by value
// without the view's header.
enum class BcsPopupButton : std::int32_t;

struct BcsPopupArguments {
    // After a round that the player left early.
    bool IsTryAgain = false;

    bool operator==(const BcsPopupArguments&) const = default;
};

// The last stop before a round: the player sees what the room pays, chooses the mode, and plays. It charges nothing;
// the round does when it starts.
class BcsPopupController final : public SuspendableViewController<BcsPopupArguments> {
public:
    BcsPopupController(Ref<UIPlaceholder> placeholder, Ref<IEventBus> events, Ref<IAnimationMediator> animations,
                       Ref<Room::IRoomConfigsService> rooms, Ref<Room::IRoomProgressService> progress,
                       Ref<Room::IRoomCostService> cost, Ref<IVibrationSystem> vibration,
                       Ref<IShowPopupControllerCommand> showPopup, Ref<Ftue::IFtueProgressService> ftueProgress,
                       Ref<IFtueBingoRulesSelector> firstTimeRules, Ref<CurrentRoomPattern> pattern,
                       Ref<BcsModeRewards> rewards, Ref<IBackgroundMusicService> music,
                       Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _events(std::move(events)),
          _animations(std::move(animations)),
          _rooms(std::move(rooms)),
          _progress(std::move(progress)),
          _cost(std::move(cost)),
          _vibration(std::move(vibration)),
          _showPopup(std::move(showPopup)),
          _ftueProgress(std::move(ftueProgress)),
          _firstTimeRules(std::move(firstTimeRules)),
          _pattern(std::move(pattern)),
          _rewards(std::move(rewards)),
          _music(std::move(music)),
          _analytics(std::move(analytics)) {}

private:
    // The whole course of the popup, up to the last opened lock. Clicks are handled beside it from
    // the end of CreateViewAsync on.
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;
    void OnStop() override;

    // False for a room that can't be played.
    bool SetUpModes();
    Task<> CreateViewAsync(CancellationToken token);
    Task<> RevealNewModesAsync(CancellationToken token);
    // With `withChest`, the view changes to the mode's chest, too.
    void SelectMode(int modeIndex, bool withChest);
    // Shows the mode that is stored as selected; call it after the selection has changed.
    void UpdateView(bool animate);
    // The place of the selected mode in _target.RoundModes, or 0 if the room doesn't have it.
    int ModeIndex() const;
    // The number of modes before the first locked one.
    int ActiveModesCount() const;
    // Valid only after SetUpModes has clamped the stored index; it isn't checked here.
    int CardsCount() const;

    void OnRoomChanged();
    void Leave();
    void OnClicked(BcsPopupButton button);
    // `by` is the step from the selected mode, -1 or 1.
    void ChangeMode(int by, const char* button);
    void Run(const char* button, Task<> (BcsPopupController::*flow)(CancellationToken));
    Task<> ShowAllRulesAsync(CancellationToken token) { return ShowRulesAsync(false, std::move(token)); }
    Task<> ShowPatternRulesAsync(CancellationToken token) { return ShowRulesAsync(true, std::move(token)); }
    Task<> ShowRulesAsync(bool onlyPattern, CancellationToken token);
    Task<> ShowStoreAsync(CancellationToken token);
    Task<> PlayAsync(CancellationToken token);
    // True if rules were shown. Then the transition into the round covers the screen already.
    Task<bool> ShowFirstTimeRulesAsync(CancellationToken token);
    // Does nothing unless the music is ducked, so every way out may call it.
    void RestoreMusic();

    Ref<UIPlaceholder> _placeholder;
    Ref<IEventBus> _events;
    Ref<IAnimationMediator> _animations;
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
    Ref<Room::IRoomCostService> _cost;
    Ref<IVibrationSystem> _vibration;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<Ftue::IFtueProgressService> _ftueProgress;
    Ref<IFtueBingoRulesSelector> _firstTimeRules;
    Ref<CurrentRoomPattern> _pattern;
    Ref<BcsModeRewards> _rewards;
    Ref<IBackgroundMusicService> _music;
    Ref<IUiAnalyticsTracker> _analytics;

    // The room for which the popup was opened. It stays fixed while the current room may change,
    // and the two are compared to notice a move.
    int _roomNumber = 0;
    Subscription _roomChanged;
    // Filled by SetUpModes and used from then on, so modes and card counts don't change while the
    // popup is shown.
    Room::RoomTargetConfig _target;
    // The id of the mode whose rewards the view shows; empty until the first UpdateView.
    std::optional<int> _modeIdOfRewards;
    // Empty until CreateViewAsync has loaded it. The popup may close without it, when the room
    // can't be played.
    Handle<BcsPopupView> _view;
    Subscription _clicked;
    bool _isMusicDucked = false;
    // True from a tap on Play or the start of Leave. Clicks, room changes and the reveal of
    // further modes all heed it.
    bool _isLeaving = false;
    // Keeps repeated taps on the coins from opening a second store.
    bool _isStoreOpen = false;
};

}  // namespace Kavo::Features::Lobby
