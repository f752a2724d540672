#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Features/Payments/PurchaseSimulationSwitch.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Kavo::Features::Payments {

namespace GooglePlay = Veltrano::Purchases::GooglePlay;

enum class StoreSheetAnswer : std::uint8_t { Buy, PayLater, Cancel };

class StoreSheetView : public Component {
public:
    void Show(const GooglePlay::ProductDetails& product);
    Task<StoreSheetAnswer> NextAnswer(CancellationToken token);

private:
    Handle<Label> _product;
    Handle<Label> _price;
    Handle<Button> _buyButton;
    Handle<Button> _payLaterButton;
    Handle<Button> _closeButton;

    BOOST_DESCRIBE_CLASS(StoreSheetView, (Component), (), (),
                         (_product, _price, _buyButton, _payLaterButton, _closeButton))
};

// This machine has no store. So a sheet over everything asks whether the player pays, pays later or cancels, and no
// money is moved. What he bought is remembered until it is consumed, as long as this device's folder lasts; what he
// pays later is paid after half a minute.
//
// It sells whatever has a price at the end of its name, in cents: "kavo.coins_20000.499" is "coins 20000" for $4.99.
class DialogStore final : public Object, public GooglePlay::IBillingClient {
public:
    static constexpr auto PaymentDelay = Seconds(30);

    DialogStore(Ref<PurchaseSimulationSwitch> simulation, Ref<IClock> clock)
        : _simulation(std::move(simulation)), _clock(std::move(clock)) {}
    void Dispose() override;

    Event<GooglePlay::PurchasesBillingResult>& PurchasesUpdated() override { return _purchasesUpdated; }
    GooglePlay::ConnectionState ConnectionState() const override { return _state; }
    Task<GooglePlay::BillingResult> StartConnection() override;
    Task<GooglePlay::PurchasesBillingResult> QueryPurchasesAsync(std::string productType) override;
    GooglePlay::BillingResult LaunchBillingFlow(GooglePlay::BillingFlowParams billingParameters) override;
    Task<GooglePlay::AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) override;
    Task<GooglePlay::ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) override;
    Task<GooglePlay::QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                         std::string productType) override;

private:
    struct Receipt;

    Task<> SellAsync(GooglePlay::BillingFlowParams flow, CancellationToken token);
    Task<GooglePlay::PurchasesBillingResult> TrySellAsync(GooglePlay::BillingFlowParams flow, CancellationToken token);
    Task<StoreSheetAnswer> AskAsync(GooglePlay::ProductDetails product, CancellationToken token) const;
    GooglePlay::Purchase ToPurchase(const Receipt& receipt) const;
    static std::vector<Receipt> ReadReceipts();
    static void WriteReceipts(const std::vector<Receipt>& receipts);

    const Ref<PurchaseSimulationSwitch> _simulation;
    const Ref<IClock> _clock;
    GooglePlay::ConnectionState _state = GooglePlay::ConnectionState::Disconnected;
    CancellationSource _lifetime;
    Event<GooglePlay::PurchasesBillingResult> _purchasesUpdated;
};

}  // namespace Kavo::Features::Payments
