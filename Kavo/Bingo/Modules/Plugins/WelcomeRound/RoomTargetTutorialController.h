/*
 * Declares a controller with two roles: as a module controller it has a lifetime that can end its
 * work, and as a pre-round task it makes the round wait. The same object needs both, because
 * RunPreRoundAsync() stops on the caller's token as well as on its own lifetime.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/RoomTarget/IRoomTargetViewProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/IPreRoundTask.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::WelcomeRound {

// Shows a new player the room's target, with a tooltip that explains it. The round starts when the tooltip is gone.
class RoomTargetTutorialController final : public Room::ModuleControllerBase, public Round::IPreRoundTask {
public:
    RoomTargetTutorialController(Ref<Room::IRoomLayoutView> roomLayoutView,
                                 Ref<RoomTarget::IRoomTargetViewProvider> roomTarget, Ref<IAssetLoader> assets,
                                 Ref<Room::IAudioPlaybackService> audio)
        : _roomLayoutView(std::move(roomLayoutView)),
          _roomTarget(std::move(roomTarget)),
          _assets(std::move(assets)),
          _audio(std::move(audio)) {}

    // Completes only after the tooltip is hidden. The context isn't needed, as all it works with
    // comes from the constructor.
    Task<> RunPreRoundAsync(Round::PreRoundTaskContext context, CancellationToken token) override;

private:
    // Tells when the screen is built, and gives the top panel that holds the tooltip.
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    // Its view can be missing, which RunPreRoundAsync() checks.
    Ref<RoomTarget::IRoomTargetViewProvider> _roomTarget;
    Ref<IAssetLoader> _assets;
    Ref<Room::IAudioPlaybackService> _audio;
};

}  // namespace Kavo::Bingo::WelcomeRound
