#pragma once

#include "Libraries/Veltrano.Purchases/BillingListeners.h"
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
    // Ends the connection, and lets go of all that it holds of Android's. Calls that follow fail.
    void Dispose() override;
    // For good.
    void EndConnection();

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

    // Android's side of it.
    struct Library {
        // By a builder that the class gives.
        JavaObject Build(std::string_view className, const Properties& properties) const;

        JavaObject Client;
        JavaObject Activity;
        std::map<std::string_view, JavaObject> Classes;
    };

    // Throws an InvalidOperationError once it is disposed.
    Ref<const Library> Held() const;
    // False if it is closed, which it stays.
    bool TrySetState(GooglePlay::ConnectionState state);
    void OnPurchasesUpdated(const std::vector<JavaValue>& arguments);
    BillingResult OnConnected(const std::vector<JavaValue>& arguments);
    void OnDisconnected() { TrySetState(GooglePlay::ConnectionState::Disconnected); }
    QueryProductDetailsResult OnProductDetails(const std::vector<JavaValue>& arguments);
    JavaObject FindProduct(const std::string& productId) const;

    const Ref<IAndroidRuntime> _android;
    const BillingClientBuilderParameters _parameters;
    std::atomic<GooglePlay::ConnectionState> _state = GooglePlay::ConnectionState::Disconnected;
    Event<PurchasesBillingResult> _purchasesUpdated;
    mutable std::mutex _mutex;
    Ref<const Library> _library;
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
