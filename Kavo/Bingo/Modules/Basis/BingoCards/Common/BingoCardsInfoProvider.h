#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/CardModels.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::BingoCards {

// Convert the cards that the server deals, and the room's settings for the cards, to the game's models.
BingoCardModel ToModel(const Round::CardDataModel& card, int maxBingosOnCard);
BingoCardsInfoModel ToInfoModel(const Features::RoomProgression::CardsDataModel& cards);

class IBingoCardsInfoProvider : public Room::IModuleInfoProvider {
public:
    // Has default values until the room's settings have been collected.
    virtual const BingoCardsInfoModel& InfoModel() const = 0;
};

// The cards module is active in every room with settings for it.
class BingoCardsInfoProvider final : public Object, public IBingoCardsInfoProvider, public Room::IModuleCollector {
public:
    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return "cards"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    const BingoCardsInfoModel& InfoModel() const override { return _infoModel; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource source) override;

private:
    BingoCardsInfoModel _infoModel;
    bool _isActive = false;
};

}  // namespace Kavo::Bingo::BingoCards
