#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonView.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/DaubChains.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/ErrorHandling/Errors.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"

// What rounds that teach something have in common.
namespace Kavo::Bingo::LastChanceIntro {

// The info provider of a module that is active until the player has completed its tutorial. The module says which one:
//
//     static constexpr auto Id = "ftueCannon";
//     static constexpr auto StepKey = Features::Ftue::FtueStepKey::RoundFtueCannonCompleted;
//     static bool IsActiveIn(const Room::RoomModulesDataModel& modules);
template <class TModule>
class TutorialRoundInfo final : public Object, public Room::IModuleInfoProvider, public Room::IModuleCollector {
public:
    explicit TutorialRoundInfo(Ref<Features::Ftue::IFtueProgressService> progress) : _progress(std::move(progress)) {}

    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return TModule::Id; }
    Room::ModuleType Type() const override { return Room::ModuleType::PlugIn; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        _isActive = TModule::IsActiveIn(modules) && !_progress->IsStepCompleted(TModule::StepKey);
        return {Id(), Type(), _isActive};
    }

private:
    Ref<Features::Ftue::IFtueProgressService> _progress;
    bool _isActive = false;
};

// Returns the cells whose daub alone would win a bingo, on all cards that can still win one.
std::vector<Ref<BingoCards::ICardCell>> GetOneToGoCells(
    const LastChanceCannon::IBingoOneToGoOpportunityChecker& checker, const BingoCards::BingoCardList& cards,
    Round::IRoundDataService& roundData);
inline bool HasOneToGoOnAnyCard(const LastChanceCannon::IBingoOneToGoOpportunityChecker& checker,
                                const BingoCards::BingoCardList& cards, Round::IRoundDataService& roundData) {
    return !GetOneToGoCells(checker, cards, roundData).empty();
}

// What to report if the last chance lacks the panel or the button that a tutorial is about.
struct ActivityButtonErrors {
    struct Report {
        Error Code;
        const char* Message;
    };
    Report NoPanel;
    Report NoButton;
};

// Returns the activity's button, in the slot of the last chance's panel. Reports an error and returns null if there is
// none.
Handle<RoundLastChance::LastChanceButtonView> FindActivityButton(const Room::IRoomLayoutView& layout,
                                                                 RoundLastChance::RoundLastChanceActivitySlotId slotId,
                                                                 const ActivityButtonErrors& errors);

// Shows the tooltip beside the button until the player taps the button. Ends when the tooltip is gone.
Task<> ShowTooltipAsync(Task<InstanceResource> loading, Handle<RoundLastChance::LastChanceButtonView> button,
                        CancellationToken token);

// Shows neither the label of the last try nor the hint, because the tutorial announces the last chance itself.
class FtueLastChanceActivationsBudget final : public RoundLastChance::LastChanceActivationsBudget {
public:
    bool ShouldShowLastTryLabel() const override { return false; }
    bool ShouldShowTamboTimeHint() const override { return false; }
};

// Never closes the last chance: in a tutorial the player may take his time.
class FtueLastChanceAutoCloseTimer final : public Object, public RoundLastChance::ILastChanceAutoCloseTimer {
public:
    Task<> WaitForTimeoutAsync(CancellationToken token) override {
        co_await UntilCancelled(token);
        token.ThrowIfCancelled();
    }
    void Reset() override {}
};

}  // namespace Kavo::Bingo::LastChanceIntro
