#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::SkuSystem {

// The bare picture of an item, as set in the template or by code. Unknown changes nothing.
class SkuIconView : public Component {
public:
    SkuId Sku = SkuId::Unknown;

    void SetSku(SkuId skuId);
    void OnCreated() override;

private:
    Handle<Image> _icon;

    BOOST_DESCRIBE_CLASS(SkuIconView, (Component), (Sku), (), (_icon))
};

// How a reward leaves where it lay. It is switched off afterwards.
class SkuReleaseFxView : public Component {
public:
    void SetSku(const SkuItemDataModel& sku);
    Task<> PlayAsync(CancellationToken token);

private:
    Handle<SceneObject> _holder;
    Handle<Image> _icon;
    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(SkuReleaseFxView, (Component), (), (), (_holder, _icon, _animation))
};

}  // namespace Kavo::Features::SkuSystem
