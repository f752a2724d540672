#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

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

enum class CharacterChargeSource : std::int32_t { Daub, PowerUp };

// The steps of the cycle that is being filled now, whether another one was completed, and by what.
struct CharacterCharge {
    int Step = 0;
    bool IsCompleted = false;
    CharacterChargeSource Source = CharacterChargeSource::Daub;
};

// How far the character is charged. A full cycle pays its reward, and the next one begins with what was left over; the
// round's cycles repeat for ever. A room without a character has one that never charges.
class ICharacterChargeService {
public:
    virtual ~ICharacterChargeService() = default;
    // Each change, before the room hears of it by a CharacterChargedEvent.
    virtual Event<CharacterCharge>& Charged() = 0;
    virtual int CurrentStep() const = 0;
    // From 0; also the number of full cycles.
    virtual int CurrentCycleIndex() const = 0;
    // Of the cycle that is being filled; 0 when the round has none.
    int StepsToFill() const { return GetStepsToCharge(CurrentCycleIndex()); }
    // The column that charges; empty before the round is loaded.
    virtual std::string BingoLetter() const = 0;
    bool IsChargedBy(int ballNumber) const;
    virtual int GetStepsToCharge(int cycleIndex) const = 0;
    virtual std::vector<SkuItemDataModel> GetRewards(int cycleIndex) const = 0;
    // That of the cycle that is being filled.
    std::optional<SkuItemDataModel> GetNextReward() const {
        auto rewards = GetRewards(CurrentCycleIndex());
        return rewards.empty() ? std::nullopt : std::optional(std::move(rewards.front()));
    }
    // By a power-up; daubs are counted without being told.
    virtual void Charge(int steps) = 0;
};

// What rooms without a character have.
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
