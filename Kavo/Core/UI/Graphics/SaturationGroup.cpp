/*
 * Passes one saturation on to the graphics below each target, inactive ones included, and takes it
 * off again at 1.
 */
#include "Kavo/Core/UI/Graphics/SaturationGroup.h"

#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

COMPONENT(SaturationGroup);

void SaturationGroup::SetSaturation(float saturation) {
    // A value close to the last one ends here, so graphics added since then don't get it.
    if (NearlyEqual(std::exchange(_saturation, saturation), saturation)) {
        return;
    }
    for (const auto& target : Target) {
        if (!target) {
            continue;
        }
        for (const auto& graphic : target->AllInChildren<Graphic>(true)) {
            if (NearlyEqual(saturation, 1)) {
                graphic->Look.Remove("_Saturation");
            } else {
                graphic->Look.Set("_Saturation", saturation);
            }
        }
    }
}

}  // namespace Kavo::Core
