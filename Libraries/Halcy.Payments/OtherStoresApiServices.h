/*
 * Declares the clients for five payment services along with the data they send and receive. Four
 * clients extend UpdateTransactionApiService, which gets the address for updates from their
 * constructors; the Windows client rests on PaymentsApiBase and has an update call with its own
 * parameters. The structs are described with Boost.Describe, so that generic code can go through
 * their members by name.
 */
#pragma once

#include "Libraries/Halcy.Payments/UpdateTransactionApiService.h"

// Clients of the receipt services of stores that don't sell this game.
namespace Halcy::Payments {

namespace Ios {

// Adds the request for the player's id to the shared update call. Unlike the Android client, it
// offers this without an interface.
class IosPaymentsApiService final : public UpdateTransactionApiService {
public:
    IosPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService);
    Task<std::string> GetUuidAsync(CancellationToken token);

private:
    // Made once from the gateway's address, as the client doesn't keep that address itself.
    const std::string _uuidUrl;
};

}  // namespace Ios

namespace Amazon {

struct AmazonSubscriptions {
    std::vector<std::string> ReceiptIds;
};
// A new member must be listed here too, or code that goes through the description won't see it.
BOOST_DESCRIBE_STRUCT(AmazonSubscriptions, (), (ReceiptIds))

class AmazonPaymentsApiService final : public UpdateTransactionApiService {
public:
    AmazonPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService);
    Task<AmazonSubscriptions> GetUserSubscriptionAsync(CancellationToken token);

private:
    const std::string _subscriptionUrl;
};

}  // namespace Amazon

namespace Samsung {

// Needs nothing but the shared update call; only the address is its own.
class SamsungPaymentsApiService final : public UpdateTransactionApiService {
public:
    SamsungPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService);
};

}  // namespace Samsung

// Payments on the maker's own web page.
namespace EPayments {

// What callers get. The nested shape of the server's answer stays in the source file, and the
// token here is always one that the server sent.
struct KvarnToken {
    std::string AuthToken;
};

class EPaymentsApiService final : public UpdateTransactionApiService {
public:
    EPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService);
    // Fails with an InvalidApiResponseException if the answer has no token.
    Task<KvarnToken> GetKvarnTokenAsync(CancellationToken token);

private:
    const std::string _tokenUrl;
};

}  // namespace EPayments

namespace Windows {

// The body of an update. Each value is optional, so a caller can fill in just those it has.
struct WindowsUpdateTransactionParameters {
    std::optional<std::string> StoreIdKey;
    std::optional<std::string> PurchaseApiStoreIdKey;
    std::optional<std::int64_t> TransactionTicket;
    std::optional<std::string> ProductStoreId;
    std::optional<std::string> InAppOfferToken;
    std::optional<std::string> MarketTransactionId;
};
// This list decides what UpdateTransactionAsync sends: it goes through these members and derives
// the JSON names from theirs, so renaming one changes the request.
BOOST_DESCRIBE_STRUCT(WindowsUpdateTransactionParameters, (),
                      (StoreIdKey, PurchaseApiStoreIdKey, TransactionTicket, ProductStoreId, InAppOfferToken,
                       MarketTransactionId))

struct WindowsAccessToken {
    std::string AccessToken;
};
BOOST_DESCRIBE_STRUCT(WindowsAccessToken, (), (AccessToken))

struct WindowsSubscriptions {
    std::vector<std::string> StoreProductIds;
};
BOOST_DESCRIBE_STRUCT(WindowsSubscriptions, (), (StoreProductIds))

// This service sends its answers without the envelope.
class WindowsPaymentsApiService final : public PaymentsApiBase {
public:
    using PaymentsApiBase::PaymentsApiBase;
    Task<WindowsAccessToken> GetAccessTokenAsync(CancellationToken token);
    // Takes the parameters by value and writes them into the request before it returns, so the
    // caller may drop them while the task runs.
    Task<TransactionStatus> UpdateTransactionAsync(WindowsUpdateTransactionParameters parameters,
                                                   CancellationToken token);
    Task<WindowsSubscriptions> GetUserSubscriptionAsync(CancellationToken token);
};

}  // namespace Windows

}  // namespace Halcy::Payments
