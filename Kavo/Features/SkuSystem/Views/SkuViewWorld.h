#pragma once

#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::SkuSystem {

// An item and its amount, in the world.
class SkuViewWorld : public Component {
public:
    Ref<const SkuIconSettings> IconSettings;
    bool ShouldFormatAmount = true;  // otherwise a plain number

    void OnCreated() override;
    void SetSku(const SkuItemDataModel& sku, const std::string& prefix);
    void ToggleAmountText(bool isShown) { _amountText->Owner().SetActive(isShown); }
    void ToggleShadow(bool isShown);

private:
    Handle<Label> _amountText;
    Handle<Image> _icon;
    Handle<Image> _iconShadow;  // may be empty

    BOOST_DESCRIBE_CLASS(SkuViewWorld, (Component), (IconSettings, ShouldFormatAmount), (),
                         (_amountText, _icon, _iconShadow))
};

}  // namespace Kavo::Features::SkuSystem
