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
    // The product's name in the store.
    std::string ProductName;
    std::int64_t PageAttributeId = 0;
    std::string PageId;
    CurrencyType Currency = CurrencyType::USD;
    PaymentMethod Method = PaymentMethod::Store;
    std::optional<std::int64_t> TransactionSourceTypeId;
};

// Hands out what was bought, inside the transaction that notes the purchase as handed out. `skus` has all that the
// server has booked, or only what is missing if a part was handed out before. If this returns false or throws, all that
// it did is undone, and the recovery delivers the purchase again.
using RewardsHandler = std::function<bool(const std::vector<SkuItemDataModel>& skus, std::int64_t transactionTicket)>;

}  // namespace Kavo::Features::Payments
