#pragma once

#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/TutorialRounds.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::CannonReminderRound {

// Shows a tooltip beside the cannon's button until the player taps the button or has used any activity.
class CannonReminderController final : public ViewControllerWithResultBase<> {
public:
    CannonReminderController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Room::IRoomLayoutView> roomLayoutView)
        : _roomEventBus(std::move(roomEventBus)), _roomLayoutView(std::move(roomLayoutView)) {}

private:
    void OnStart() override;
    void OnPanelShown(const Room::LastChancePanelShownEvent&);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    CancellationSource _showing;
};

// Completes the tutorial at the end of the round, even if the player didn't get to see the tooltip.
class CannonReminderCompletionPhase final : public Object, public Room::IRoundEndPhase {
public:
    explicit CannonReminderCompletionPhase(Ref<Features::Ftue::IFtueProgressService> progress)
        : _progress(std::move(progress)) {}
    int Order() const override { return Room::RoundEndPhaseOrder::AfterAll; }
    Task<bool> ExecuteAsync(CancellationToken) override {
        _progress->CompleteStep(Features::Ftue::FtueStepKey::RoundFtueCannonReminderCompleted);
        return ReadyTask(true);
    }

private:
    Ref<Features::Ftue::IFtueProgressService> _progress;
};

// Reminds the player of the cannon, in one round some time after he got to know it.
class CannonReminderRoundModule final
    : public Room::ModuleBase<CannonReminderRoundModule,
                              LastChanceIntro::TutorialRoundInfo<CannonReminderRoundModule>> {
public:
    static constexpr auto Id = "ftueCannonReminder";
    static constexpr auto StepKey = Features::Ftue::FtueStepKey::RoundFtueCannonReminderCompleted;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.Cannon && modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::CannonReminder);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::CannonReminderRound
