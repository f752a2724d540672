/*
 * Turns the server's optional answer about a transaction into a ticket and a flat list of bundles,
 * and keeps the answer itself beside them.
 */
#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

PaymentTransaction::PaymentTransaction(std::optional<TransactionInfo> info) : OriginalTransactionInfo(std::move(info)) {
    // info was moved into the member by the initializer list, so the body has to read the member.
    if (!OriginalTransactionInfo) {
        return;
    }
    TransactionTicket = OriginalTransactionInfo->TransactionTicket;
    if (const auto& details = OriginalTransactionInfo->TransactionDetails) {
        for (const auto& sku : details->SkuDetails) {
            Bundles.push_back({sku.SkuId, sku.Quantity});
        }
        // Older answers list the items in BundleDetails, by their SKU ids.
        if (Bundles.empty()) {
            for (const auto& [skuId, bundle] : details->BundleDetails) {
                Bundles.push_back({skuId, bundle.Quantity});
            }
        }
    }
}

}  // namespace Halcy::PaymentFlow
