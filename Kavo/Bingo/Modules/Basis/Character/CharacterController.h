/*
 * Pairs the view of the character's widget with the controller that drives it. The controller owns
 * the course of things: it loads the view, gets a figure from the presenter and then passes on
 * what the charge service and the room's event bus report. Single feelings are triggers on the
 * figure, while the last chance and its activities are lasting values that are switched on and
 * off.
 */
#pragma once

#include "Engine/Animation/Particles.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterPresenter.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::Character {

class CharacterView : public Component {
public:
    const Handle<CameraImage>& Picture() const { return _picture; }
    void PlayChargeReaction() { _chargeReaction->Play(); }

private:
    Handle<CameraImage> _picture;
    Handle<Particles> _chargeReaction;

    // Lists the private handles so that they can be reached by name from outside. The class itself
    // never assigns them.
    BOOST_DESCRIBE_CLASS(CharacterView, (Component), (), (), (_picture, _chargeReaction))
};

// The character in the room's top panel, who takes part in what happens in the round.
class CharacterController final : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomBasis/Character/RoundCharacterWidget";

    CharacterController(Ref<ICharacterInfoProvider> infoProvider, Ref<ICharacterChargeService> chargeService,
                        Ref<CharacterPresenter> presenter, Ref<Room::IRoomLayoutView> roomLayoutView,
                        Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _infoProvider(std::move(infoProvider)),
          _chargeService(std::move(chargeService)),
          _presenter(std::move(presenter)),
          _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _audioPlayer(std::move(audioPlayer)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void OnStop() override;
    void OnCharged(const CharacterCharge& charge);
    void OnBingoReceived(const Room::BingoReceivedEvent& event);
    // Also lets the figure show Satisfied and Disappointed, which it drops otherwise. Without this
    // call the end of the last chance would go unseen.
    void OnLastChanceStarted(const Room::LastChanceStartedEvent&) { _figure->SetOptimistic(true); }
    void OnLastChanceEnded(const Room::LastChanceEndedEvent& event);
    // A value and not a trigger, so that the excitement lasts until the activity ends.
    void OnActivityStarted(const Room::LastChanceActivityStartedEvent&) { _figure->SetExcited(true); }
    void OnActivityEnded(const Room::LastChanceActivityEndedEvent&) { _figure->SetExcited(false); }

    Ref<ICharacterInfoProvider> _infoProvider;
    Ref<ICharacterChargeService> _chargeService;
    Ref<CharacterPresenter> _presenter;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Handle<CharacterView> _view;
    // Set in FlowAsync before the subscriptions are made. The handlers rely on that and use it
    // without a check.
    Handle<CharacterFigure> _figure;
    // Never reset, so a single bingo, even one long before the last chance, is enough for
    // Satisfied at its end.
    bool _hasBingo = false;
};

}  // namespace Kavo::Bingo::Character
