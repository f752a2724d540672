#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// Says how many items there was no room for, such as "+3".
class RewardPanelMoreView : public Component {
public:
    void SetAmount(std::size_t amount) { _amountText->SetText("+{0}", amount); }

private:
    Handle<Label> _amountText;

    BOOST_DESCRIBE_CLASS(RewardPanelMoreView, (Component), (), (), (_amountText))
};

// Shows its items in a container that arranges them. If CanShowMore is set and there are too many, the last place says
// how many are left out.
class CommonRewardPanelWidgetView : public Component, public IRewardPanelWidgetView {
public:
    bool CanShowMore = false;
    std::size_t MaxSlotCount = 4;

    const std::vector<Handle<BaseSkuView>>& SkuViews() const override { return _skuViews; }
    void Setup(const std::vector<SkuItemDataModel>& skus) override;
    void Clear() override;
    IOverlaySystem::ItemFactory CopyOf(std::size_t index) const override;

private:
    Handle<SceneObject> _rewardContainer;
    Template<SkuView> _skuViewTemplate;
    Template<RewardPanelMoreView> _moreViewTemplate;
    std::vector<SkuItemDataModel> _skus;
    std::vector<Handle<BaseSkuView>> _skuViews;
    Handle<RewardPanelMoreView> _moreView;

    BOOST_DESCRIBE_CLASS(CommonRewardPanelWidgetView, (Component), (CanShowMore, MaxSlotCount), (),
                         (_rewardContainer, _skuViewTemplate, _moreViewTemplate))
};

}  // namespace Kavo::Features::SkuSystem
