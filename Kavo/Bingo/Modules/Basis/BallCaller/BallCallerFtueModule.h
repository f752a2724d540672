/*
 * Offers a ball caller for rooms with the welcome tutorial. The info provider looks at the room
 * data and takes part only if there are balls and that tutorial. The module then supplies an
 * animator that leaves each ball standing until the next push or an explicit hide.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerInfoProvider.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallCallerView.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"

namespace Kavo::Bingo::BallCaller {

class BallCallerFtueInfoProvider final : public Object, public IBallCallerInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<BallCallerInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "ballsFtue"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // The usual provider tests for the opposite tutorial state, so the same room data fills at
        // most one of the two models. Data that does not match leaves an earlier model as it is.
        if (modules.Balls && modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome)) {
            _infoModel = ToInfoModel(*modules.Balls);
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<BallCallerInfoModel> _infoModel;
};

// Shows balls that wait for the player. They have no timer, and each leaves only when the next one comes.
class BallCallerFtueAnimator final : public Object, public IBallCallerAnimator {
public:
    explicit BallCallerFtueAnimator(Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _audioPlayer(std::move(audioPlayer)) {}

    void Initialize(Handle<IBallCallerView> view) override;
    Task<> PushBallAsync(BallData ball, CancellationToken token) override;
    // After a pause BallFtueService resends the same ball with new times, and this animator shows
    // no times.
    void ResyncBall(BallData) override {}
    Task<> HideBallAsync(CancellationToken token) override;
    void StartBallProgressUpdate() override {}
    void StopBallProgressUpdate() override {}

private:
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Handle<IBallCallerView> _view;
    // True from the push until the hide begins, so also while the ball still falls.
    bool _isShowingBall = false;
};

// The balls of the welcome round, in place of the usual ones.
class BallCallerFtueModule final
    : public Room::ModuleBase<BallCallerFtueModule, BallCallerFtueInfoProvider, IBallCallerInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::BallCaller
