/*
 * Fakes for the room's progress, rewards, modes, configuration and price that keep their state in
 * memory. A test sets public fields, hands the object over through its interface, and can read the
 * same fields afterwards to see what the code under test changed. Several methods do nothing or
 * give a fixed answer, so a change that matters to a test is made through the fields.
 */
#pragma once

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Room/IBingoRewardsService.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomCostService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

// Rooms without a store and a configuration, for the tests of rounds.
namespace Kavo::Features::Room {

class TestRoomProgress final : public Object, public IRoomProgressService {
public:
    Event<>& RoomChanged() override { return _roomChanged; }
    Event<int, int>& RoomCompleted() override { return _roomCompleted; }
    void Init() override {}
    int CurrentRoomNumber() const override { return RoomNumber; }
    // Raises the event after the number is stored, so a handler that asks for the room gets the
    // new one. Setting RoomNumber directly raises nothing.
    void ChangeRoom(int roomNumber) override {
        RoomNumber = roomNumber;
        _roomChanged.Raise();
    }
    int LastActiveModesCount() const override { return ModesCount; }
    void ChangeLastActiveModesCount(int count) override { ModesCount = count; }
    int CurrentActiveModeId() const override { return ModeId; }
    void ChangeCurrentActiveModeId(int modeId) override { ModeId = modeId; }
    BingoPatternType LastPlayedBingoPatternType() const override { return PatternType; }
    void SetLastPlayedBingoPatternType(BingoPatternType type) override {
        // Stored before the error is thrown, so with a full disk the new type still counts in
        // memory.
        PatternType = type;
        if (IsDiskFull) {
            throw IoError("The disk is full.");
        }
    }
    int CurrentAllowedCardsCountIndex() const override { return CardsCountIndex; }
    void ChangeCurrentAllowedCardsCountIndex(int index) override { CardsCountIndex = index; }
    // The round's room, if a test sets one apart; otherwise it follows RoomNumber.
    int RoundRoomNumber() const override { return RoundRoom.value_or(RoomNumber); }
    // Holds nothing: a later change of RoomNumber moves RoundRoomNumber as well, unless RoundRoom
    // is set.
    Subscription HoldRoundRoom() override { return {}; }
    int RoundsPlayedInRoomCount() const override { return Rounds; }
    void RecordRoundStarted() override { Rounds++; }
    int CurrentProgressInRound() const override { return Progress; }
    void AddCurrentProgressInRound(int progress) override { Progress += progress; }
    const std::optional<TransactionReference>& CurrentRoundTransaction() const override { return RoundTransaction; }
    void SetCurrentRoundTransaction(std::optional<TransactionReference> transaction) override {
        RoundTransaction = std::move(transaction);
    }
    // The progress and the transaction belong to the same round, so they are dropped together.
    void ResetCurrentProgressInRound() override {
        Progress = 0;
        RoundTransaction.reset();
    }

    int RoomNumber = 1;
    std::optional<int> RoundRoom;
    int ModesCount = 0;
    int ModeId = 1;
    BingoPatternType PatternType = BingoPatternType::Classic;
    bool IsDiskFull = false;
    int CardsCountIndex = 0;
    int Rounds = 0;
    int Progress = 0;
    std::optional<TransactionReference> RoundTransaction;

private:
    Event<> _roomChanged;
    Event<int, int> _roomCompleted;
};

// Every room pays the same.
class TestBingoRewards final : public Object, public IBingoRewardsService {
public:
    std::vector<SkuItemDataModel> GetRewards(int, int bingoNumber) const override {
        return {SkuExtensions::Create(SkuId::Coins, bingoNumber == 1 ? UniqueCoins : ExtraCoins)};
    }
    // Two first bingos and three extra ones pay 2 * 50 + 3 * 1 = 103 coins.
    std::vector<SkuItemDataModel> GetRewards(int, int uniqueBingoCount, int extraBingoCount) const override {
        return {SkuExtensions::Create(SkuId::Coins, uniqueBingoCount * UniqueCoins + extraBingoCount * ExtraCoins)};
    }
    std::vector<SkuItemDataModel> GetRoundCompletionRewards(int) const override { return {}; }

    int UniqueCoins = 50;
    int ExtraCoins = 1;
};

class TestRoundModes final : public Object, public RoundModes::IRoundModesService {
public:
    // 0 stands for no selected mode. ApplySelectedMode leaves Mode as it is, so a test changes it
    // there.
    int SelectedModeId() const override { return Mode ? Mode->Id : 0; }
    void ApplySelectedMode(int) override {}
    void ResetSelectedMode() override {}
    std::optional<RoundModes::RoundModeData> GetSelectedMode() const override { return Mode; }

    std::optional<RoundModes::RoundModeData> Mode{{.Id = 1}};
};

// Every room is the same one.
class TestRoomConfigs final : public Object, public IRoomConfigsService {
public:
    Task<> InitAsync(CancellationToken) override { return ReadyTask(); }
    Task<RoomConfigEnsureResult> EnsureConfigLoadedAsync(int, CancellationToken) override {
        return ReadyTask(RoomConfigEnsureResult(Loaded));
    }
    bool HasConfig(int) const override { return true; }
    Ref<const RoomDataModel> GetConfig(int) const override { return Config; }
    int GetNextRoomNumber(int current) const override { return current + 1; }
    RoomTargetConfig GetConfiguredRoomTargetConfig(int) const override { return Target; }
    RoomTargetConfig GetRoomTargetConfig(int) override { return Target; }

    // Replaces the modes, one for each flag. The id is taken from the size before the push, so ids
    // count from 1: {false, true} gives an open mode 1 for 1250 coins and a locked mode 2 for
    // 2500, unlocked from room 2.
    void SetModes(std::initializer_list<bool> locked) {
        Target.RoundModes.clear();
        for (const bool isLocked : locked) {
            const int id = static_cast<int>(Target.RoundModes.size()) + 1;
            Target.RoundModes.push_back(
                {.Id = id, .Locked = isLocked, .UnlockedFrom = id, .RoundCost = id * 1250, .RewardsMultipliers = {}});
        }
    }

    // The answer of EnsureConfigLoadedAsync alone: HasConfig stays true whatever is set here.
    RoomConfigEnsureResult Loaded = RoomConfigEnsureResult::Loaded;
    Ref<RoomDataModel> Config = std::make_shared<RoomDataModel>();
    RoomTargetConfig Target{.TargetUnit = "drop", .TargetValue = 20, .AllowedCardsCount = {2, 4}};
};

// Modes cost 1250 coins, 2500 coins and so on.
class TestRoomCost final : public Object, public IRoomCostService {
public:
    RoomCostData GetCost(int modeIndex) const override {
        // A free round makes each mode one step cheaper: index 0 costs nothing instead of 1250,
        // index 1 costs 1250 instead of 2500.
        return {HasFreeRound, (HasFreeRound ? modeIndex : modeIndex + 1) * 1250};
    }
    // The exact price is enough: without a free round, 5000 coins afford index 3, but not index 4
    // at 6250.
    bool CanAfford(int modeIndex) override { return GetCost(modeIndex).CoinsToSpend <= Coins; }
    // Refuses and leaves Coins alone, even where CanAfford is true.
    bool TrySpend(int) override { return false; }
    void GiveBack(const RoomCostData&) override {}
    int Coins = 5000;
    bool HasFreeRound = false;
};

}  // namespace Kavo::Features::Room
