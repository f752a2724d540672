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

// One that plays, with the targets that it hasn't hit yet; they are found when they are first asked for.
struct Blast {
    Ref<BingoCards::IBingoCard> Card;
    Ref<BingoCards::ICardCell> Cell;
    CancellationToken Token;
    std::optional<std::vector<TargetPlace>> Targets;
    std::vector<Task<>> Daubs;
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
    // What is seen. It hits each target at its moment; what it leaves out is hit when it ends, however it ends.
    virtual Task<> ShowAsync(Ref<Blast> blast) = 0;
    // Shakes the card, too, at the first call.
    std::vector<TargetPlace> FindTargets(Blast& blast);
    void Hit(Blast& blast, const TargetPlace& target);
    // Hidden, in front of the cell and as large as the card's things. Gone with the resource.
    Task<InstanceResource> LoadExplosionAsync(std::string key, Ref<Blast> blast);
    // The place of a cell among the things that fly over the cards.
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
