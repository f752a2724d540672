#pragma once

#include "Libraries/Veltrano.Purchases/BillingListeners.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

struct BillingClientBuilderParameters {
    std::vector<BillingProgram> EnabledBillingPrograms;
    // Whether the billing library replaces a lost connection by itself.
    bool EnableAutoServiceReconnection = false;
};

// Google Play's store on a phone, through its billing library. Any thread may use it. Answers come on the library's own
// threads.
class NativeBillingClient final : public Object, public IBillingClient {
public:
    NativeBillingClient(Ref<IAndroidRuntime> android, BillingClientBuilderParameters parameters)
        : _android(std::move(android)), _parameters(std::move(parameters)) {}
    void Created() override;
    // Ends the connection and releases all Java objects. Later calls fail.
    void Dispose() override;
    // Closes the connection for good.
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

    // The Java objects of the billing library.
    struct Library {
        // Builds an object with the builder that its class provides.
        JavaObject Build(std::string_view className, const Properties& properties) const;

        JavaObject Client;
        JavaObject Activity;
        std::map<std::string_view, JavaObject> Classes;
    };

    // Throws an InvalidOperationError if the client is disposed.
    Ref<const Library> Held() const;
    // False if the client is closed, as that is final.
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
    // The store's descriptions of products, by product id. A purchase needs these very objects.
    OrderedMap<std::string, JavaObject> _productDetails;
};

// Shares one billing client in the whole process, as long as it is open.
class GoogleBillingClient final : public Object {
public:
    explicit GoogleBillingClient(Ref<IAndroidRuntime> android) : _android(std::move(android)) {}

    // The parameters are used only if a new client has to be made.
    Ref<IBillingClient> BillingClient(BillingClientBuilderParameters parameters);
    void Dispose() override;

private:
    const Ref<IAndroidRuntime> _android;
    Ref<NativeBillingClient> _client;
};

}  // namespace Veltrano::Purchases::GooglePlay
