/*
 * Creates a row for each item, and remembers which rows have to leave and which have to come.
 * Initialize() fills those groups, and the hide and show methods later animate them in the order
 * of the list. Clicks on a row are passed on through the list's own event, so a listener needs no
 * access to the rows.
 */
#include "Kavo/Features/Saga/Views/BuySceneItemListView.h"

#include "Engine/UI/Layouts.h"

namespace Kavo::Features::Saga {

COMPONENT(BuySceneItemListView);

void BuySceneItemListView::Initialize(const std::vector<SagaItemData>& items,
                                      const std::vector<std::string>& justPurchased,
                                      const std::vector<std::string>& newUnpurchased,
                                      const Ref<const BuySceneItemIcons>& icons) {
    const auto contains = [](const auto& ids, const std::string& id) {
        return std::ranges::find(ids, id) != ids.end();
    };
    for (const auto& item : items) {
        auto view = Instantiate(_buyViewPrefab, _buyItemsContainer.Get());
        // Without icons, an empty iterator takes the place of the result. It is never compared,
        // because `icons` is tested first. A row without a picture gets null and hides its logo.
        const auto icon = icons ? icons->Icons.find(item.Id) : decltype(icons->Icons.find(item.Id))();
        view->Initialize(item, icons && icon != icons->Icons.end() ? icon->second : nullptr);
        if (contains(justPurchased, item.Id)) {
            view->MarkAsPurchased();
            _itemsForHide.push_back(view);
        }
        if (contains(newUnpurchased, item.Id)) {
            view->MarkAsNew();
            _itemsForAppear.push_back(view);
        }
        _clicks.push_back(
            view->ItemClicked.Subscribe(this, [](BuySceneItemListView* self, const auto& clicked, const auto& effect) {
                self->ItemClicked.Raise(clicked, effect);
            }));
        _buyViews.push_back(view);
    }
}

// Counts the gaps between rows, but none after the last: 3 rows of 100 with a spacing of 10 need 3
// * 110 - 10 = 320. The first row stands for all, so measure before its hide animation shrinks it.
float BuySceneItemListView::HeightOf(std::size_t rows) const {
    if (rows == 0 || _buyViews.empty()) {
        return 0;
    }
    const auto layout = _buyItemsContainer->Get<VerticalLayout>();
    const auto spacing = layout ? layout->Spacing : 0;
    return static_cast<float>(rows) * (_buyViews.front()->OwnTransform().SizeDelta().Y + spacing) - spacing;
}

Task<> BuySceneItemListView::HidePurchasedItemsAsync(CancellationToken token) {
    std::vector<Task<>> hiding;
    for (const auto& view : _itemsForHide) {
        hiding.push_back(view->HideAnimationAsync(token));
    }
    return WhenAll(std::move(hiding));
}

Task<> BuySceneItemListView::ShowNewItemsAsync(CancellationToken token) {
    std::vector<Task<>> showing;
    for (const auto& view : _itemsForAppear) {
        // The first row starts at once, and the others follow at 0.1 s, 0.2 s and so on by
        // default, without waiting for the row before to finish.
        if (!showing.empty()) {
            co_await Delay(_newItemShowStaggerDelaySeconds, token);
        }
        showing.push_back(view->ShowAnimationAsync(token));
    }
    co_await WhenAll(std::move(showing));
}

void BuySceneItemListView::HideAll() {
    for (const auto& view : _buyViews) {
        if (view) {
            // Nobody waits for these animations, so each one is bound to the life of its own row.
            Forget(view->HideAnimationAsync(view->LifetimeToken()));
        }
    }
}

}  // namespace Kavo::Features::Saga
