#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Features::Payments {

// What a product is paid with. The numbers are those of the configurations.
enum class CurrencyType : std::int32_t { USD = 0, RV = 1, Free = 2, Internal = 3 };
BOOST_DESCRIBE_ENUM(CurrencyType, USD, RV, Free, Internal)

// How money is paid.
enum class PaymentMethod : std::int32_t { Store = 0, Dtc = 1, Kvarn = 2 };
BOOST_DESCRIBE_ENUM(PaymentMethod, Store, Dtc, Kvarn)

// Who serves a purchase: the phone's store, or the maker's internal purchase service. This build has no others.
enum class PaymentChannel : std::int32_t { Store = 0, Ips = 1, Dtc = 2, Kvarn = 3 };
BOOST_DESCRIBE_ENUM(PaymentChannel, Store, Ips, Dtc, Kvarn)

// What to buy. The server has to know it by its page attribute or by its page.
struct PurchaseData {
    // As the store knows it.
    std::string ProductName;
    std::int64_t PageAttributeId = 0;
    std::string PageId;
    CurrencyType Currency = CurrencyType::USD;
    PaymentMethod Method = PaymentMethod::Store;
    std::optional<std::int64_t> TransactionSourceTypeId;
};

// Hands out what was bought, inside the transaction that notes the purchase as handed out. It gets all that the server
// has booked, or what is left of it when a part was handed out before. False, or an error, takes back what it did: then
// the purchase comes again, by recovery.
using RewardsHandler = std::function<bool(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket)>;

}  // namespace Kavo::Features::Payments
