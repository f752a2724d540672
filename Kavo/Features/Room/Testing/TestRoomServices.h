#pragma once

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Room/IBingoRewardsService.h"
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
    void ChangeRoom(int roomNumber) override {
        RoomNumber = roomNumber;
        _roomChanged.Raise();
    }
    int LastActiveModesCount() const override { return ModesCount; }
    void ChangeLastActiveModesCount(int count) override { ModesCount = count; }
    int CurrentActiveModeId() const override { return ModeId; }
    void ChangeCurrentActiveModeId(int modeId) override { ModeId = modeId; }
    BingoPatternType LastPlayedBingoPatternType() const override { return PatternType; }
    void SetLastPlayedBingoPatternType(BingoPatternType type) override { PatternType = type; }
    int CurrentAllowedCardsCountIndex() const override { return CardsCountIndex; }
    void ChangeCurrentAllowedCardsCountIndex(int index) override { CardsCountIndex = index; }
    int RoundsPlayedInRoomCount() const override { return Rounds; }
    void RecordRoundStarted() override { Rounds++; }
    int CurrentProgressInRound() const override { return Progress; }
    void AddCurrentProgressInRound(int progress) override { Progress += progress; }
    const std::optional<TransactionReference>& CurrentRoundTransaction() const override { return RoundTransaction; }
    void SetCurrentRoundTransaction(std::optional<TransactionReference> transaction) override {
        RoundTransaction = std::move(transaction);
    }
    void ResetCurrentProgressInRound() override {
        Progress = 0;
        RoundTransaction.reset();
    }

    int RoomNumber = 1;
    int ModesCount = 0;
    int ModeId = 1;
    BingoPatternType PatternType = BingoPatternType::Classic;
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
    std::vector<SkuItemDataModel> GetRewards(int, int uniqueBingoCount, int extraBingoCount) const override {
        return {SkuExtensions::Create(SkuId::Coins, uniqueBingoCount * UniqueCoins + extraBingoCount * ExtraCoins)};
    }
    std::vector<SkuItemDataModel> GetRoundCompletionRewards(int) const override { return {}; }

    int UniqueCoins = 50;
    int ExtraCoins = 1;
};

class TestRoundModes final : public Object, public RoundModes::IRoundModesService {
public:
    int SelectedModeId() const override { return Mode ? Mode->Id : 0; }
    void ApplySelectedMode(int) override {}
    void ResetSelectedMode() override {}
    std::optional<RoundModes::RoundModeData> GetSelectedMode() const override { return Mode; }

    std::optional<RoundModes::RoundModeData> Mode{{.Id = 1}};
};

}  // namespace Kavo::Features::Room
