#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Features/SkuSystem/Views/PrimeSkuView.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"
#include "Kavo/Features/SkuSystem/Widgets/IRewardPanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelLayoutEngine.h"

namespace Kavo::Features::SkuSystem {

// Arranges its items itself, in any size: in a row or a grid, with separators, the first one larger if it shall stand
// out. A CommonRewardPanelWidgetView leaves that to a layout.
class RewardPanelWidgetView : public Component, public IRewardPanelWidgetView {
public:
    RewardLayoutSettings Layout;
    // Whether the first reward stands out.
    bool DisplayPrime = false;

    const std::vector<Handle<BaseSkuView>>& SkuViews() const override { return _skuViews; }
    Handle<BaseSkuView> PrimeView() const { return _primeView; }
    void Setup(const std::vector<SkuItemDataModel>& skus) override;
    void Clear() override;
    IOverlaySystem::ItemFactory CopyOf(std::size_t index) const override;

    // Hides all items until PlayShowAnimationAsync().
    void HideForShowAnimation();
    // Shows the items one after the other, from the top left to the bottom right. The prime reward comes first.
    Task<> PlayShowAnimationAsync(CancellationToken token);

    void OnEnabled() override;
    void OnRectChanged() override { RecalculateLayout(); }

private:
    void AddPrime(const SkuItemDataModel& sku);
    void AddSeparators();
    void RecalculateLayout();

    Template<SkuView> _skuViewTemplate;
    Template<PrimeSkuView> _primeSkuViewTemplate;
    Template<> _separatorTemplate;  // may be empty
    // A container for the prime reward alone. If it is empty, that reward stands above the others. A PrimeSkuView that
    // the container has already is used as it is.
    Handle<SceneObject> _primeContainer;

    std::vector<SkuItemDataModel> _skus;  // the items of _skuViews
    std::vector<Handle<BaseSkuView>> _skuViews;
    std::vector<Handle<BaseSkuView>> _regularViews;
    std::vector<Handle<SceneObject>> _separators;
    Handle<BaseSkuView> _primeView;
    bool _isPrimeReused = false;
    Vector2 _itemNaturalSize;
    Vector2 _primeNaturalSize;
    Vector2 _separatorNaturalSize;
    int _columnsPerRow = 1;

    BOOST_DESCRIBE_CLASS(RewardPanelWidgetView, (Component), (Layout, DisplayPrime), (),
                         (_skuViewTemplate, _primeSkuViewTemplate, _separatorTemplate, _primeContainer))
};

}  // namespace Kavo::Features::SkuSystem
