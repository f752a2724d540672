/*
 * Declares the service that keeps the rewards of a round and answers questions about them: in
 * total, for bingos, for unused free boosters and in groups. Start receives the round's cards,
 * Stop and Dispose end the work, and the getters are const, so asking leaves the stored cards and
 * groups as they are.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Features/Room/IBingoRewardsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

namespace Kavo::Bingo::Round {

class RoundRewardsService final : public Object, public IRoundRewardsService {
public:
    RoundRewardsService(Ref<Room::IBingoRoomEventBus> roomEventBus,
                        Ref<Features::Room::IBingoRewardsService> bingoRewards,
                        Ref<Features::Room::IRoomProgressService> progress,
                        Ref<Features::RoundModes::IRoundModesService> modes,
                        std::vector<Ref<IUnusedFreeBoosterRewardProvider>> freeBoosters)
        : _roomEventBus(std::move(roomEventBus)),
          _bingoRewards(std::move(bingoRewards)),
          _progress(std::move(progress)),
          _modes(std::move(modes)),
          _freeBoosters(std::move(freeBoosters)) {}

    void Start(std::vector<Ref<BingoCards::IBingoCard>> cards) override;
    void Stop() override;
    // Disposal runs Stop, so Stop can come after an earlier Stop or without a Start, and has to
    // bear both.
    void Dispose() override { Stop(); }
    SkuCollectionDto GetRewards() const override;
    // An empty optional and an empty collection are different answers, and the phase that pays the
    // round passes either on as it is.
    std::optional<SkuCollectionDto> GetBingoRewards() const override;
    std::optional<SkuCollectionDto> GetUnusedFreeBoosterRewards() const override;
    std::vector<InRoundRewardGroup> GetGroupedRewards() const override;
    int GetTotalBingoCount() const override;

private:
    void OnRewardGranted(const Room::InRoundRewardGrantedEvent& event);
    bool IsFreeBooster(SkuId skuId) const;
    std::vector<SkuItemDataModel> CardRewards() const;
    std::vector<SkuItemDataModel> UnusedFreeBoosters() const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Features::Room::IBingoRewardsService> _bingoRewards;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<Features::RoundModes::IRoundModesService> _modes;
    std::vector<Ref<IUnusedFreeBoosterRewardProvider>> _freeBoosters;
    std::vector<Ref<BingoCards::IBingoCard>> _cards;
    std::vector<InRoundRewardGroup> _granted;
    // Kept as a member because the subscription has to last beyond the call that makes it.
    Subscription _rewardGranted;
};

}  // namespace Kavo::Bingo::Round
