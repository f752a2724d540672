#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"

namespace Kavo::Bingo::PowerUps {

struct Explosion {
    BingoCards::ModifierType Modifier = BingoCards::ModifierType::None;
    BingoCards::DaubSource Source = BingoCards::DaubSource::None;
    // Of its targets, right before they are daubed.
    IPowerUpDaubTargetsResolver::Options Options;
    Error ExperienceNotFound;
    Error CellAlreadyDaubed;
};

// A modifier that daubs other cells: the server tells which for each of them. Their daubs are valid like any other, and
// may set off further modifiers. The bingo of the exploding card waits for the end.
class ExplosionController : public ModifierEffectController {
public:
    ExplosionController(Ref<Room::IBingoRoomEventBus> roomEventBus,
                        Ref<Round::IModifierEffectsTaskAwaiter> modifierEffects,
                        Ref<Room::IRoundEndTaskAwaiter> roundEnd, Ref<BingoCards::IPreBingoTaskAwaiter> preBingo,
                        Ref<BingoCards::IDaubStrategiesProvider> strategies, Ref<Round::IRoundDataService> roundData,
                        Ref<Room::IBingoRoomAudioPlayer> audioPlayer, Ref<ICameraProvider> cameras,
                        Ref<IPowerUpDaubTargetsResolver> resolver)
        : ModifierEffectController(std::move(roomEventBus), std::move(modifierEffects), std::move(roundEnd)),
          _preBingo(std::move(preBingo)),
          _strategies(std::move(strategies)),
          _roundData(std::move(roundData)),
          _audioPlayer(std::move(audioPlayer)),
          _cameras(std::move(cameras)),
          _resolver(std::move(resolver)) {}

protected:
    virtual const Explosion& Kind() const = 0;
    BingoCards::ModifierType Modifier() const override { return Kind().Modifier; }
    void OnEffectStarted(const BingoCards::IBingoCard& card, const Ref<BingoCards::ICardCell>&, Task<> end) override {
        _preBingo->AddTask(card.Id(), std::move(end));
    }
    // Shakes the card.
    std::vector<TargetPlace> FindTargets(const BingoCards::IBingoCard& card, const BingoCards::ICardCell& cell);
    Task<> DaubAsync(TargetPlace target, CancellationToken token);
    // Hidden, in front of the cell and as large as the card's things. Gone with the resource.
    Task<InstanceResource> LoadExplosionAsync(std::string key, Ref<BingoCards::IBingoCard> card,
                                              Ref<BingoCards::ICardCell> cell, CancellationToken token);
    Room::IBingoRoomAudioPlayer& Sounds() const { return *_audioPlayer; }
    // The place of a cell among the things that fly over the cards.
    Vector3 InFrontOf(const BingoCards::ICardCell& cell) const;

private:
    Ref<BingoCards::IPreBingoTaskAwaiter> _preBingo;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<Round::IRoundDataService> _roundData;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<ICameraProvider> _cameras;
    Ref<IPowerUpDaubTargetsResolver> _resolver;
};

}  // namespace Kavo::Bingo::PowerUps
