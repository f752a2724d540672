/*
 * Fills a container with one view per item and, if needed, a last view that counts the rest. Setup
 * clears the panel before it builds. The shown items and their views are kept in two lists with
 * the same order and length, from which CopyOf takes its pair.
 */
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

#include "Kavo/Features/SkuSystem/Widgets/SkuViewCopies.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(RewardPanelMoreView);
COMPONENT(CommonRewardPanelWidgetView);

void CommonRewardPanelWidgetView::Setup(const std::vector<SkuItemDataModel>& skus) {
    Clear();
    const auto hasMore = CanShowMore && skus.size() > MaxSlotCount;
    // The last place goes to the "more" view: of 6 items with 4 places, 3 are shown, followed by
    // "+3". This needs a MaxSlotCount of at least 1.
    _skus.assign(skus.begin(), hasMore ? skus.begin() + static_cast<std::ptrdiff_t>(MaxSlotCount) - 1 : skus.end());
    for (const auto& sku : _skus) {
        auto view = Instantiate(_skuViewTemplate, _rewardContainer.Get());
        view->SetSku(sku);
        _skuViews.push_back(view);
    }
    if (hasMore) {
        _moreView = Instantiate(_moreViewTemplate, _rewardContainer.Get());
        _moreView->SetAmount(skus.size() - _skus.size());
    }
}

void CommonRewardPanelWidgetView::Clear() {
    for (const auto& view : _skuViews) {
        if (view) {
            Destroy(&view->Owner());
        }
    }
    if (_moreView) {
        Destroy(&_moreView->Owner());
    }
    _skus.clear();
    _skuViews.clear();
    _moreView = nullptr;
}

// An index beyond the shown items throws, also if it belongs to an item that was left out.
IOverlaySystem::ItemFactory CommonRewardPanelWidgetView::CopyOf(std::size_t index) const {
    return MakeSkuViewCopies(_skuViewTemplate, *_skuViews.at(index), _skus.at(index), true);
}

}  // namespace Kavo::Features::SkuSystem
