#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Features/Momentum/IMomentumPostRoundPresenter.h"
#include "Kavo/Features/Momentum/Popup/MomentumPopupSegment.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::Momentum {

// Shows the tiers that the player has finished, each with its reward, and then the tier that he is in now. If it is
// interrupted, it shows all of them again the next time.
class MomentumPostRoundPresenter final : public Object, public IMomentumPostRoundPresenter {
public:
    MomentumPostRoundPresenter(Ref<MomentumEligibilityTracker> tracker, Ref<MomentumPopupSegmentBuilder> segments,
                               Ref<IShowPopupControllerCommand> showPopup,
                               Ref<SkuSystem::IPendingBalanceService> pending)
        : _tracker(std::move(tracker)),
          _segments(std::move(segments)),
          _showPopup(std::move(showPopup)),
          _pending(std::move(pending)) {}

    Task<> ShowIfPendingAsync(CancellationToken token) override;
    void Postpone() override { _pending->ConfirmAll(RewardIdsOf(_segments->Build())); }

private:
    static std::vector<std::string> RewardIdsOf(const std::vector<MomentumPopupSegment>& segments);

    Ref<MomentumEligibilityTracker> _tracker;
    Ref<MomentumPopupSegmentBuilder> _segments;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<SkuSystem::IPendingBalanceService> _pending;
};

}  // namespace Kavo::Features::Momentum
