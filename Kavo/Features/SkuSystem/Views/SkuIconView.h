#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/UI/Image.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::SkuSystem {

// The bare picture of an item, as set in the template or by code. Unknown changes nothing.
class SkuIconView : public Component {
public:
    Ref<const SkuIconSettings> IconSettings;
    SkuId Sku = SkuId::Unknown;

    void SetSku(SkuId skuId);
    void OnCreated() override;

private:
    Handle<Image> _icon;

    BOOST_DESCRIBE_CLASS(SkuIconView, (Component), (IconSettings, Sku), (), (_icon))
};

// Plays how a reward leaves the place where it lay, and is switched off afterwards.
class SkuReleaseFxView : public Component {
public:
    Ref<const SkuIconSettings> IconSettings;

    void SetSku(const SkuItemDataModel& sku);
    Task<> PlayAsync(CancellationToken token);
    void OnCreated() override;

private:
    Handle<SceneObject> _holder;
    Handle<Image> _icon;
    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(SkuReleaseFxView, (Component), (IconSettings), (), (_holder, _icon, _animation))
};

}  // namespace Kavo::Features::SkuSystem
