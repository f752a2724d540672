/*
 * Turns a list of items into views and keeps them arranged. Setup() clears the panel, makes the
 * prime view, the others and the separators, notes their authored sizes, and then
 * RecalculateLayout() asks the layout engine for the places and applies them; this runs again when
 * the panel is enabled or its size changes. _skuViews and _skus run in parallel and hold what the
 * panel made itself, which is what Clear() destroys and CopyOf() indexes. A prime view found in
 * its container is in neither.
 */
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

#include "Kavo/Features/SkuSystem/Widgets/SkuViewCopies.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(RewardPanelWidgetView);

namespace {

constexpr double ShowAnimationDuration = 0.3;

// The engine counts from the container's centre to that of the item, so anchors and pivot have to
// be central. The size is put back, as changed anchors may change it.
void Centre(RectTransform& transform) {
    const auto size = transform.Size();
    transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    transform.SetPivot({0.5f, 0.5f});
    transform.SetSize(size);
}

void Apply(const RewardPanelLayoutEngine::Placement& placement, RectTransform& transform) {
    transform.SetSize(placement.Size);
    transform.SetAnchoredPosition(placement.Position);
}

}  // namespace

void RewardPanelWidgetView::OnEnabled() {
    Component::OnEnabled();
    RecalculateLayout();
}

void RewardPanelWidgetView::Setup(const std::vector<SkuItemDataModel>& skus) {
    Clear();
    auto sku = skus.begin();
    if (DisplayPrime && sku != skus.end()) {
        AddPrime(*sku++);
    }
    for (; sku != skus.end(); ++sku) {
        auto view = Instantiate(_skuViewTemplate, &Owner());
        view->SetSku(*sku);
        Centre(view->OwnTransform());
        _regularViews.push_back(view);
        _skuViews.push_back(view);
        _skus.push_back(*sku);
    }
    // Must come before RecalculateLayout(), which overwrites the sizes; scales would otherwise
    // build up on already scaled ones.
    const auto& first = _regularViews.empty() ? _primeView : _regularViews.front();
    _itemNaturalSize = first ? first->OwnTransform().Size() : Vector2();
    _primeNaturalSize = _primeView ? _primeView->OwnTransform().Size() : _itemNaturalSize;
    AddSeparators();
    for (const auto& view : _skuViews) {
        view->ToggleAmountText(Layout.ShowAmountText);
    }
    RecalculateLayout();
}

void RewardPanelWidgetView::AddPrime(const SkuItemDataModel& sku) {
    if (_primeContainer) {
        _primeView = _primeContainer->FindInChildren<PrimeSkuView>(true);
        // Such a view keeps its own place and size and survives Clear(), so it stays out of
        // _skuViews.
        _isPrimeReused = static_cast<bool>(_primeView);
    }
    if (!_isPrimeReused) {
        auto* parent = _primeContainer ? _primeContainer.Get() : &Owner();
        _primeView = _primeSkuViewTemplate ? Handle<BaseSkuView>(Instantiate(_primeSkuViewTemplate, parent))
                                           : Handle<BaseSkuView>(Instantiate(_skuViewTemplate, parent));
        Centre(_primeView->OwnTransform());
        _skuViews.push_back(_primeView);
        _skus.push_back(sku);
    }
    _primeView->SetSku(sku);
}

void RewardPanelWidgetView::AddSeparators() {
    if (!_separatorTemplate) {
        return;
    }
    // Enough for a single row. A grid needs fewer, and RecalculateLayout() hides the rest: five
    // items in rows of three and two have four separators, of which three are shown.
    for (std::size_t i = 1; i < _regularViews.size(); i++) {
        const auto& separator = _separators.emplace_back(Instantiate(_separatorTemplate, &Owner()));
        Centre(separator->OwnTransform());
        _separatorNaturalSize = _separators.front()->OwnTransform().Size();
    }
}

void RewardPanelWidgetView::Clear() {
    for (const auto& view : _skuViews) {
        if (view) {
            Destroy(&view->Owner());
        }
    }
    for (const auto& separator : _separators) {
        Destroy(separator);
    }
    _skus.clear();
    _skuViews.clear();
    _regularViews.clear();
    _separators.clear();
    _primeView = nullptr;
    _isPrimeReused = false;
}

// Is called whenever the panel's size changes. A panel without a size has nothing to arrange.
void RewardPanelWidgetView::RecalculateLayout() {
    const auto size = OwnTransform().Size();
    if ((_regularViews.empty() && !_primeView) || size.X <= 0 || size.Y <= 0) {
        return;
    }
    const auto layout = RewardPanelLayoutEngine::Compute(
        {.Settings = Layout,
         .HasPrime = _primeView && !_isPrimeReused,
         .ItemCount = static_cast<int>(_regularViews.size()),
         .ItemNaturalSize = _itemNaturalSize,
         .SeparatorNaturalSize = _separatorNaturalSize,
         .ContainerSize = size,
         .PrimeContainerSize = _primeContainer ? std::optional(_primeContainer->OwnTransform().Size()) : std::nullopt,
         .PrimeNaturalSize = _primeNaturalSize});
    // At least 1, as PlayShowAnimationAsync() divides by it.
    _columnsPerRow = std::max(layout.ColumnsPerRow, 1);
    if (layout.Prime) {
        Apply(*layout.Prime, _primeView->OwnTransform());
    }
    for (std::size_t i = 0; i < std::min(layout.Items.size(), _regularViews.size()); i++) {
        Apply(layout.Items[i], _regularViews[i]->OwnTransform());
    }
    for (std::size_t i = 0; i < _separators.size(); i++) {
        const auto isShown = i < layout.Separators.size();
        _separators[i]->SetActive(isShown);
        if (isShown) {
            Apply(layout.Separators[i], _separators[i]->OwnTransform());
        }
    }
}

IOverlaySystem::ItemFactory RewardPanelWidgetView::CopyOf(std::size_t index) const {
    const auto& view = _skuViews.at(index);
    // The copy comes from the template that the view itself was made from; without a prime
    // template that is the common one.
    return view == _primeView && _primeSkuViewTemplate
               ? MakeSkuViewCopies(_primeSkuViewTemplate, *view, _skus.at(index), Layout.ShowAmountText)
               : MakeSkuViewCopies(_skuViewTemplate, *view, _skus.at(index), Layout.ShowAmountText);
}

void RewardPanelWidgetView::HideForShowAnimation() {
    for (const auto& view : _skuViews) {
        view->OwnTransform().SetLocalScale(0);
    }
    // A reused prime view is not among _skuViews.
    if (_primeView) {
        _primeView->OwnTransform().SetLocalScale(0);
    }
}

Task<> RewardPanelWidgetView::PlayShowAnimationAsync(CancellationToken token) {
    // Happens in the call itself, before the task is awaited, so that no item flashes up at full
    // size.
    HideForShowAnimation();
    const auto pause = Layout.TimeBetweenItemAnimations;
    Sequence reveal;
    auto show = [&reveal, pause](const Handle<BaseSkuView>& view, std::size_t group) {
        reveal.Insert(static_cast<double>(group) * pause,
                      Tween::Scale(view, 1, ShowAnimationDuration).Eased(Ease::OutBack));
    };
    if (_primeView) {
        show(_primeView, 0);
    }
    const auto columns = static_cast<std::size_t>(_columnsPerRow);
    for (std::size_t i = 0; i < _regularViews.size(); i++) {
        // The row plus the column gives the step, so a diagonal appears at once. With a prime
        // reward and five items in three columns the steps are 1, 2, 3, 2, 3; with a pause of 0.2
        // the last items start at 0.6 and end at 0.9 seconds.
        show(_regularViews[i], i / columns + i % columns + (_primeView ? 1 : 0));
    }
    reveal.LinkTo(this);
    return reveal.Done(std::move(token));
}

}  // namespace Kavo::Features::SkuSystem
