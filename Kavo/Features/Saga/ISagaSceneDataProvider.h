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

// There is nothing to build yet.
class NoSagaScene final : public Object, public ISagaSceneDataProvider {
public:
    bool HasUnpurchasedItems() const override { return false; }
    int UnpurchasedItemsPriceInStars() const override { return 0; }
};

}  // namespace Kavo::Features::Saga
