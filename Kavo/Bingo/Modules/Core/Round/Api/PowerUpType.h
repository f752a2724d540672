/*
 * Names the kinds of power-up, numbered from 0 in the order listed, and describes them to Boost
 * for reflection.
 */
#pragma once

namespace Kavo::Bingo::Round {

enum class PowerUpType : std::int32_t {
    SingleDaub,
    DoubleDaub,
    InstantBingo,
    Candy,
    Bomb,
    Gacha,
    Cluster,
    CharacterCharge,
    SuperCharger,
};
BOOST_DESCRIBE_ENUM(PowerUpType, SingleDaub, DoubleDaub, InstantBingo, Candy, Bomb, Gacha, Cluster, CharacterCharge,
                    SuperCharger)

}  // namespace Kavo::Bingo::Round
