/*
 * Declares a provider of exit confirmation content that combines the room's events, the rewards
 * service and the activations budget. Created() has to run before the content can apply, because
 * the flag is set only by an event subscribed there, and Dispose() ends both subscriptions. Unused
 * boosters are asked for anew each time, not stored.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsExitRoundContent.h"

namespace Kavo::Bingo::RoundLastChance {

// Reminds a player who wants to leave the last chance of the free uses that he has left.
class LastChanceFreeBoostersExitRoundContentProvider final
    : public Object,
      public Features::ExitRoundConfirmation::IExitRoundConfirmationContentProvider {
public:
    LastChanceFreeBoostersExitRoundContentProvider(Ref<Room::IBingoRoomEventBus> roomEventBus,
                                                   Ref<Round::IRoundRewardsService> rewards,
                                                   Ref<ILastChanceActivationsBudget> budget)
        : _roomEventBus(std::move(roomEventBus)), _rewards(std::move(rewards)), _budget(std::move(budget)) {}
    void Created() override;
    void Dispose() override;

    int Priority() const override { return 10; }
    // Boosters alone aren't enough: with no activation left there is nothing to stay for.
    bool IsApplicable() const override { return _isLastChance && _budget->CanActivate() && !UnusedBoosters().empty(); }
    std::string ContentViewAssetPath() const override {
        return "BingoRoom/Prefabs/RoundRewardsExitRoundContent/free-boosters-exit-round-content-view.prefab";
    }
    void SetupContent(Handle<Round::IExitRoundConfirmationContentView> view) override;

private:
    // Holds only positive amounts, which lets IsApplicable() test for emptiness alone.
    std::vector<SkuItemDataModel> UnusedBoosters() const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IRoundRewardsService> _rewards;
    Ref<ILastChanceActivationsBudget> _budget;
    bool _isLastChance = false;
    Subscription _roundStarted;
    Subscription _lastChanceStarted;
};

}  // namespace Kavo::Bingo::RoundLastChance
