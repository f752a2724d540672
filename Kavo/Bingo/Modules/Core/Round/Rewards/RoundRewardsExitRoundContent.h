/*
 * Offers the rewards of the round as content for the popup that asks whether to leave it. The
 * provider says whether it has something to show, names the prefab and fills the view made from
 * it. It keeps no rewards itself: IsApplicable() and SetupContent() each ask IRoundRewardsService
 * anew, so what is shown is what has been earned by then.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/IRoundRewardsService.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Bingo::Round {

using Features::ExitRoundConfirmation::IExitRoundConfirmationContentView;

// Shows what the round has brought so far, as large as there is room for it.
class RoundRewardsExitRoundContentView : public Component, public IExitRoundConfirmationContentView {
public:
    // May be called again on the same view; the new rewards are then fitted anew.
    void SetRewards(const std::vector<SkuItemDataModel>& skus);

    void LateUpdate() override;

private:
    Handle<Features::SkuSystem::CommonRewardPanelWidgetView> _rewardPanel;
    Handle<RectTransform> _rewardArea;
    // The upper limit, so that a few rewards in a large area don't grow beyond 1.2 times their
    // size.
    float _maxRewardScale = 1.2f;
    // True at first, so nothing is measured before there are rewards.
    bool _isFitted = true;

    BOOST_DESCRIBE_CLASS(RoundRewardsExitRoundContentView, (Component), (), (),
                         (_rewardPanel, _rewardArea, _maxRewardScale))
};

// Reminds a player who wants to leave the round of what he has won in it.
class RoundRewardsExitRoundContentProvider final
    : public Object,
      public Features::ExitRoundConfirmation::IExitRoundConfirmationContentProvider {
public:
    RoundRewardsExitRoundContentProvider(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IRoundRewardsService> rewards)
        : _roomEventBus(std::move(roomEventBus)), _rewards(std::move(rewards)) {}
    void Created() override;
    void Dispose() override { _roundStarted.Reset(); }

    int Priority() const override { return 0; }
    bool IsApplicable() const override { return _isRoundStarted && !EarnedSkus().empty(); }
    std::string ContentViewAssetPath() const override {
        return "BingoRoom/Prefabs/RoundRewardsExitRoundContent/round-rewards-exit-round-content-view.prefab";
    }
    void SetupContent(Handle<IExitRoundConfirmationContentView> view) override;

private:
    // Leaves out SKUs with an amount of 0 or less. A round that has only such entries therefore
    // counts as one without rewards.
    std::vector<SkuItemDataModel> EarnedSkus() const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IRoundRewardsService> _rewards;
    // Set by RoundStartedEvent and not set back here, so it holds for the rest of the provider's
    // life.
    bool _isRoundStarted = false;
    Subscription _roundStarted;
};

}  // namespace Kavo::Bingo::Round
