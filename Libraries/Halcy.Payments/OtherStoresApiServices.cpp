/*
 * Builds the requests for five payment services and reads their answers. Four of the clients hand
 * their update address to the shared base class and add calls of their own where they need them.
 * The Windows client builds its update call itself. The answers read here have no result envelope,
 * so they go through GetAnswerAsync or Parse and not through GetResultAsync.
 */
#include "Libraries/Halcy.Payments/OtherStoresApiServices.h"

#include "Libraries/Halcy.Payments/UuidDto.h"

namespace Halcy::Payments {

namespace Configuration = PaymentsServicesConfiguration;

namespace Ios {

// The two addresses differ in their root: updates go below the gateway's own path, while the id is
// asked for directly on its host.
IosPaymentsApiService::IosPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
    : UpdateTransactionApiService(Configuration::GetAppleUpdateTransactionServiceUrl(gatewayUrl),
                                  std::move(httpService)),
      _uuidUrl(Configuration::OnHostOf(gatewayUrl, "/ios/public/init/getUuid")) {}

Task<std::string> IosPaymentsApiService::GetUuidAsync(CancellationToken token) {
    co_return (co_await GetAnswerAsync<UuidDto>(Get(_uuidUrl), std::move(token))).Uuid;
}

}  // namespace Ios

namespace Amazon {

AmazonPaymentsApiService::AmazonPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
    : UpdateTransactionApiService(Configuration::GetAmazonUpdateTransactionServiceUrl(gatewayUrl), httpService),
      _subscriptionUrl(Configuration::CombineUrl(gatewayUrl, "amazon-api/public/user-subscription")) {}

// Isn't a coroutine: the request is complete before the task is returned, and failures to send or
// parse it come out of that task.
Task<AmazonSubscriptions> AmazonPaymentsApiService::GetUserSubscriptionAsync(CancellationToken token) {
    return GetAnswerAsync<AmazonSubscriptions>(Get(_subscriptionUrl), std::move(token));
}

}  // namespace Amazon

namespace Samsung {

// OnHostOf replaces the gateway's path, so this service is found on the same host, whatever path
// the gateway has.
SamsungPaymentsApiService::SamsungPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
    : UpdateTransactionApiService(Configuration::OnHostOf(gatewayUrl, "/samsung-payments/public/transaction"),
                                  std::move(httpService)) {}

}  // namespace Samsung

namespace EPayments {

namespace {

struct KvarnTokenResponseResultDto {
    // Optional, so that a missing token can be told from one that was sent.
    std::optional<std::string> AuthToken;
};
BOOST_DESCRIBE_STRUCT(KvarnTokenResponseResultDto, (), (AuthToken))

struct KvarnTokenResponseDto {
    KvarnTokenResponseResultDto Result;
};
BOOST_DESCRIBE_STRUCT(KvarnTokenResponseDto, (), (Result))

}  // namespace

EPaymentsApiService::EPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
    : UpdateTransactionApiService(Configuration::GetKvarnUpdateTransactionServiceUrl(gatewayUrl),
                                  std::move(httpService)),
      _tokenUrl(Configuration::CombineUrl(gatewayUrl, "epayments-api/public/kvarn-token")) {}

Task<KvarnToken> EPaymentsApiService::GetKvarnTokenAsync(CancellationToken token) {
    // The whole response is kept, not just the parsed answer, because the exception below reports
    // it.
    const auto response = co_await GetResponseAsync(Post(_tokenUrl), std::move(token));
    auto answer = Parse<KvarnTokenResponseDto>(response);
    // Parse only makes sure that there is an answer. The token lies one level deeper and needs its
    // own check before it is moved out.
    if (!answer.Result.AuthToken) {
        throw InvalidApiResponseException(response, "Invalid response Data");
    }
    co_return KvarnToken{std::move(*answer.Result.AuthToken)};
}

}  // namespace EPayments

namespace Windows {

Task<WindowsAccessToken> WindowsPaymentsApiService::GetAccessTokenAsync(CancellationToken token) {
    return GetAnswerAsync<WindowsAccessToken>(Get(CompleteUrl("windows-payments/public/access-token")),
                                              std::move(token));
}

Task<TransactionStatus> WindowsPaymentsApiService::UpdateTransactionAsync(WindowsUpdateTransactionParameters parameters,
                                                                          CancellationToken token) {
    OrderedMap<std::string, JsonValue> body;
    // The body is built from the described members, so a member added to that description is sent
    // as well. The names are changed to camel case, StoreIdKey to storeIdKey, which is why the
    // struct isn't passed to PostJson directly.
    for (const auto& member : Described::Of<WindowsUpdateTransactionParameters>().Members) {
        body[Text::CamelCase(member.Name)] = member.Get(&parameters);
    }
    auto url = CompleteUrl("windows-payments/public/transaction/update");
    // The version goes into the query and not into the body. The "?" is added by hand, so the
    // address above must not have a query yet.
    url += "?" + EncodeFields({{"apiVersion", ApiVersions::V3}});
    // PostJson writes the body to text at once, so the task doesn't depend on the local map or on
    // the parameters.
    return GetAnswerAsync<TransactionStatus>(PostJson(std::move(url), body), std::move(token));
}

// The answer is read straight into the struct; an answer that can't be read fails the task instead
// of giving an empty list.
Task<WindowsSubscriptions> WindowsPaymentsApiService::GetUserSubscriptionAsync(CancellationToken token) {
    return GetAnswerAsync<WindowsSubscriptions>(Get(CompleteUrl("windows-payments/public/user-subscription")),
                                                std::move(token));
}

}  // namespace Windows

}  // namespace Halcy::Payments
