#pragma once

#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace Halcy::PersonalOffers {

using namespace Halcy::Api;

// The service that makes each player offers of his own, and sells them.
class IPersonalOffersClient {
public:
    virtual ~IPersonalOffersClient() = default;
    // The ticket of the transaction that this opens; empty if it doesn't.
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
