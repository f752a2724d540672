#include "Libraries/Veltrano.Purchases/NativeBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

using namespace BillingConverters;

static std::string NameOf(std::string_view type) {
    return std::string("com.android.billingclient.api.").append(type);
}

// Its callbacks come whenever the store likes.
template <class TFunction>
static auto Weakly(NativeBillingClient* client, TFunction function) {
    return [weak = Weak<NativeBillingClient>(Self(client)), function](const auto&... arguments) {
        const auto self = weak.lock();
        using Result = std::invoke_result_t<TFunction, NativeBillingClient*, decltype(arguments)...>;
        if constexpr (std::is_void_v<Result>) {
            if (self) {
                std::invoke(function, self.get(), arguments...);
            }
        } else {
            return self ? std::invoke(function, self.get(), arguments...) : Result();
        }
    };
}

JavaObject NativeBillingClient::Build(std::string_view className, const Properties& properties) const {
    const auto builder = ClassOf(className)->Call<JavaObject>("newBuilder");
    for (const auto& [setter, value] : properties) {
        builder->Call(setter, {value});
    }
    return builder->Call<JavaObject>("build");
}

JavaObject NativeBillingClient::ClassOf(std::string_view name) const {
    const std::lock_guard lock(_mutex);
    auto& found = _classes[std::string(name)];
    if (!found) {
        found = _android->FindClass(NameOf(name));
    }
    return found;
}

void NativeBillingClient::Created() {
    const AttachedThread attached(*_android);
    _activity = _android->CurrentActivity();
    const auto builder = _android->FindClass(NameOf("BillingClient"))
                             ->Call<JavaObject>("newBuilder", {_activity->Call<JavaObject>("getApplicationContext")});
    builder->Call("setListener",
                  {_android->Implement(NameOf("PurchasesUpdatedListener"),
                                       [notify = Weakly(this, &NativeBillingClient::OnPurchasesUpdated)](
                                           std::string_view, const auto& arguments) { notify(arguments); })});
    const auto pending = _android->FindClass(NameOf("PendingPurchasesParams"))->Call<JavaObject>("newBuilder");
    pending->Call("enableOneTimeProducts");
    builder->Call("enablePendingPurchases", {pending->Call<JavaObject>("build")});
    for (const auto program : _parameters.EnabledBillingPrograms) {
        builder->Call("enableBillingProgram", {static_cast<std::int32_t>(program)});
    }
    if (_parameters.EnableAutoServiceReconnection) {
        builder->Call("enableAutoServiceReconnection");
    }
    _client = builder->Call<JavaObject>("build");
}

void NativeBillingClient::Dispose() {
    if (_state.exchange(ConnectionState::Closed) != ConnectionState::Closed) {
        const AttachedThread attached(*_android);
        _client->Call("endConnection");
    }
}

void NativeBillingClient::OnPurchasesUpdated(const std::vector<JavaValue>& arguments) {
    if (_state != ConnectionState::Closed && _purchasesUpdated.HasHandlers()) {
        _purchasesUpdated.RaiseReporting(ToPurchasesBillingResult(ObjectAt(arguments, 0), ObjectAt(arguments, 1)));
    }
}

Task<BillingResult> NativeBillingClient::StartConnection() {
    if (_state == ConnectionState::Closed) {
        return ReadyTask(BillingResult{BillingResponseCode::DeveloperError,
                                       "BillingClient ConnectionState.Closed. Create new instance to connect."});
    }
    const AttachedThread attached(*_android);
    _state = ConnectionState::Connecting;
    const auto source = std::make_shared<CompletionSource<BillingResult>>();
    const auto listener = _android->Implement(NameOf("BillingClientStateListener"),
                                              [source, notify = Weakly(this, &NativeBillingClient::OnConnection)](
                                                  std::string_view method, const std::vector<JavaValue>& arguments) {
                                                  // The state first: who waits looks at it.
                                                  notify(method, arguments);
                                                  if (method == "onBillingSetupFinished") {
                                                      source->TryComplete(ToBillingResult(ObjectAt(arguments, 0)));
                                                  }
                                              });
    _client->Call("startConnection", {listener});
    return source->Task();
}

void NativeBillingClient::OnConnection(std::string_view method, const std::vector<JavaValue>& arguments) {
    const auto isConnected = method == "onBillingSetupFinished" && ToBillingResult(ObjectAt(arguments, 0)).IsOk();
    // What is closed stays so.
    auto current = _state.load();
    while (current != ConnectionState::Closed &&
           !_state.compare_exchange_weak(current,
                                         isConnected ? ConnectionState::Connected : ConnectionState::Disconnected)) {
    }
}

Task<PurchasesBillingResult> NativeBillingClient::QueryPurchasesAsync(std::string productType) {
    const AttachedThread attached(*_android);
    const auto parameters = Build("QueryPurchasesParams", {{"setProductType", productType}});
    const auto listener =
        AwaitAnswer(*_android, NameOf("PurchasesResponseListener"), "onQueryPurchasesResponse",
                    [](const std::vector<JavaValue>& arguments) {
                        return ToPurchasesBillingResult(ObjectAt(arguments, 0), ObjectAt(arguments, 1));
                    });
    _client->Call("queryPurchasesAsync", {parameters, listener.Object});
    return listener.Answer;
}

Task<QueryProductDetailsResult> NativeBillingClient::QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                              std::string productType) {
    const AttachedThread attached(*_android);
    const auto products = _android->New("java.util.ArrayList");
    for (const auto& productId : productIds) {
        products->Call("add", {Build("QueryProductDetailsParams$Product",
                                     {{"setProductId", productId}, {"setProductType", productType}})});
    }
    const auto listener = AwaitAnswer(*_android, NameOf("ProductDetailsResponseListener"), "onProductDetailsResponse",
                                      Weakly(this, &NativeBillingClient::OnProductDetails));
    _client->Call("queryProductDetailsAsync",
                  {Build("QueryProductDetailsParams", {{"setProductList", products}}), listener.Object});
    return listener.Answer;
}

QueryProductDetailsResult NativeBillingClient::OnProductDetails(const std::vector<JavaValue>& arguments) {
    auto [result, objects] = ToQueryProductDetailsResult(ObjectAt(arguments, 0), ObjectAt(arguments, 1));
    const std::lock_guard lock(_mutex);
    for (const auto& [productId, object] : objects) {
        _productDetails[productId] = object;
    }
    return result;
}

JavaObject NativeBillingClient::FindProduct(const std::string& productId) const {
    const std::lock_guard lock(_mutex);
    const auto product = _productDetails.find(productId);
    return product == _productDetails.end() ? nullptr : product->second;
}

BillingResult NativeBillingClient::LaunchBillingFlow(BillingFlowParams billingParameters) {
    const AttachedThread attached(*_android);
    Properties properties;
    const auto& [account, profile] = billingParameters.AccountIdentifiers;
    if (!account.empty()) {
        properties.emplace_back("setObfuscatedAccountId", account);
    }
    if (!profile.empty()) {
        properties.emplace_back("setObfuscatedProfileId", profile);
    }
    const auto products = _android->New("java.util.ArrayList");
    bool hasSubscription = false;
    for (const auto& product : billingParameters.ProductDetails) {
        const auto details = FindProduct(product.ProductId);
        if (!details) {
            return {BillingResponseCode::ItemUnavailable,
                    "No product details was found for productId=" + product.ProductId +
                        ", ensure it is in available products list from QueryProductDetailsAsync call."};
        }
        const auto isSubscription = product.ProductType == SubscriptionProduct;
        hasSubscription |= isSubscription;
        Properties productProperties = {{"setProductDetails", details}};
        if (billingParameters.OfferToken) {
            productProperties.emplace_back("setOfferToken", *billingParameters.OfferToken);
        } else if (isSubscription) {
            if (product.SubscriptionOfferDetailsList.empty()) {
                throw ArgumentError("billingParameters", "The subscription " + product.ProductId + " has no offer.");
            }
            productProperties.emplace_back("setOfferToken", product.SubscriptionOfferDetailsList.front().OfferToken);
        }
        products->Call("add", {Build("BillingFlowParams$ProductDetailsParams", productProperties)});
    }
    properties.emplace_back("setProductDetailsParamsList", products);
    if (const auto& update = billingParameters.SubscriptionUpdateParameters; update && hasSubscription) {
        properties.emplace_back("setSubscriptionUpdateParams",
                                Build("BillingFlowParams$SubscriptionUpdateParams",
                                      {{"setOldPurchaseToken", update->OldPurchaseToken},
                                       {"setSubscriptionReplacementMode",
                                        static_cast<std::int32_t>(update->SubscriptionReplacementMode)}}));
    }
    return ToBillingResult(
        _client->Call<JavaObject>("launchBillingFlow", {_activity, Build("BillingFlowParams", properties)}));
}

Task<AcknowledgePurchaseResult> NativeBillingClient::AcknowledgePurchase(std::string purchaseToken) {
    const AttachedThread attached(*_android);
    const auto listener = AwaitAnswer(
        *_android, NameOf("AcknowledgePurchaseResponseListener"), "onAcknowledgePurchaseResponse",
        [](const std::vector<JavaValue>& arguments) { return ToAcknowledgePurchasesResult(ObjectAt(arguments, 0)); });
    _client->Call("acknowledgePurchase",
                  {Build("AcknowledgePurchaseParams", {{"setPurchaseToken", purchaseToken}}), listener.Object});
    return listener.Answer;
}

Task<ConsumePurchaseResult> NativeBillingClient::ConsumeAsync(std::string purchaseToken) {
    const AttachedThread attached(*_android);
    const auto listener = AwaitAnswer(*_android, NameOf("ConsumeResponseListener"), "onConsumeResponse",
                                      [](const std::vector<JavaValue>& arguments) {
                                          const auto* token = std::get_if<std::string>(&arguments.at(1));
                                          return ToConsumePurchasesResult(ObjectAt(arguments, 0), token ? *token : "");
                                      });
    _client->Call("consumeAsync", {Build("ConsumeParams", {{"setPurchaseToken", purchaseToken}}), listener.Object});
    return listener.Answer;
}

Ref<IBillingClient> GoogleBillingClient::BillingClient(BillingClientBuilderParameters parameters) {
    if (!_client || _client->ConnectionState() == ConnectionState::Closed) {
        _client = Make<NativeBillingClient>(_android, std::move(parameters));
    }
    return _client;
}

void GoogleBillingClient::Dispose() {
    if (_client) {
        _client->Dispose();
    }
}

}  // namespace Veltrano::Purchases::GooglePlay
