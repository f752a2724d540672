#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::Character {

// The room's character, which daubs of one column charge if it charges at all.
struct CharacterInfoModel {
    std::string CharacterName;
    bool ShouldCharge = false;
};

class ICharacterInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty in rooms without a character.
    virtual const std::optional<CharacterInfoModel>& InfoModel() const = 0;
};

// How far the character is charged. A full cycle pays its reward, and the next one begins.
class ICharacterChargeService {
public:
    virtual ~ICharacterChargeService() = default;
    virtual int CurrentStep() const = 0;
    // From 0; also the number of full cycles.
    virtual int CurrentCycleIndex() const = 0;
    // The column that charges; empty before the round is loaded.
    virtual std::string BingoLetter() const = 0;
    // The round's cycles repeat for ever; 0 when it has none.
    virtual int GetStepsToCharge(int cycleIndex) const = 0;
};

}  // namespace Kavo::Bingo::Character
