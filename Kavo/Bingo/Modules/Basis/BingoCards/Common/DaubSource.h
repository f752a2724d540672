/*
 * Defines the sources a daub can come from and the small value that records a cell's daub.
 */
#pragma once

namespace Kavo::Bingo::BingoCards {

// Who daubed a cell.
enum class DaubSource : std::int32_t {
    None,
    Predaubed,
    Player,
    DaubPowerUp,
    ClusterPowerUp,
    CandyPowerUp,
    BombPowerUp,
    LastChanceWildDaubs,
    LastChanceCannon,
    GachaPowerUp,
};
BOOST_DESCRIBE_ENUM(DaubSource, None, Predaubed, Player, DaubPowerUp, ClusterPowerUp, CandyPowerUp, BombPowerUp,
                    LastChanceWildDaubs, LastChanceCannon, GachaPowerUp)

inline bool IsPowerUp(DaubSource source) {
    // The range test relies on the order of the enumerators: 3 (DaubPowerUp) to 6 (BombPowerUp)
    // pass, 7 and 8 don't, and GachaPowerUp, which is 9, needs its own test. A new power-up
    // outside the range has to be added here.
    return (source >= DaubSource::DaubPowerUp && source <= DaubSource::BombPowerUp) ||
           source == DaubSource::GachaPowerUp;
}

// The state of a cell's daub; never changed, only replaced.
struct DaubState {
    bool IsDaubed = false;
    bool IsValidDaubed = false;
    BingoCards::DaubSource DaubSource = BingoCards::DaubSource::None;

    static DaubState Predaubed() { return {true, true, BingoCards::DaubSource::Predaubed}; }
};

}  // namespace Kavo::Bingo::BingoCards
