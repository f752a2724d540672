/*
 * Declares the controller that links the power-up service, the charger's view and the appliers
 * that carry out the effects. Its handlers for the service's events don't touch the view
 * themselves but queue steps, and FlowAsync plays those in order. Beside the queue, the handlers
 * and steps share the flight of the last mark, the cards of the round and the list of running
 * appliers, which OnStop clears away. The constructor just stores its dependencies; the work
 * begins with OnStart and FlowAsync.
 */
#pragma once

#include "Base/AsyncQueue.h"
#include "Kavo/Bingo/Common/Utils/DaubChargeFlyAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpA2BFxProvider.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpChargerWidgetView.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpService.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpApplierBase.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::PowerUps {

// Differs from its base just in the asset that flies: the path is read from the provider once, on
// construction, and the provider isn't kept.
class PowerUpDaubChargeFlyAnimator final : public DaubChargeFlyAnimator {
public:
    PowerUpDaubChargeFlyAnimator(Ref<IAssetLoader> assetLoader, Ref<ICameraProvider> cameras,
                                 const Ref<IPowerUpsAssetPathProvider>& assetPaths)
        : DaubChargeFlyAnimator(std::move(assetLoader), std::move(cameras), assetPaths->PowerUpDaubChargeFlyingView()) {
    }
};

// Shows how the player's daubs charge the power-ups, and applies each that is full. The charger plays one step after
// the other, each after the mark of its daub has landed; the effects on the cards run beside it.
class PowerUpsChargerWidgetController : public ViewControllerWithResultBase<> {
public:
    PowerUpsChargerWidgetController(Ref<IPowerUpsAssetPathProvider> assetPaths,
                                    Ref<Room::IRoomLayoutView> roomLayoutView, Ref<IPowerUpService> powerUps,
                                    Ref<IPowerUpApplierFactoryCollection> appliers,
                                    Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IPowerUpA2BFxProvider> effects,
                                    Ref<Room::IRoomViewProvider> views, Ref<PowerUpDaubChargeFlyAnimator> flyAnimator,
                                    Ref<IUiAnalyticsTracker> analytics, Ref<Room::IBingoRoomAudioPlayer> audioPlayer,
                                    Ref<IPowerUpsInfoProvider> infoProvider,
                                    Ref<Room::IRoundEndTaskAwaiter> roundEndTasks)
        : _assetPaths(std::move(assetPaths)),
          _roomLayoutView(std::move(roomLayoutView)),
          _powerUps(std::move(powerUps)),
          _appliers(std::move(appliers)),
          _roomEventBus(std::move(roomEventBus)),
          _effects(std::move(effects)),
          _views(std::move(views)),
          _flyAnimator(std::move(flyAnimator)),
          _analytics(std::move(analytics)),
          _audioPlayer(std::move(audioPlayer)),
          _infoProvider(std::move(infoProvider)),
          _roundEndTasks(std::move(roundEndTasks)) {}

protected:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    // Shows the charger before there is anything to charge.
    virtual void ShowInitial();
    // Kept apart from ShowInitial so that a derived class that overrides that method can still
    // show the locked state.
    void ShowLocked();

private:
    using PowerUp = Ref<Round::PowerUpDataModel>;
    using Step = std::function<Task<>(CancellationToken token)>;

    // Appliers are created with this list, so a power-up that fires before the event gets an empty
    // one.
    void OnCardsReady(const Room::CardsReadyEvent& event) { _cards = event.Cards; }
    // Sends the mark only; the counting is the service's work, and its event brings the progress.
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnInitiated(const PowerUp& powerUp);
    void OnProgressUpdated(int progress, int daubsToCharge);
    void OnChanged(const PowerUp& powerUp);
    void OnReady(const PowerUp& powerUp);
    void OnQueueEmpty();

    Task<> LoadAsync(CancellationToken token);
    // Takes the flight as a parameter, because _flight may belong to a later daub by the time the
    // step runs.
    Task<> ShowProgressAsync(Task<> flight, int progress, bool isFull, CancellationToken token);
    Task<> FireAsync(Task<> flight, PowerUp powerUp, CancellationToken token);
    // Runs beside the queue, so the effects of several power-ups can overlap.
    Task<> ApplyAsync(PowerUp powerUp, CancellationToken token);
    Task<> PublishReleaseAsync(CancellationToken token);

    Ref<IPowerUpsAssetPathProvider> _assetPaths;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IPowerUpService> _powerUps;
    Ref<IPowerUpApplierFactoryCollection> _appliers;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IPowerUpA2BFxProvider> _effects;
    Ref<Room::IRoomViewProvider> _views;
    Ref<PowerUpDaubChargeFlyAnimator> _flyAnimator;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<IPowerUpsInfoProvider> _infoProvider;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTasks;
    // Null until LoadAsync has set it. OnCellDaubed can be called before that and checks it; the
    // queued steps needn't, as they come later.
    Handle<IPowerUpChargerWidgetView> _view;
    BingoCards::BingoCardList _cards;
    // Filled by the handlers of the service's events and emptied by the loop in FlowAsync, which
    // starts a step when the one before has ended.
    AsyncQueue<Step> _steps;
    Task<> _flight = ReadyTask();  // of the last daub's mark
    // An applier is in here from its creation until its effect has ended, failed or been
    // cancelled, or until OnStop takes over the list.
    std::vector<Ref<IPowerUpApplier>> _activeAppliers;
};

}  // namespace Kavo::Bingo::PowerUps
