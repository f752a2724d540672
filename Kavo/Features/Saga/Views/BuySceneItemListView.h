#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Features/Saga/Views/BuySceneItemView.h"

namespace Kavo::Features::Saga {

// Pictures of the things of one island, by their ids.
struct BuySceneItemIcons {
    OrderedMap<std::string, Ref<const Picture>> Icons;
};
BOOST_DESCRIBE_STRUCT(BuySceneItemIcons, (), (Icons))

// Lists what the player can buy, a row each. It is filled only once.
class BuySceneItemListView : public Component {
public:
    Event<SagaItemData, BuySceneItemEffectData> ItemClicked;

    // Rows in `justPurchased` leave with HidePurchasedItemsAsync(), and those in `newUnpurchased` come with
    // ShowNewItemsAsync().
    void Initialize(const std::vector<SagaItemData>& items, const std::vector<std::string>& justPurchased,
                    const std::vector<std::string>& newUnpurchased, const Ref<const BuySceneItemIcons>& icons);
    float HeightOf(std::size_t rows) const;
    Task<> HidePurchasedItemsAsync(CancellationToken token);
    // Shows the new rows one after the other.
    Task<> ShowNewItemsAsync(CancellationToken token);
    // Starts to hide all rows, and doesn't wait for them.
    void HideAll();

private:
    Handle<SceneObject> _buyItemsContainer;
    Template<BuySceneItemView> _buyViewPrefab;
    float _newItemShowStaggerDelaySeconds = 0.1f;
    std::vector<Handle<BuySceneItemView>> _buyViews;
    std::vector<Handle<BuySceneItemView>> _itemsForHide;
    std::vector<Handle<BuySceneItemView>> _itemsForAppear;
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(BuySceneItemListView, (Component), (), (),
                         (_buyItemsContainer, _buyViewPrefab, _newItemShowStaggerDelaySeconds))
};

}  // namespace Kavo::Features::Saga
