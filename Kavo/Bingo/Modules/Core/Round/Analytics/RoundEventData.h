/*
 * Defines plain records for four analytics events: the start of a round, its end, a single step
 * within it and a use of the last chance. Each struct carries its event's name as a static
 * constant and lists its fields for Boost.Describe, so generic code can go through them without
 * knowing the type. RoundId and UserRoundId appear in all four and tie the events of a round
 * together. Nothing is computed or checked here; whoever fills a record is responsible for its
 * values.
 */
#pragma once

// What is reported to analytics of a round. Cards are numbered from 1, in the order of the round. The fields of cards
// that the round lacks stay empty, and cards beyond the fourth aren't reported.
namespace Kavo::Bingo::Round {

struct RoundStartEventData {
    static constexpr auto EventName = "ROUND_START";
    std::string RoundId;
    std::string UserRoundId;
    std::int32_t RoomNumber = 0;
    std::int32_t CardsAmount = 0;
    std::int32_t ModeNumber = 0;
    // Optional, so that a missing character can be told from an empty id.
    std::optional<std::string> CharacterId;
    bool IsMultiBingo = false;
    std::optional<std::string> BingoPattern;
    bool IsTutorial = false;
};
// EventName is not in the list, so going through the described members yields only the data; the
// name is read from the type. A new field has to be added both above and here.
BOOST_DESCRIBE_STRUCT(RoundStartEventData, (),
                      (RoundId, UserRoundId, RoomNumber, CardsAmount, ModeNumber, CharacterId, IsMultiBingo,
                       BingoPattern, IsTutorial))

// All fields but BingosAmount leave out the last chance.
struct RoundEndEventData {
    static constexpr auto EventName = "ROUND_END";
    std::string RoundId;
    std::string UserRoundId;
    // Includes the last chance, so it can exceed the sum of the card fields: with 1 and 2 bingos
    // on two cards and one more in the last chance, it is 4 while the cards add up to 3.
    std::int32_t BingosAmount = 0;
    // Empty and 0 differ: in a round of two cards, a card without a bingo can report 0, while the
    // fields of cards 3 and 4 stay empty.
    std::optional<std::int32_t> Card1BingosRound;
    std::optional<std::int32_t> Card2BingosRound;
    std::optional<std::int32_t> Card3BingosRound;
    std::optional<std::int32_t> Card4BingosRound;
    std::int32_t SingleDaubUsed = 0;
    std::int32_t DoubleDaubUsed = 0;
    std::int32_t InstantWinUsed = 0;
    std::int32_t ClusterUsed = 0;
    std::int32_t GachaUsed = 0;
    std::int32_t CandyUsed = 0;
    std::int32_t BombUsed = 0;
    std::int32_t CharacterCompletionsAmountRound = 0;
    std::int32_t CharacterProgressionRound = 0;
};
BOOST_DESCRIBE_STRUCT(RoundEndEventData, (),
                      (RoundId, UserRoundId, BingosAmount, Card1BingosRound, Card2BingosRound, Card3BingosRound,
                       Card4BingosRound, SingleDaubUsed, DoubleDaubUsed, InstantWinUsed, ClusterUsed, GachaUsed,
                       CandyUsed, BombUsed, CharacterCompletionsAmountRound, CharacterProgressionRound))

// One step of a round. By these the back end can play the round again.
struct RoundValidationEventData {
    static constexpr auto EventName = "ROUND_VALIDATION";
    std::string RoundId;
    std::string UserRoundId;
    std::int32_t EventNumber = 0;
    bool IsBall = false;
    // Empty when the step has no ball to report, which a plain number could only show by a
    // reserved value.
    std::optional<std::int32_t> BallNumber;
    bool IsManualDaub = false;
    // An index of 0 remains distinct from no index at all.
    std::optional<std::int32_t> ManualDaubCellIndex;
    std::optional<std::int32_t> ManualDaubCardId;
    bool IsPuTriggered = false;
    std::optional<std::string> PuTriggeredType;  // as the server spells it
    bool IsPuActivated = false;
    std::int32_t PuDaubs = 0;
    bool IsPuActivationChained = false;
    // The suffix counts from 1, so the card at position 0 of a list belongs in BingoCard1, and the
    // one at position 3 in BingoCard4.
    std::optional<std::int32_t> BingoCard1;
    std::optional<std::int32_t> BingoCard2;
    std::optional<std::int32_t> BingoCard3;
    std::optional<std::int32_t> BingoCard4;
    std::optional<std::int32_t> OneToGoCard1;
    std::optional<std::int32_t> OneToGoCard2;
    std::optional<std::int32_t> OneToGoCard3;
    std::optional<std::int32_t> OneToGoCard4;
};
BOOST_DESCRIBE_STRUCT(RoundValidationEventData, (),
                      (RoundId, UserRoundId, EventNumber, IsBall, BallNumber, IsManualDaub, ManualDaubCellIndex,
                       ManualDaubCardId, IsPuTriggered, PuTriggeredType, IsPuActivated, PuDaubs, IsPuActivationChained,
                       BingoCard1, BingoCard2, BingoCard3, BingoCard4, OneToGoCard1, OneToGoCard2, OneToGoCard3,
                       OneToGoCard4))

// Daubs and the character's progress count since the use before.
struct LastChanceUseEventData {
    static constexpr auto EventName = "LAST_CHANCE_USE";
    std::string RoundId;
    std::string UserRoundId;
    std::string LastChanceId;
    std::int32_t ActivationNumber = 0;
    std::string ActivationType;
    bool IsActivationFree = false;
    // The difference from the previous use has to be taken before the record is filled. If a
    // counter stands at 5 at the first use and at 8 at the second, the records hold 5 and 3.
    std::int32_t CannonDaubs = 0;
    std::int32_t WildDaubs = 0;
    std::int32_t PuDaubs = 0;
    std::optional<std::int32_t> Card1Bingos;
    std::optional<std::int32_t> Card2Bingos;
    std::optional<std::int32_t> Card3Bingos;
    std::optional<std::int32_t> Card4Bingos;
    std::optional<std::int32_t> Card1OneToGoAmount;
    std::optional<std::int32_t> Card2OneToGoAmount;
    std::optional<std::int32_t> Card3OneToGoAmount;
    std::optional<std::int32_t> Card4OneToGoAmount;
    std::int32_t CharacterCompletionAmount = 0;
    std::int32_t CharacterProgression = 0;
};
// The order here follows the declarations, and Boost.Describe lists members in the order given.
BOOST_DESCRIBE_STRUCT(LastChanceUseEventData, (),
                      (RoundId, UserRoundId, LastChanceId, ActivationNumber, ActivationType, IsActivationFree,
                       CannonDaubs, WildDaubs, PuDaubs, Card1Bingos, Card2Bingos, Card3Bingos, Card4Bingos,
                       Card1OneToGoAmount, Card2OneToGoAmount, Card3OneToGoAmount, Card4OneToGoAmount,
                       CharacterCompletionAmount, CharacterProgression))

}  // namespace Kavo::Bingo::Round
