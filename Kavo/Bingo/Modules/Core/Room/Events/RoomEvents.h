#pragma once

#include "Engine/Scene/Transform.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/DaubSource.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/ModifierType.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/PowerUpType.h"
#include "Kavo/Features/Room/InRoundRewards.h"

namespace Kavo::Bingo::BingoCards {
class IBingoCard;
class ICardCell;
}  // namespace Kavo::Bingo::BingoCards

namespace Kavo::Bingo::Round {
struct ModifierDetailsDataModel;
struct StartRoundDataModel;
}  // namespace Kavo::Bingo::Round

// The events through which the modules of a room talk. Cards and rounds are only declared here: include their headers
// to look into them.
namespace Kavo::Bingo::Room {

using Features::Room::InRoundRewardSource;

enum class LastChanceActivationType : std::int32_t { Cannon, Wild };
BOOST_DESCRIBE_ENUM(LastChanceActivationType, Cannon, Wild)

// The round's data has arrived. The cards module begins to build the cards while the event is handled.
struct RoundDataLoadedEvent {
    Ref<const Round::StartRoundDataModel> RoundData;
};
// The cards lie in the room and take calls.
struct CardsReadyEvent {
    std::vector<Ref<BingoCards::IBingoCard>> Cards;
};
struct RoundStartedEvent {
    // In game time, and earlier by what the app spent paused while the round was prepared.
    float StartTimeSeconds = 0;
};
struct RoundEndGracePeriodStartedEvent {
    float DurationSeconds = 0;
};
// Published at most once a round.
struct RoundEndedEvent {};
struct RoundExitRequestedEvent {};
// The server doesn't know the running round any more, which ends it.
struct RoundForgottenEvent {};

struct BallCalledEvent {
    int BallNumber = 0;
    int BallIndex = 0;  // in the round's sequence
    // How far the call lags its schedule.
    float ElapsedSinceCallSeconds = 0;
};

// Published after a cell has taken a daub. Bingos and whatever else follows from the daub happen while the event is
// handled.
struct CellValidDaubedEvent {
    Ref<BingoCards::ICardCell> Cell;
    BingoCards::DaubSource Source = BingoCards::DaubSource::None;
    int CardId = 0;
};
struct CellInvalidDaubedEvent {
    Ref<BingoCards::ICardCell> Cell;
    BingoCards::DaubSource Source = BingoCards::DaubSource::None;
    int CardId = 0;
};

// Published once for each bingo that a card wins.
struct BingoReceivedEvent {
    int CardId = 0;
    int BingoNumber = 0;  // on this card, from 1
};
// Claims the bingos that a card has won together.
struct BingoRequestedEvent {
    int CardId = 0;
    int BingoCount = 0;
};
struct BingosLeftChangedEvent {
    int BingosLeft = 0;
};
struct InstantBingoEvent {
    Ref<BingoCards::ICardCell> Cell;
};
struct CardClearingEvent {
    int CardId = 0;
};
struct RegularDaubersFadedEvent {
    int CardId = 0;
    int BingoCount = 0;
};

struct ModifierAppliedEvent {
    int CardId = 0;
};
struct ModifierActivatedEvent {
    BingoCards::ModifierType Type = BingoCards::ModifierType::None;
    int CardId = 0;
    int DaubsApplied = 0;
    // The modifier was activated by a daub that the player didn't make himself.
    bool IsChained = false;
};
struct PowerUpReleasedFromChargerEvent {
    Round::PowerUpType PowerUpType = Round::PowerUpType::SingleDaub;
};
// The power-up's effect is over.
struct PowerUpUsedEvent {
    Round::PowerUpType PowerUpType = Round::PowerUpType::SingleDaub;
    std::optional<Ref<Round::ModifierDetailsDataModel>> Details;  // the same object as in the round's data
};
struct CharacterChargedEvent {
    int CurrentStep = 0;
    bool Completed = false;
    int StepsToFill = 0;
};
struct InRoundRewardGrantedEvent {
    int Amount = 0;
    Core::SkuId SkuId = Core::SkuId::Unknown;
    InRoundRewardSource Source = InRoundRewardSource::Bingos;
    int SourceIndex = 0;
};

struct LastChanceStartedEvent {};
struct LastChanceEndedEvent {};
struct LastChanceActivityStartedEvent {};
struct LastChanceActivityEndedEvent {
    // The last chance ends with this activity, because it brought a bingo or because nothing more can be activated.
    bool IsFinalActivity = false;
};
struct LastChanceActivatedEvent {
    LastChanceActivationType Type = LastChanceActivationType::Cannon;
    bool IsFree = false;
    int ActivationNumber = 0;
};
struct LastChancePanelReadyEvent {};
struct LastChancePanelShownEvent {};
struct LastChancePanelReturnedEvent {};
struct LastChanceCannonShotHitEvent {
    int ItemIndex = 0;
};
struct CannonShotReadyEvent {
    Handle<RectTransform> ShotViewTransform;
};
struct WildDaubAnimatedViewCreatedEvent {
    Handle<RectTransform> ArcherTransform;
};

}  // namespace Kavo::Bingo::Room
