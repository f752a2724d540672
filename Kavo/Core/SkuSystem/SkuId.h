/*
 * Defines the SKU ids as a 32-bit enum and describes them to Boost.Describe, which makes their
 * names available to code. The enum and the description list the same names and have to change
 * together.
 */
#pragma once

namespace Kavo::Core {

// Every currency and item. The numbers travel in configurations, rewards and analytics; the names make the keys of the
// balances.
enum class SkuId : std::int32_t {
    // Zero, so a value-initialized id is Unknown. GetSkuId() also returns it for numbers beyond 32
    // bits.
    Unknown = 0,
    LeaguesToken = 100,
    Coins = 15430001,
    RoomTarget = 15430002,
    Stars = 15430003,
    MomentumToken = 15430007,
    PuzzlesToken = 15430008,
    FreeLastChanceCannon = 15430009,
    FreeLastChanceWildDaubs = 15430010,
    FreeRound = 15430011,
    QuestToken = 15430012,
    InviteFriendsBottle = 15430013,
    PowerUpSingleDaub = 15431012,
    PowerUpDoubleDaub = 15431013,
    PowerUpInstantBingo = 15431014,
    PowerUpCandy = 15431015,
    PowerUpBomb = 15431016,
    PowerUpGacha = 15431017,
    PowerUpCluster = 15431018,
    PowerUpCharacterCharge = 15431019,
    PowerUpSuperCharger = 15431020,
    RewardContainer = 15433001,
};
// An enumerator that is left out here still compiles, but code that goes by the description finds
// neither its name nor its value.
BOOST_DESCRIBE_ENUM(SkuId, Unknown, LeaguesToken, Coins, RoomTarget, Stars, MomentumToken, PuzzlesToken,
                    FreeLastChanceCannon, FreeLastChanceWildDaubs, FreeRound, QuestToken, InviteFriendsBottle,
                    PowerUpSingleDaub, PowerUpDoubleDaub, PowerUpInstantBingo, PowerUpCandy, PowerUpBomb, PowerUpGacha,
                    PowerUpCluster, PowerUpCharacterCharge, PowerUpSuperCharger, RewardContainer)
inline Enums::WireTexts WireNames(SkuId) {
    return {};
}

}  // namespace Kavo::Core
