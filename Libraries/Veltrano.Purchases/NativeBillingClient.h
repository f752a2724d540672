#pragma once

#include "Libraries/Veltrano.Purchases/BillingConverters.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

struct BillingClientBuilderParameters {
    std::vector<BillingProgram> EnabledBillingPrograms;
    // The store's library connects by itself when the connection is lost.
    bool EnableAutoServiceReconnection = false;
};

// Google Play's store on a phone, through its billing library. Any thread may use it; answers come on the library's.
class NativeBillingClient final : public Object, public IBillingClient {
public:
    NativeBillingClient(Ref<IAndroidRuntime> android, BillingClientBuilderParameters parameters)
        : _android(std::move(android)), _parameters(std::move(parameters)) {}
    void Created() override;
    // For good.
    void Dispose() override;

    Event<PurchasesBillingResult>& PurchasesUpdated() override { return _purchasesUpdated; }
    GooglePlay::ConnectionState ConnectionState() const override { return _state; }
    Task<BillingResult> StartConnection() override;
    Task<PurchasesBillingResult> QueryPurchasesAsync(std::string productType) override;
    BillingResult LaunchBillingFlow(BillingFlowParams billingParameters) override;
    Task<AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) override;
    Task<ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) override;
    Task<QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                             std::string productType) override;

private:
    using Properties = std::vector<std::pair<std::string_view, JavaValue>>;

    void OnPurchasesUpdated(const std::vector<JavaValue>& arguments);
    void OnConnection(std::string_view method, const std::vector<JavaValue>& arguments);
    QueryProductDetailsResult OnProductDetails(const std::vector<JavaValue>& arguments);
    JavaObject FindProduct(const std::string& productId) const;
    JavaObject ClassOf(std::string_view name) const;
    // By a builder that the class gives.
    JavaObject Build(std::string_view className, const Properties& properties) const;

    const Ref<IAndroidRuntime> _android;
    const BillingClientBuilderParameters _parameters;
    JavaObject _activity;
    JavaObject _client;
    std::atomic<GooglePlay::ConnectionState> _state = GooglePlay::ConnectionState::Disconnected;
    Event<PurchasesBillingResult> _purchasesUpdated;
    mutable std::mutex _mutex;
    mutable OrderedMap<std::string, JavaObject> _classes;
    // What the store has described: a purchase needs its very objects.
    OrderedMap<std::string, JavaObject> _productDetails;
};

// The one billing client of the process, as long as it is open.
class GoogleBillingClient final : public Object {
public:
    explicit GoogleBillingClient(Ref<IAndroidRuntime> android) : _android(std::move(android)) {}

    // The parameters count only for a new one.
    Ref<IBillingClient> BillingClient(BillingClientBuilderParameters parameters);
    void Dispose() override;

private:
    const Ref<IAndroidRuntime> _android;
    Ref<NativeBillingClient> _client;
};

}  // namespace Veltrano::Purchases::GooglePlay
