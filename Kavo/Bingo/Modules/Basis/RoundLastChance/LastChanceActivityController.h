#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/ILastChanceConfigurationProvider.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonView.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceResources.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

// What activities with a button have in common. Each is a module with settings for its prices, resources, and a
// controller that plays one use. The one to copy is LastChanceWildDaubsModule.
namespace Kavo::Bingo::RoundLastChance {

struct LastChanceActivityKind {
    RoundLastChanceActivitySlotId Slot = RoundLastChanceActivitySlotId::None;
    SkuId FreeUse = SkuId::Unknown;
    Room::LastChanceActivationType Type = {};
    const char* Button = "";  // its name in analytics
    const char* BalanceSource = "";
    const char* ButtonView = "";  // the key of its template
    Error PaymentFailed;
    const char* PaymentFailedMessage = "";
};

struct LastChanceActivityArguments {
    Handle<LastChanceButtonView> View;
    // The cards that can still win.
    BingoCards::BingoCardList Cards;
};

// The services of the room that every activity uses.
class LastChanceActivityServices final : public Object {
public:
    LastChanceActivityServices(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<ILastChanceActivityLocksHandler> locks,
                               Ref<ILastChanceActivationsBudget> budget,
                               Ref<ILastChanceCandyTargetsResolver> candyTargets,
                               Ref<Round::IModifierEffectsTaskAwaiter> modifierEffects,
                               Ref<Room::IFreeBoosterFlightTracker> flights,
                               Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> flyingSkuTargets,
                               Ref<Features::SkuSystem::IBalanceContext> balanceContext,
                               Ref<Round::IRoundDataService> roundData, Ref<Room::IRoomLayoutView> roomLayoutView,
                               Ref<IVibrationSystem> vibration, Ref<IUiAnalyticsTracker> analytics)
        : RoomEventBus(std::move(roomEventBus)),
          Locks(std::move(locks)),
          Budget(std::move(budget)),
          CandyTargets(std::move(candyTargets)),
          ModifierEffects(std::move(modifierEffects)),
          Flights(std::move(flights)),
          FlyingSkuTargets(std::move(flyingSkuTargets)),
          BalanceContext(std::move(balanceContext)),
          RoundData(std::move(roundData)),
          RoomLayoutView(std::move(roomLayoutView)),
          Vibration(std::move(vibration)),
          Analytics(std::move(analytics)) {}

    const Ref<Room::IBingoRoomEventBus> RoomEventBus;
    const Ref<ILastChanceActivityLocksHandler> Locks;
    const Ref<ILastChanceActivationsBudget> Budget;
    const Ref<ILastChanceCandyTargetsResolver> CandyTargets;
    const Ref<Round::IModifierEffectsTaskAwaiter> ModifierEffects;
    const Ref<Room::IFreeBoosterFlightTracker> Flights;
    const Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> FlyingSkuTargets;
    const Ref<Features::SkuSystem::IBalanceContext> BalanceContext;
    const Ref<Round::IRoundDataService> RoundData;
    const Ref<Room::IRoomLayoutView> RoomLayoutView;
    const Ref<IVibrationSystem> Vibration;
    const Ref<IUiAnalyticsTracker> Analytics;
};

// Runs a button through the last chance: one use after the other, until a bingo comes or the budget is used up. While a
// use plays, the panel is hidden and no other activity begins.
class LastChanceActivityController : public ViewControllerWithResultBase<LastChanceActivityArguments> {
protected:
    LastChanceActivityController(const LastChanceActivityKind& kind, Ref<LastChanceActivityServices> services,
                                 Ref<ILastChanceResources> resources)
        : _kind(kind), _services(std::move(services)), _resources(std::move(resources)) {}

    // Returns false if there is nothing to play.
    virtual bool PrepareUse() { return true; }
    // Pays for a use and plays it. If that fails, the failure is logged, and the button can be used again.
    virtual Task<> UseAsync(CancellationToken token) = 0;

    bool TryPay();
    const BingoCards::BingoCardList& Cards() const { return Args().Cards; }
    const LastChanceActivityServices& Services() const { return *_services; }

    void OnStart() override;
    void OnStop() override;

private:
    Task<> FlowAsync(CancellationToken token) final;
    bool CanPlay();
    Task<> PlayAsync(CancellationToken token);
    void OnClicked();
    void OnExhausted();
    void OnBingoReceived(const Room::BingoReceivedEvent&);
    void OnPanelReturned(const Room::LastChancePanelReturnedEvent&);
    void OnFreeUsesChanged(int) { ShowPrice(); }
    void ShowPrice();
    void ShowLastTry() { Args().View->ToggleLastTry(_services->Budget->ShouldShowLastTryLabel()); }

    const LastChanceActivityKind& _kind;
    Ref<LastChanceActivityServices> _services;
    Ref<ILastChanceResources> _resources;
    CompletionSource<> _press;
    bool _isExhausted = false;
    bool _hasBingo = false;
    bool _isPlaying = false;
    bool _isPriceRevealed = false;
    Subscription _flyingSkuTarget;
};

// Creates the button when the room opens, and runs it in the last chance.
class LastChanceActivityModuleController : public Room::ModuleControllerBase {
protected:
    LastChanceActivityModuleController(const LastChanceActivityKind& kind,
                                       Ref<IRoundLastChanceActivitiesRegistry> activities, Ref<IAssetLoader> assets,
                                       Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _kind(kind),
          _activities(std::move(activities)),
          _assets(std::move(assets)),
          _roomEventBus(std::move(roomEventBus)) {}
    virtual Task<> RunButtonAsync(LastChanceActivityArguments arguments, CancellationToken token) = 0;

private:
    void OnStart() override;
    Task<> MakeButtonAsync(Handle<RectTransform> slot, CancellationToken token);
    Task<> RunAsync(CancellationToken token);

    const LastChanceActivityKind& _kind;
    Ref<IRoundLastChanceActivitiesRegistry> _activities;
    Ref<IAssetLoader> _assets;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Handle<LastChanceButtonView> _view;
    BingoCards::BingoCardList _cards;
};

// TController needs a static Kind.
template <class TController, class TResources>
class LastChanceActivityModuleControllerOf final : public LastChanceActivityModuleController {
public:
    // The resources are created with this controller, because they count what the round gives.
    LastChanceActivityModuleControllerOf(Ref<IRoundLastChanceActivitiesRegistry> activities, Ref<IAssetLoader> assets,
                                         Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<TResources> resources)
        : LastChanceActivityModuleController(TController::Kind, std::move(activities), std::move(assets),
                                             std::move(roomEventBus)),
          _resources(std::move(resources)) {}

private:
    Task<> RunButtonAsync(LastChanceActivityArguments arguments, CancellationToken token) override {
        return ExecuteAndWaitResultAsync<TController>(std::move(arguments), std::move(token));
    }

    Ref<TResources> _resources;
};

// Registers an activity of the module. TResources derives from LastChanceResources, and from the interface under which
// others see it.
template <class TModule, class TController, class TResources, class TInterface>
void LoadLastChanceActivity(ContainerBuilder& builder) {
    builder
        .RegisterFactory<TResources>(
            [](Resolver& scope) {
                return scope.Create<TResources>(TController::Kind.FreeUse,
                                                Ref<IModePrices>(scope.Resolve<LastChanceActivityInfo<TModule>>()));
            },
            Lifetime::Scoped)
        .template As<TInterface, Round::IUnusedFreeBoosterRewardProvider>();
    Room::StartWithModule<LastChanceActivityModuleControllerOf<TController, TInterface>,
                          LastChanceActivityInfo<TModule>>(builder);
}

}  // namespace Kavo::Bingo::RoundLastChance
