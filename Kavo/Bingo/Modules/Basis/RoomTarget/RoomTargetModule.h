/*
 * Declares the room target's view, the holder that shares it, the controller that drives it and
 * the module that registers them. The controller loads the view, hands it to the provider and then
 * feeds it numbers, while other code reaches it through the provider as an IRoomTargetView. The
 * real progress is kept by the progress service. The controller's own count is only what the
 * screen shows, and lags behind until the drops have landed.
 */
#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/RoomTarget/IRoomTargetViewProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Features/Room/IBingoRewardsService.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Bingo::RoomTarget {

// Turns calls into text, a sprite and clips. The clips call back into PlayReactionVfx, so the
// numbers must be updated before a clip is played for the splash to match them.
class RoundRoomTargetView : public Component, public IRoomTargetView {
public:
    Handle<RectTransform> FlightAnchor() const override { return _flightAnchor; }
    void UpdateRoomProgressIcon(Ref<const Picture> sprite) override { _roomTargetType->Sprite = std::move(sprite); }
    void UpdateRoomProgress(int currentProgress, int totalProgress) override;
    void PlayEffectAnimation() override { _animation->Play("Effect"); }
    void PlayShowAnimation() override { _animation->Play("Show"); }
    Handle<SceneObject> ViewObject() const override { return &Owner(); }
    // Called by the view's clips. Progress beyond the target makes a larger splash.
    void PlayReactionVfx();

private:
    Handle<Label> _roomProgression;
    Handle<Image> _roomTargetType;
    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _flightAnchor;
    Handle<Particles> _shockWaveParticles;
    Handle<Particles> _minimalShockWaveParticles;
    // Remembers the outcome of the latest UpdateRoomProgress, since PlayReactionVfx is called
    // without arguments.
    bool _isBeyond = false;

    // Describes the private handles and the clip callback by name for reflection. Renaming one of
    // them changes its described name too. _isBeyond is left out because it is computed at run
    // time.
    BOOST_DESCRIBE_CLASS(RoundRoomTargetView, (Component), (PlayReactionVfx), (),
                         (_roomProgression, _roomTargetType, _animation, _flightAnchor, _shockWaveParticles,
                          _minimalShockWaveParticles))
};

// Holds the view for the scope in which it is registered. View() returns an empty handle until the
// controller's flow has loaded the view and called SetView, so a reader must allow for that.
class RoomTargetViewProvider final : public Object, public IRoomTargetViewProvider {
public:
    Handle<IRoomTargetView> View() const override { return _view; }
    void SetView(Handle<IRoomTargetView> view) override { _view = std::move(view); }

private:
    Handle<IRoomTargetView> _view;
};

// Counts what bingos pay for the room's target: for the results at once, on the screen as the drops arrive. A round
// that shows the target later registers a controller of its own As<RoomTargetController>().
class RoomTargetController : public ViewControllerWithResultBase<> {
public:
    // The module preloads this same key at bootstrap, and the flow loads the view by it.
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomBasis/RoomTarget/RoomTargetView";

    RoomTargetController(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Room::IBingoRoomEventBus> roomEventBus,
                         Ref<Room::IBingoRoomAnimationMediator> animations,
                         Ref<Features::Room::IRoomConfigsService> configs,
                         Ref<Features::Room::IBingoRewardsService> rewards,
                         Ref<Features::Room::IRoomProgressService> progress,
                         Ref<Features::SkuSystem::IBalanceService> balances, Ref<IRoomTargetViewProvider> viewProvider,
                         Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _animations(std::move(animations)),
          _configs(std::move(configs)),
          _rewards(std::move(rewards)),
          _progress(std::move(progress)),
          _balances(std::move(balances)),
          _viewProvider(std::move(viewProvider)),
          _audioPlayer(std::move(audioPlayer)) {}

protected:
    // Last step of FlowAsync, when the view, text and icon are ready. An override that does
    // nothing leaves the view loaded, provided and updated, but inactive.
    virtual void ShowRoomTarget() { _view->Owner().SetActive(true); }

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Touches the progress service only. The view is left alone, so a bingo does not change the
    // number before its drops fly.
    void OnBingoReceived(const Room::BingoReceivedEvent& event);
    // Touches the view only. Adding to the progress here as well would count the same reward
    // twice.
    Task<> OnRewardGranted(Room::RoomTargetRewardGrantedAnimation animation, CancellationToken token);
    void OnDropArrived(int points);

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<Features::Room::IRoomConfigsService> _configs;
    Ref<Features::Room::IBingoRewardsService> _rewards;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<IRoomTargetViewProvider> _viewProvider;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Handle<RoundRoomTargetView> _view;
    // Read from the room's config once per flow, and used as the total in each later text.
    int _target = 0;
    // The number on the screen: the balance at the start plus the points of the drops that have
    // arrived.
    int _shown = 0;
};

class RoomTargetModule final : public Room::ModuleBase<RoomTargetModule> {
public:
    static constexpr auto Id = "roomTarget";
    static constexpr auto Type = Room::ModuleType::Basis;
    // Active in every room, whatever the modules data says.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoomTarget
