#pragma once

namespace Kavo::Bingo::BingoCards {

// What may lie on a cell.
enum class ModifierType : std::int32_t { None, InstantBingo, Candy, Bomb, Gacha };
BOOST_DESCRIBE_ENUM(ModifierType, None, InstantBingo, Candy, Bomb, Gacha)

}  // namespace Kavo::Bingo::BingoCards
