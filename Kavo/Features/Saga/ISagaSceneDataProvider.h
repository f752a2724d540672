#pragma once

namespace Kavo::Features::Saga {

// What there is to build on the island that the player is at.
class ISagaSceneDataProvider {
public:
    virtual ~ISagaSceneDataProvider() = default;
    // False while there is no scene, and when everything on it is built.
    virtual bool HasUnpurchasedItems() const = 0;
    virtual int UnpurchasedItemsPriceInStars() const = 0;
};

}  // namespace Kavo::Features::Saga
