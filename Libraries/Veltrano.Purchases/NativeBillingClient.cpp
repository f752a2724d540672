/*
 * Runs the billing library from native code by calling Java methods by name. Created builds the
 * Java client once and publishes it in _library. A request takes that library through Held, builds
 * a parameter object, passes it on with a listener and returns the listener's task, which the
 * store's callback finishes later. The connection state is an atomic of its own, in which Closed
 * is final, while _mutex guards _library and _productDetails. LaunchBillingFlow depends on an
 * earlier QueryProductDetailsAsync, whose callback stores the Java objects that a purchase has to
 * name.
 */
#include "Libraries/Veltrano.Purchases/NativeBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

using namespace BillingConverters;

// The classes of the billing library, in the order in which they are looked up. The last three belong to calls that
// aren't made yet.
static constexpr std::string_view ClassNames[] = {"QueryPurchasesParams",
                                                  "QueryProductDetailsParams",
                                                  "QueryProductDetailsParams$Product",
                                                  "BillingFlowParams",
                                                  "BillingFlowParams$SubscriptionUpdateParams",
                                                  "BillingFlowParams$ProductDetailsParams",
                                                  "AcknowledgePurchaseParams",
                                                  "ConsumeParams",
                                                  "GetBillingConfigParams",
                                                  "BillingProgramReportingDetailsParams",
                                                  "LaunchExternalLinkParams"};

// Holds the client weakly, because the store may call back at any time.
template <class TFunction>
static auto Weakly(NativeBillingClient* client, TFunction function) {
    return [weak = Weak<NativeBillingClient>(Self(client)), function](const auto&... arguments) {
        const auto self = weak.lock();
        using Result = std::invoke_result_t<TFunction, NativeBillingClient*, decltype(arguments)...>;
        // A void method is skipped if the client is gone. Another one still has to return
        // something, so a setup callback that comes too late completes its task with a default
        // BillingResult.
        if constexpr (std::is_void_v<Result>) {
            if (self) {
                std::invoke(function, self.get(), arguments...);
            }
        } else {
            return self ? std::invoke(function, self.get(), arguments...) : Result();
        }
    };
}

// Build("ConsumeParams", {{"setPurchaseToken", "t"}}) calls newBuilder, then setPurchaseToken with
// "t", then build. The setters' return values are dropped, so this relies on builders that change
// themselves. A class name that isn't in ClassNames makes at() throw std::out_of_range.
JavaObject NativeBillingClient::Library::Build(std::string_view className, const Properties& properties) const {
    const auto builder = Classes.at(className)->Call<JavaObject>("newBuilder");
    for (const auto& [setter, value] : properties) {
        builder->Call(setter, {value});
    }
    return builder->Call<JavaObject>("build");
}

// _library is assigned last, so an exception on the way leaves it null. The assignment takes no
// lock, which holds as long as no other thread has the client yet.
void NativeBillingClient::Created() {
    const AttachedThread attached(*_android);
    const auto library = std::make_shared<Library>();
    library->Activity = _android->CurrentActivity();
    const auto builder =
        _android->FindClass(BillingClassName("BillingClient"))
            ->Call<JavaObject>("newBuilder", {library->Activity->Call<JavaObject>("getApplicationContext")});
    builder->Call("setListener",
                  {_android->Implement(BillingClassName("PurchasesUpdatedListener"),
                                       [notify = Weakly(this, &NativeBillingClient::OnPurchasesUpdated)](
                                           std::string_view, const auto& arguments) { notify(arguments); })});
    // The library refuses to build a client without pending purchases, and wants them enabled at
    // least for one-time products.
    const auto pending =
        _android->FindClass(BillingClassName("PendingPurchasesParams"))->Call<JavaObject>("newBuilder");
    pending->Call("enableOneTimeProducts");
    builder->Call("enablePendingPurchases", {pending->Call<JavaObject>("build")});
    for (const auto program : _parameters.EnabledBillingPrograms) {
        builder->Call("enableBillingProgram", {static_cast<std::int32_t>(program)});
    }
    if (_parameters.EnableAutoServiceReconnection) {
        builder->Call("enableAutoServiceReconnection");
    }
    library->Client = builder->Call<JavaObject>("build");
    // The keys are views of string literals, so they stay valid. After this loop the map is read
    // but not changed, which lets threads share it without the lock.
    for (const auto name : ClassNames) {
        library->Classes[name] = _android->FindClass(BillingClassName(name));
    }
    _library = library;
}

// The caller gets its own reference. If Dispose runs on another thread right after this, the Java
// objects live on until the caller drops it, so a call that has begun can finish.
Ref<const NativeBillingClient::Library> NativeBillingClient::Held() const {
    const std::lock_guard lock(_mutex);
    if (!_library) {
        throw InvalidOperationError("The billing client is disposed.");
    }
    return _library;
}

// The exchange lets one caller through, as the next one reads Closed and does nothing. This is
// also why a second Dispose doesn't reach Held, which would throw once the library is gone. The
// state changes before the Java call, so callbacks during endConnection find the client closed.
void NativeBillingClient::EndConnection() {
    if (_state.exchange(ConnectionState::Closed) != ConnectionState::Closed) {
        const AttachedThread attached(*_android);
        Held()->Client->Call("endConnection");
    }
}

void NativeBillingClient::Dispose() {
    EndConnection();
    // Locals are destroyed in reverse order, so the Java objects taken out below are released
    // while this thread is still attached to the Java machine.
    const AttachedThread attached(*_android);
    std::unique_lock lock(_mutex);
    // Takes the objects out, so that they are released at the end, without the lock.
    const auto library = std::exchange(_library, nullptr);
    const auto productDetails = std::exchange(_productDetails, {});
    lock.unlock();
}

// A plain store could overwrite a Closed that another thread sets between the check and the write.
// When the exchange fails, current receives the newer value and is checked again: if Connected was
// read but Closed was set meanwhile, the loop ends and the result is false.
bool NativeBillingClient::TrySetState(GooglePlay::ConnectionState state) {
    auto current = _state.load();
    while (current != ConnectionState::Closed) {
        if (_state.compare_exchange_weak(current, state)) {
            return true;
        }
    }
    return false;
}

void NativeBillingClient::OnPurchasesUpdated(const std::vector<JavaValue>& arguments) {
    if (_state == ConnectionState::Closed || !_purchasesUpdated.HasHandlers()) {
        return;
    }
    PurchasesBillingResult update;
    try {
        update = ToPurchasesBillingResult(ObjectAt(arguments, 0), ObjectAt(arguments, 1));
    } catch (const std::exception& error) {
        // Reports an error, because a purchase may be waiting for this update.
        update.ResponseCode = BillingResponseCode::Error;
        update.DebugMessage = error.what();
    }
    _purchasesUpdated.RaiseReporting(update);
}

Task<BillingResult> NativeBillingClient::StartConnection() {
    // Connecting has to be set before the Java call. The answer may come at once on another
    // thread, and a later change here would replace its Connected.
    if (!TrySetState(ConnectionState::Connecting)) {
        return ReadyTask(BillingResult{BillingResponseCode::DeveloperError,
                                       "BillingClient ConnectionState.Closed. Create new instance to connect."});
    }
    const AttachedThread attached(*_android);
    const auto source = std::make_shared<CompletionSource<BillingResult>>();
    const auto listener = _android->Implement(BillingClassName("BillingClientStateListener"),
                                              [source, connected = Weakly(this, &NativeBillingClient::OnConnected),
                                               disconnected = Weakly(this, &NativeBillingClient::OnDisconnected)](
                                                  std::string_view method, const std::vector<JavaValue>& arguments) {
                                                  if (method == "onBillingSetupFinished") {
                                                      // The state is set first, as who awaits the task reads it.
                                                      CompleteWith(*source, [&] { return connected(arguments); });
                                                  } else if (method == "onBillingServiceDisconnected") {
                                                      disconnected();
                                                      // The connection was lost before it was established.
                                                      BillingResult lost;
                                                      lost.ResponseCode = BillingResponseCode::ServiceDisconnected;
                                                      // The same callback comes when an established
                                                      // connection breaks. The task is finished by then,
                                                      // so TryComplete changes nothing and just the state
                                                      // goes back to Disconnected.
                                                      source->TryComplete(std::move(lost));
                                                  }
                                              });
    // Held is inside the try too, so whichever of the two calls fails, the state doesn't stay at
    // Connecting. If the client was closed meanwhile, OnDisconnected leaves Closed in place.
    try {
        Held()->Client->Call("startConnection", {listener});
    } catch (...) {
        // The call has thrown, so the store won't answer.
        OnDisconnected();
        throw;
    }
    return source->Task();
}

// A refusal such as code 3, BillingUnavailable, gives Disconnected, from which StartConnection may
// be called again. The result of TrySetState is ignored: a client closed in the meantime stays
// closed, though the task still gets the store's answer. An answer that can't be read resets the
// state and fails the task.
BillingResult NativeBillingClient::OnConnected(const std::vector<JavaValue>& arguments) {
    try {
        auto result = ToBillingResult(ObjectAt(arguments, 0));
        TrySetState(result.IsOk() ? ConnectionState::Connected : ConnectionState::Disconnected);
        return result;
    } catch (...) {
        OnDisconnected();
        throw;
    }
}

// The listener has two ends: Object goes to the store, and Answer is the task that its callback
// finishes. The connection state isn't checked here.
Task<PurchasesBillingResult> NativeBillingClient::QueryPurchasesAsync(std::string productType) {
    const AttachedThread attached(*_android);
    const auto library = Held();
    const auto parameters = library->Build("QueryPurchasesParams", {{"setProductType", productType}});
    const auto listener = PurchasesResponseListener(*_android);
    library->Client->Call("queryPurchasesAsync", {parameters, listener.Object});
    return listener.Answer;
}

Task<QueryProductDetailsResult> NativeBillingClient::QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                              std::string productType) {
    const AttachedThread attached(*_android);
    const auto library = Held();
    const auto products = _android->New("java.util.ArrayList");
    for (const auto& productId : productIds) {
        products->Call("add", {library->Build("QueryProductDetailsParams$Product",
                                              {{"setProductId", productId}, {"setProductType", productType}})});
    }
    // Goes through OnProductDetails, because the client has to keep the Java objects besides the
    // converted result. If the client is gone when the answer comes, the task gets a default
    // result.
    const auto listener = AwaitAnswer(*_android, BillingClassName("ProductDetailsResponseListener"),
                                      "onProductDetailsResponse", Weakly(this, &NativeBillingClient::OnProductDetails));
    library->Client->Call(
        "queryProductDetailsAsync",
        {library->Build("QueryProductDetailsParams", {{"setProductList", products}}), listener.Object});
    return listener.Answer;
}

QueryProductDetailsResult NativeBillingClient::OnProductDetails(const std::vector<JavaValue>& arguments) {
    auto [result, objects] = ToQueryProductDetailsResult(ObjectAt(arguments, 0), ObjectAt(arguments, 1));
    // Holds the replaced objects until the lock is released.
    std::vector<JavaObject> replaced;
    const std::lock_guard lock(_mutex);
    for (const auto& [productId, object] : objects) {
        // An answer may arrive after Dispose. Storing its objects then would keep them alive in a
        // client that has already released the others.
        if (_library) {
            // For a known id the old object is pushed, for a new one a null. Products that this
            // answer doesn't name stay, so the results of several queries add up.
            replaced.push_back(std::exchange(_productDetails[productId], object));
        }
    }
    return result;
}

// Returns a copy of the reference, which stays valid if a later query replaces the entry. Null
// means that the client holds no description of the product.
JavaObject NativeBillingClient::FindProduct(const std::string& productId) const {
    const std::lock_guard lock(_mutex);
    const auto product = _productDetails.find(productId);
    return product == _productDetails.end() ? nullptr : product->second;
}

BillingResult NativeBillingClient::LaunchBillingFlow(BillingFlowParams billingParameters) {
    const AttachedThread attached(*_android);
    const auto library = Held();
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
        // A token given by the caller goes to every product in the list. Without it, a
        // subscription takes its first offer, and a one-time product gets no token.
        if (billingParameters.OfferToken) {
            productProperties.emplace_back("setOfferToken", *billingParameters.OfferToken);
        } else if (isSubscription) {
            if (product.SubscriptionOfferDetailsList.empty()) {
                throw ArgumentError("billingParameters", "The subscription " + product.ProductId + " has no offer.");
            }
            productProperties.emplace_back("setOfferToken", product.SubscriptionOfferDetailsList.front().OfferToken);
        }
        products->Call("add", {library->Build("BillingFlowParams$ProductDetailsParams", productProperties)});
    }
    properties.emplace_back("setProductDetailsParamsList", products);
    // The update replaces an old subscription by a new one, so it is dropped if the list holds
    // one-time products alone.
    if (const auto& update = billingParameters.SubscriptionUpdateParameters; update && hasSubscription) {
        properties.emplace_back("setSubscriptionUpdateParams",
                                library->Build("BillingFlowParams$SubscriptionUpdateParams",
                                               {{"setOldPurchaseToken", update->OldPurchaseToken},
                                                {"setSubscriptionReplacementMode",
                                                 static_cast<std::int32_t>(update->SubscriptionReplacementMode)}}));
    }
    return ToBillingResult(library->Client->Call<JavaObject>(
        "launchBillingFlow", {library->Activity, library->Build("BillingFlowParams", properties)}));
}

Task<AcknowledgePurchaseResult> NativeBillingClient::AcknowledgePurchase(std::string purchaseToken) {
    const AttachedThread attached(*_android);
    const auto library = Held();
    const auto parameters = library->Build("AcknowledgePurchaseParams", {{"setPurchaseToken", purchaseToken}});
    const auto listener = AcknowledgePurchaseResponseListener(*_android);
    library->Client->Call("acknowledgePurchase", {parameters, listener.Object});
    return listener.Answer;
}

Task<ConsumePurchaseResult> NativeBillingClient::ConsumeAsync(std::string purchaseToken) {
    const AttachedThread attached(*_android);
    const auto library = Held();
    const auto parameters = library->Build("ConsumeParams", {{"setPurchaseToken", purchaseToken}});
    const auto listener = ConsumeResponseListener(*_android);
    library->Client->Call("consumeAsync", {parameters, listener.Object});
    return listener.Answer;
}

Ref<IBillingClient> GoogleBillingClient::BillingClient(BillingClientBuilderParameters parameters) {
    // Closed is final, so a closed client has to be replaced. Make finishes before the assignment,
    // so if it throws, _client is unchanged and the next call tries again.
    if (!_client || _client->ConnectionState() == ConnectionState::Closed) {
        _client = Make<NativeBillingClient>(_android, std::move(parameters));
    }
    return _client;
}

void GoogleBillingClient::Dispose() {
    // The field is emptied first, so the next BillingClient call makes a new client even if
    // Dispose throws. Whoever still holds the old client finds it disposed.
    if (const auto client = std::exchange(_client, nullptr)) {
        client->Dispose();
    }
}

}  // namespace Veltrano::Purchases::GooglePlay
