/*
 * Turns the server's card data into the game's models and keeps the room's card settings for the
 * modules that ask for them.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"

namespace Kavo::Bingo::BingoCards {

BingoCardModel ToModel(const Round::CardDataModel& card, int maxBingosOnCard) {
    BingoCardModel model{.CardId = card.CardId, .MaxBingoCount = maxBingosOnCard};
    // Modifiers come to the cells later, by power-ups.
    for (const auto& cell : card.Cells) {
        // The size before the insertion is the index of the new cell: the first gets 0, and the
        // last of 25 gets 24. The order of the server's list therefore has to be kept.
        model.Cells.push_back({static_cast<int>(model.Cells.size()), cell.Number, cell.IsPredaubed});
    }
    return model;
}

BingoCardsInfoModel ToInfoModel(const Features::RoomProgression::CardsDataModel& cards) {
    BingoCardsInfoModel model;
    model.MaxBingoOnCard = cards.MaxBingoOnCard.value_or(0);
    if (cards.BingoPattern) {
        // A pattern without a type leaves the model's default in place.
        model.BingoPatternType = cards.BingoPattern->Type.value_or(model.BingoPatternType);
    }
    model.MechanicsName = cards.MechanicsName.value_or("");
    model.SkinName = cards.SkinName.value_or("");
    return model;
}

Room::CollectResult BingoCardsInfoProvider::Collect(const Room::RoomModulesDataModel& modules,
                                                    Room::ModuleUpdateSource) {
    // An update without card settings changes nothing: the earlier settings stay and the module
    // remains active.
    if (modules.Cards) {
        _infoModel = ToInfoModel(*modules.Cards);
        _isActive = true;
    }
    return {Id(), Type(), IsActive()};
}

}  // namespace Kavo::Bingo::BingoCards
