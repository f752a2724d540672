#pragma once

#include "Kavo/Core/FeatureManager/IFeatureEligibilityService.h"
#include "Kavo/Features/Payments/IProductPriceService.h"
#include "Kavo/Features/Store/StoreFeature.h"

namespace Kavo::Features::Store {

// What prices look like. Until the app store has told its own, they are in dollars.
class IStorePriceFormatter {
public:
    virtual ~IStorePriceFormatter() = default;
    // Raised when prices may look different, so that they have to be asked for again.
    virtual Event<>& LabelsChanged() = 0;
    virtual std::string FormatPrice(const StoreCostDataModel& cost) const = 0;
    // Empty if there is no old price to show.
    virtual std::string FormatOldPrice(const StoreCostDataModel& cost) const = 0;
};

class StorePriceFormatter final : public Object, public IStorePriceFormatter {
public:
    explicit StorePriceFormatter(Ref<Payments::IProductPriceService> prices) : _prices(std::move(prices)) {}

    Event<>& LabelsChanged() override { return _prices->ProductsFetched(); }
    std::string FormatPrice(const StoreCostDataModel& cost) const override;
    std::string FormatOldPrice(const StoreCostDataModel& cost) const override;

private:
    Ref<Payments::IProductPriceService> _prices;
};

// Asks the app store for the prices before anybody wants to see them.
class StorePricePrewarmer final : public ControllerWithResultBase<> {
public:
    StorePricePrewarmer(Ref<StoreFeatureConfiguration> config, Ref<IFeatureEligibilityService> eligibility,
                        Ref<Payments::IProductPriceService> prices)
        : _config(std::move(config)), _eligibility(std::move(eligibility)), _prices(std::move(prices)) {}

private:
    void OnStart() override;
    void Prewarm();

    Ref<StoreFeatureConfiguration> _config;
    Ref<IFeatureEligibilityService> _eligibility;
    Ref<Payments::IProductPriceService> _prices;
};

}  // namespace Kavo::Features::Store
