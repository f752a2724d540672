#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/IPreRoundTask.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::RoundStartCountdown {

class RoundStartCountdownView : public Component {
public:
    double CountdownDurationSeconds() const;
    // PlayCountdownAsync() and PlayRoundStartAsync() end with the clip. When cancelled, they end quietly.
    Task<> PlayCountdownAsync(CancellationToken token);
    // Plays only the part of the clip that comes after the numbers.
    Task<> PlayRoundStartAsync(CancellationToken token);
    void Hide();

private:
    Task<> PlayAsync(bool isFastStart, CancellationToken token);

    int _goAnimationStartFrame = 115;
    Handle<ClipPlayer> _animation;
    // The clip ends with one of two pictures: _roundStartImage if the numbers were left out, otherwise _goImage.
    Handle<SceneObject> _roundStartImage;
    Handle<SceneObject> _goImage;

    BOOST_DESCRIBE_CLASS(RoundStartCountdownView, (Component), (), (),
                         (_goAnimationStartFrame, _animation, _roundStartImage, _goImage))
};

// Counts down before the round, which starts when the countdown ends. After a pause of the app the round starts at
// once.
class RoundStartCountdownController final : public ViewControllerWithResultBase<>, public Round::IPreRoundTask {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomPlugins/RoundStartCountdown/RoundStartCountdownView";
    static constexpr double PreRoundDurationSeconds = 2.4;

    RoundStartCountdownController(Ref<Room::IRoomLayoutView> roomLayoutView,
                                  Ref<Round::RoundStartFlowContext> startFlow,
                                  Ref<Round::IApplicationPauseTracker> pauses)
        : _roomLayoutView(std::move(roomLayoutView)), _startFlow(std::move(startFlow)), _pauses(std::move(pauses)) {}

    Task<> RunPreRoundAsync(Round::PreRoundTaskContext context, CancellationToken token) override;

private:
    void OnStart() override;
    void OnStop() override;
    Task<> CountDownAsync(CancellationToken token);

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Round::RoundStartFlowContext> _startFlow;
    Ref<Round::IApplicationPauseTracker> _pauses;
    CancellationSource _countdown;
};

class RoundStartCountdownModule final : public Room::ModuleBase<RoundStartCountdownModule> {
public:
    static constexpr auto Id = "roundStartCountdown";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.RoundStartCountdown.has_value();
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundStartCountdown
