#pragma once

#include "Base/AsyncQueue.h"
#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// A component that plays an animation on the overlay. Its object is destroyed afterwards.
class IOverlayItem {
public:
    virtual ~IOverlayItem() = default;
    virtual Task<> AnimateAsync(CancellationToken token) = 0;
};

// Shows short-lived items above screens and popups. They are made in the order of the calls, and all play at the same
// time. One that fails doesn't affect the others.
class IOverlaySystem {
public:
    // Makes the item below the given object.
    using ItemFactory = std::function<Handle<IOverlayItem>(SceneObject& parent)>;

    virtual ~IOverlaySystem() = default;
    // Shows the item at a point in pixels. It waits for the overlay if that isn't there yet.
    virtual void ShowOverlayItem(ItemFactory factory, Vector2 screenPosition) = 0;
};

struct OverlayItemRequest {
    IOverlaySystem::ItemFactory Factory;
    Vector2 ScreenPosition;
};

class OverlaySystem final : public Object, public IOverlaySystem {
public:
    void ShowOverlayItem(ItemFactory factory, Vector2 screenPosition) override {
        Requests.Push({std::move(factory), screenPosition});
    }
    void Dispose() override { Requests.Close(); }

    // The overlay's widget takes the requests from here.
    AsyncQueue<OverlayItemRequest> Requests;
};

struct OverlaySystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
