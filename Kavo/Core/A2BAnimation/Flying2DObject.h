/*
 * Gives access to the rectangle and image of an item on the interface, and lets it be placed and
 * shown, through an interface that one component implements.
 */
#pragma once

#include "Engine/UI/Image.h"

namespace Kavo::Core {

// An item that flies over the interface.
class IFlying2DObject {
public:
    virtual ~IFlying2DObject() = default;
    virtual Handle<RectTransform> ItemRect() const = 0;
    virtual Handle<Image> ItemImage() const = 0;
    // Places the item and shows it.
    virtual void Initialize(Vector2 anchoredPosition, float scale) = 0;
};

class Flying2DObject : public Component, public IFlying2DObject {
public:
    Handle<RectTransform> ItemRect() const override { return &OwnTransform(); }
    Handle<Image> ItemImage() const override { return _image; }
    void Initialize(Vector2 anchoredPosition, float scale) override;

    void OnCreated() override;

private:
    // Not assigned by the methods here, only listed in the description below. While it is null,
    // OnCreated() reports an error.
    Handle<Image> _image;

    BOOST_DESCRIBE_CLASS(Flying2DObject, (Component), (), (), (_image))
};

}  // namespace Kavo::Core
