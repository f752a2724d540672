#pragma once

#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace Halcy::PersonalOffers {

using namespace Halcy::Api;

// The client of the service that makes each player his own offers and sells them.
class IPersonalOffersClient {
public:
    virtual ~IPersonalOffersClient() = default;
    // Opens a transaction for the offer and returns its ticket; empty if the service refuses.
    virtual Task<std::optional<std::int64_t>> PurchaseAsync(std::string offerId, std::int64_t attributeId,
                                                            std::optional<std::int32_t> transactionSourceTypeId,
                                                            std::optional<std::int32_t> chosenPaymentMethodId,
                                                            CancellationToken token) = 0;
};

class PersonalOffersClient final : public ApiServiceBase, public IPersonalOffersClient {
public:
    using ApiServiceBase::ApiServiceBase;
    Task<std::optional<std::int64_t>> PurchaseAsync(std::string offerId, std::int64_t attributeId,
                                                    std::optional<std::int32_t> transactionSourceTypeId,
                                                    std::optional<std::int32_t> chosenPaymentMethodId,
                                                    CancellationToken token) override;
};

}  // namespace Halcy::PersonalOffers
