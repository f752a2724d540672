#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Bingo::Character {

// The room's character. Daubs of one column charge it if ShouldCharge is set.
struct CharacterInfoModel {
    std::string CharacterName;
    bool ShouldCharge = false;
};

class ICharacterInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty in rooms without a character.
    virtual const std::optional<CharacterInfoModel>& InfoModel() const = 0;
};

enum class CharacterChargeSource : std::int32_t { Daub, PowerUp };

// A change: the steps of the cycle that is being filled now, whether another one was completed, and what charged.
struct CharacterCharge {
    int Step = 0;
    bool IsCompleted = false;
    CharacterChargeSource Source = CharacterChargeSource::Daub;
};

// Knows how far the character is charged. A full cycle pays its reward, and the next one begins with what was left
// over; the round's cycles repeat for ever.
class ICharacterChargeService {
public:
    virtual ~ICharacterChargeService() = default;
    // Raised for each change, before the CharacterChargedEvent on the room's bus.
    virtual Event<CharacterCharge>& Charged() = 0;
    virtual int CurrentStep() const = 0;
    // Counts from 0, so it is also the number of full cycles.
    virtual int CurrentCycleIndex() const = 0;
    // The steps of the cycle that is being filled; 0 if the round has no cycles.
    int StepsToFill() const { return GetStepsToCharge(CurrentCycleIndex()); }
    // The letter of the column that charges; empty before the round is loaded.
    virtual std::string BingoLetter() const = 0;
    bool IsChargedBy(int ballNumber) const;
    virtual int GetStepsToCharge(int cycleIndex) const = 0;
    virtual std::vector<SkuItemDataModel> GetRewards(int cycleIndex) const = 0;
    // The reward of the cycle that is being filled.
    std::optional<SkuItemDataModel> GetNextReward() const {
        auto rewards = GetRewards(CurrentCycleIndex());
        return rewards.empty() ? std::nullopt : std::optional(std::move(rewards.front()));
    }
    // Called by power-ups. Daubs are counted without a call.
    virtual void Charge(int steps) = 0;
};

// Never charges. Rooms without a character have this service.
class NoCharacterChargeService : public Object, public ICharacterChargeService {
public:
    Event<CharacterCharge>& Charged() override { return _charged; }
    int CurrentStep() const override { return 0; }
    int CurrentCycleIndex() const override { return 0; }
    std::string BingoLetter() const override { return {}; }
    int GetStepsToCharge(int) const override { return 0; }
    std::vector<SkuItemDataModel> GetRewards(int) const override { return {}; }
    void Charge(int) override {}

private:
    Event<CharacterCharge> _charged;
};

// Asked for by the power-up that charges the character: the charge flies from the charger to the character's bar.
struct CharacterChargeFromPowerUpAnimation {};

}  // namespace Kavo::Bingo::Character
