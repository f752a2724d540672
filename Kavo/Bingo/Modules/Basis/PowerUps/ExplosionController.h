#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/ModifierEffectController.h"

namespace Kavo::Bingo::PowerUps {

struct Explosion {
    BingoCards::ModifierType Modifier = BingoCards::ModifierType::None;
    BingoCards::DaubSource Source = BingoCards::DaubSource::None;
    // How the explosion's targets are resolved, right before they are daubed.
    IPowerUpDaubTargetsResolver::Options Options;
    Error ExperienceNotFound;
    Error CellAlreadyDaubed;
};

// An explosion that plays, with the targets that it hasn't hit yet. These are found when they are first asked for.
struct Blast {
    Ref<BingoCards::IBingoCard> Card;
    Ref<BingoCards::ICardCell> Cell;
    CancellationToken Token;
    std::optional<std::vector<TargetPlace>> Targets;
    std::vector<Task<>> Daubs;
};

// Plays a modifier that daubs other cells; the server says which. Their daubs are valid like any other, and may set off
// further modifiers. A bingo on the exploding card is shown only after the explosion.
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
    // Shows the explosion, and hits each target at its moment. Targets that it leaves out are hit when it ends, even by
    // a failure.
    virtual Task<> ShowAsync(Ref<Blast> blast) = 0;
    // Returns the cells that are still to be daubed. The first call chooses them, and shakes the exploding card.
    std::vector<TargetPlace> FindTargets(Blast& blast);
    void Hit(Blast& blast, const TargetPlace& target);
    // Loads an explosion, hidden, in front of the cell and scaled like the card. It is destroyed with the returned
    // resource.
    Task<InstanceResource> LoadExplosionAsync(std::string key, Ref<Blast> blast);
    // Returns the point right in front of the cell, where explosions and flying things are drawn.
    Vector3 InFrontOf(const BingoCards::ICardCell& cell) const;

private:
    Task<> PlayEffectAsync(Ref<BingoCards::IBingoCard> card, Ref<BingoCards::ICardCell> cell,
                           CancellationToken token) final;
    std::vector<TargetPlace> TargetsOf(const BingoCards::IBingoCard& card, const BingoCards::ICardCell& cell);
    Task<> DaubAsync(const TargetPlace& target, CancellationToken token);

    Ref<BingoCards::IPreBingoTaskAwaiter> _preBingo;
    Ref<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<Round::IRoundDataService> _roundData;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<ICameraProvider> _cameras;
    Ref<IPowerUpDaubTargetsResolver> _resolver;
};

}  // namespace Kavo::Bingo::PowerUps
