#pragma once

#include "Base/AsyncQueue.h"
#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// A component that plays its part on the overlay, and is gone with its object afterwards.
class IOverlayItem {
public:
    virtual ~IOverlayItem() = default;
    virtual Task<> AnimateAsync(CancellationToken token) = 0;
};

// Shows short-lived items above screens and popups. Each is made in its turn, all play at the same time, and one that
// fails costs only itself.
class IOverlaySystem {
public:
    // Makes the item below the given object.
    using ItemFactory = std::function<Handle<IOverlayItem>(SceneObject& parent)>;

    virtual ~IOverlaySystem() = default;
    // At a point in pixels. Waits for the overlay if that isn't there yet.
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

    // Served by the overlay's widget.
    AsyncQueue<OverlayItemRequest> Requests;
};

struct OverlaySystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
