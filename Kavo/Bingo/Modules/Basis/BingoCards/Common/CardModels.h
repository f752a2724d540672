#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/ModifierType.h"
#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

namespace Kavo::Bingo::BingoCards {

enum class CellModState : std::int32_t { WaitingForActivation, Active, Collected };
BOOST_DESCRIBE_ENUM(CellModState, WaitingForActivation, Active, Collected)

// Something that lies on a cell and acts when the cell is daubed. The card and the cell share one object, by which it
// is recognised.
struct CellModifierModel {
    const int Index;
    const ModifierType Type;
    // The server's experience that decides the effect; -1 for none.
    const int ExperienceId;
    CellModState State = CellModState::WaitingForActivation;
};

struct CellModel {
    int Index = 0;
    int Number = 0;
    bool IsPredaubed = false;
};

// What a card is made of. A cell's index is its place in the list, row by row.
struct BingoCardModel {
    std::vector<Ref<CellModifierModel>> Mods;
    int CardId = 0;
    std::vector<CellModel> Cells;
    int ColumnsCount = 5;
    int RowsCount = 5;
    int MaxBingoCount = 1;
};

// Names one cell of one card.
struct CardCellData {
    int CardId = 0;
    int CellIndex = 0;
    auto operator<=>(const CardCellData&) const = default;
};

// The room's settings for its cards.
struct BingoCardsInfoModel {
    int MaxBingoOnCard = 1;
    Features::RoomProgression::BingoPatternDtoType BingoPatternType = {};
    std::string MechanicsName;
    std::string SkinName;
};

}  // namespace Kavo::Bingo::BingoCards

template <>
struct std::hash<Kavo::Bingo::BingoCards::CardCellData> {
    std::size_t operator()(const Kavo::Bingo::BingoCards::CardCellData& cell) const {
        return static_cast<std::size_t>(cell.CardId) * 31 + static_cast<std::size_t>(cell.CellIndex);
    }
};
