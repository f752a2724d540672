#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivityController.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimator.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/TutorialRounds.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"

// The first rounds with an activity of the last chance: the player gets a free use, reads what it is for, and is shown
// the button. Each activity has a module of its own, with a static Kind.
namespace Kavo::Bingo::LastChanceIntro {

struct LastChanceIntroKind {
    const RoundLastChance::LastChanceActivityKind& Activity;
    const char* StepKey = "";
    const char* Tooltip = "";  // the key of its template
    const char* Rules = "";    // the key of the rules popup's definition
    ActivityButtonErrors Errors;
    // Lights only the cells that would win. Otherwise the whole cards are lit.
    bool AreOnlyWinningCellsLit = false;
};

// Lights the activity's button, which alone can be tapped then, until the activity has been used. The player is never
// left in the dark: the light also goes out when it can't be set up, when the press leads to nothing, when he wants to
// leave, and when the last chance ends. If no cell would win a bingo, nothing is lit.
class LastChanceIntroController : public ViewControllerWithResultBase<> {
protected:
    LastChanceIntroController(const LastChanceIntroKind& kind,
                              Ref<RoundLastChance::LastChanceActivityServices> services,
                              Ref<RoundLastChance::ILastChanceResources> resources,
                              Ref<Features::SkuSystem::IBalanceService> balances,
                              Ref<LastChanceCannon::IBingoOneToGoOpportunityChecker> oneToGoChecker,
                              Ref<ISpotlightManager> spotlight, Ref<IPointingFinger> finger)
        : _kind(kind),
          _services(std::move(services)),
          _resources(std::move(resources)),
          _balances(std::move(balances)),
          _oneToGoChecker(std::move(oneToGoChecker)),
          _spotlight(std::move(spotlight)),
          _finger(std::move(finger)) {}

private:
    void OnStart() override;
    void OnStop() override;
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    void OnLastChanceStarted(const Room::LastChanceStartedEvent&);
    void OnPanelReady(const Room::LastChancePanelReadyEvent&);
    void OnExitRequested(const Room::RoundExitRequestedEvent&);
    void OnClicked();

    void GiveFreeUse();
    Task<> RunHighlightAsync(CancellationToken token);
    Task<> ShowHighlightAsync(CancellationToken token);
    Task<> ExpectUseAsync(CancellationToken token);
    std::vector<Handle<Component>> WorldTargets() const;
    void Light(const Handle<RectTransform>& actor);
    void HideHighlight();

    const LastChanceIntroKind& _kind;
    Ref<RoundLastChance::LastChanceActivityServices> _services;
    Ref<RoundLastChance::ILastChanceResources> _resources;
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<LastChanceCannon::IBingoOneToGoOpportunityChecker> _oneToGoChecker;
    Ref<ISpotlightManager> _spotlight;
    Ref<IPointingFinger> _finger;
    BingoCards::BingoCardList _cards;
    Subscription _setupLock;  // locks the activities until the light is up
    std::optional<CancellationSource> _highlight;
    bool _isShown = false;
    Handle<RectTransform> _button;
    Subscription _clicked;
};

// TModule has a static Kind, and TResources are those of its activity.
template <class TModule, class TResources>
class LastChanceIntroControllerOf final : public LastChanceIntroController {
public:
    LastChanceIntroControllerOf(Ref<RoundLastChance::LastChanceActivityServices> services, Ref<TResources> resources,
                                Ref<Features::SkuSystem::IBalanceService> balances,
                                Ref<LastChanceCannon::IBingoOneToGoOpportunityChecker> oneToGoChecker,
                                Ref<ISpotlightManager> spotlight, Ref<IPointingFinger> finger)
        : LastChanceIntroController(TModule::Kind, std::move(services), std::move(resources), std::move(balances),
                                    std::move(oneToGoChecker), std::move(spotlight), std::move(finger)) {}
};

// Explains the last chance if a single daub could win a bingo. If none could, a player who has won something goes on
// without the explanation, and for any other the round is over.
class LastChanceIntroRulesPhase final : public Object, public Room::IRoundEndPhase {
public:
    LastChanceIntroRulesPhase(const LastChanceIntroKind* kind, Ref<IShowPopupControllerCommand> popups,
                              Ref<LastChanceCannon::IBingoOneToGoOpportunityChecker> oneToGoChecker,
                              Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Round::IRoundDataService> roundData,
                              Ref<RoundOverAnimation::RoundOverAnimator> roundOver,
                              Ref<RoundOverAnimation::IRoundOverAnimationAssetPathProvider> roundOverPaths,
                              Ref<RoundLastChance::TamboTimeHintAnimator> hint)
        : _kind(*kind),
          _popups(std::move(popups)),
          _oneToGoChecker(std::move(oneToGoChecker)),
          _roomEventBus(std::move(roomEventBus)),
          _roundData(std::move(roundData)),
          _roundOver(std::move(roundOver)),
          _roundOverPaths(std::move(roundOverPaths)),
          _hint(std::move(hint)) {}

    void Created() override;
    void Dispose() override { _cardsReady.Reset(); }
    int Order() const override { return Room::RoundEndPhaseOrder::TamboTimeFtueRulesPopup; }
    Task<bool> ExecuteAsync(CancellationToken token) override;

private:
    const LastChanceIntroKind& _kind;
    Ref<IShowPopupControllerCommand> _popups;
    Ref<LastChanceCannon::IBingoOneToGoOpportunityChecker> _oneToGoChecker;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IRoundDataService> _roundData;
    Ref<RoundOverAnimation::RoundOverAnimator> _roundOver;
    Ref<RoundOverAnimation::IRoundOverAnimationAssetPathProvider> _roundOverPaths;
    Ref<RoundLastChance::TamboTimeHintAnimator> _hint;
    BingoCards::BingoCardList _cards;
    Subscription _cardsReady;
};

// Completes the tutorial once the player has used the activity.
class LastChanceIntroCompletionPhase final : public Object, public Room::IRoundEndPhase {
public:
    LastChanceIntroCompletionPhase(const LastChanceIntroKind* kind,
                                   Ref<RoundLastChance::ILastChanceResources> resources,
                                   Ref<Features::Ftue::IFtueProgressService> progress)
        : _kind(*kind), _resources(std::move(resources)), _progress(std::move(progress)) {}

    int Order() const override { return Room::RoundEndPhaseOrder::FtueComplete; }
    Task<bool> ExecuteAsync(CancellationToken) override {
        if (_resources->UsedCount() > 0) {
            _progress->CompleteStep(_kind.StepKey);
        }
        return ReadyTask(true);
    }

private:
    const LastChanceIntroKind& _kind;
    Ref<RoundLastChance::ILastChanceResources> _resources;
    Ref<Features::Ftue::IFtueProgressService> _progress;
};

template <class TModule, class TResources>
void LoadLastChanceIntro(ContainerBuilder& builder) {
    builder.Register<FtueLastChanceAutoCloseTimer>(Lifetime::Scoped).As<RoundLastChance::ILastChanceAutoCloseTimer>();
    builder.Register<FtueLastChanceActivationsBudget>(Lifetime::Scoped)
        .As<RoundLastChance::ILastChanceActivationsBudget>();
    Room::StartWithModule<LastChanceIntroControllerOf<TModule, TResources>, TutorialRoundInfo<TModule>>(builder);
    builder
        .RegisterFactory<LastChanceIntroRulesPhase>(
            [](Resolver& scope) { return scope.Create<LastChanceIntroRulesPhase>(&TModule::Kind); },
            Lifetime::Transient)
        .template As<Room::IRoundEndPhase>();
    builder
        .RegisterFactory<LastChanceIntroCompletionPhase>(
            [](Resolver& scope) {
                return scope.Create<LastChanceIntroCompletionPhase>(
                    &TModule::Kind, Ref<RoundLastChance::ILastChanceResources>(scope.Resolve<TResources>()));
            },
            Lifetime::Transient)
        .template As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::LastChanceIntro
