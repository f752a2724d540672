/*
 * Reduces a room's modules to a single BingoPatternType. Resolve() checks them in falling order of
 * precedence and returns at the first match, so the order of its checks is part of the result: a
 * room with a path module and several bingos per card is still a path room.
 */
#include "Kavo/Features/Room/RoomBingoPatternResolver.h"

namespace Kavo::Features::Room::RoomBingoPatternResolver {

using RoomProgression::BingoPatternDtoType;
using RoomProgression::PathDtoMechanicType;

BingoPatternType ResolvePath(PathDtoMechanicType mechanic) {
    switch (mechanic) {
        case PathDtoMechanicType::OneToOne:
            return BingoPatternType::PathOneToOne;
        case PathDtoMechanicType::OneToX:
            return BingoPatternType::PathOneToX;
        case PathDtoMechanicType::XToOne:
            return BingoPatternType::PathXToOne;
        // A mechanic without a case of its own still gives a path type, so IsPathPattern() holds
        // for whatever this method returns.
        default:
            return BingoPatternType::PathColumn;
    }
}

// If several types fit, a mechanic says more about the room than its pattern, and several bingos on a card more than
// where they lie.
BingoPatternType Resolve(const RoomProgression::RoomDataModel& room) {
    const auto& modules = room.Modules;
    // A room without a cards module is treated like one with a default module, which spares the
    // checks below a test for it.
    const auto cards = modules.Cards.value_or(RoomProgression::CardsDataModel());
    // Empty if either the pattern or its type is missing. An empty value equals none of the types
    // compared below, and the last switch takes it as Classic.
    const auto pattern = cards.BingoPattern ? cards.BingoPattern->Type : std::nullopt;
    if (modules.Path) {
        return ResolvePath(modules.Path->MechanicType);
    }
    // Without a path module there is no mechanic to tell the path types apart.
    if (pattern == BingoPatternDtoType::Path) {
        return BingoPatternType::PathColumn;
    }
    if (modules.SearchIt || pattern == BingoPatternDtoType::SearchIt) {
        return BingoPatternType::SearchIt;
    }
    // A room with the Row pattern is MultiBingo if a card allows 3 bingos, and Row if it allows 1.
    if (cards.MaxBingoOnCard > 1) {
        return BingoPatternType::MultiBingo;
    }
    switch (pattern.value_or(BingoPatternDtoType::Classic)) {
        case BingoPatternDtoType::Row:
            return BingoPatternType::Row;
        case BingoPatternDtoType::Column:
            return BingoPatternType::Column;
        case BingoPatternDtoType::Diagonal:
            return BingoPatternType::Diagonal;
        case BingoPatternDtoType::FourCorners:
            return BingoPatternType::FourCorners;
        case BingoPatternDtoType::Blackout:
            return BingoPatternType::Blackout;
        default:
            return BingoPatternType::Classic;
    }
}

}  // namespace Kavo::Features::Room::RoomBingoPatternResolver
