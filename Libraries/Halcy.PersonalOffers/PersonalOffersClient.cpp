/*
 * Buys an offer with a POST whose arguments all travel in the URL, and reads the ticket from the
 * answer's text.
 */
#include "Libraries/Halcy.PersonalOffers/PersonalOffersClient.h"

#include "Base/Uri.h"

namespace Halcy::PersonalOffers {

Task<std::optional<std::int64_t>> PersonalOffersClient::PurchaseAsync(
    std::string offerId, std::int64_t attributeId, std::optional<std::int32_t> transactionSourceTypeId,
    std::optional<std::int32_t> chosenPaymentMethodId, CancellationToken token) {
    // Only the check trims; the id is sent as it was given.
    if (Text::Trim(offerId).empty()) {
        throw ArgumentError("offerId", "Missing required parameter 'offerId' when calling Purchase");
    }
    auto request = Request("POST", "/OffersService/public/v3/purchase");
    request.Url += "?offerId=" + Uri::Encode(offerId) + "&attributeId=" + Text::From(attributeId);
    // Left out if empty. With offer "x", attribute 7 and only payment method 20, the query is
    // "?offerId=x&attributeId=7&chosenPaymentMethodId=20".
    if (transactionSourceTypeId) {
        request.Url += "&transactionSourceTypeId=" + Text::From(*transactionSourceTypeId);
    }
    if (chosenPaymentMethodId) {
        request.Url += "&chosenPaymentMethodId=" + Text::From(*chosenPaymentMethodId);
    }
    // Copied first, because the request is moved away in the call that also needs the URL.
    auto url = request.Url;
    auto response = co_await WrapWithApiExceptionsAsync(
        HttpService()->GetStringResponseAsync(std::move(request), std::move(token)), std::move(url));
    // This service answers with 200, 201 or 204.
    if (response.StatusCode == 201 || response.StatusCode == 204) {
        // Makes the three codes look alike to the parser.
        response.StatusCode = 200;
    }
    co_return ParseStringResponse<std::int64_t>(response);
}

}  // namespace Halcy::PersonalOffers
