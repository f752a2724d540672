#include "Libraries/Halcy.PaymentFlow/FakePurchaseServiceFacade.h"

namespace Halcy::PaymentFlow {

Task<std::vector<Ref<BasePurchase>>> FakePurchaseServiceFacade::GetRecoverablePurchases(CancellationToken) {
    std::erase_if(_unfinished, [](const Ref<FakePurchase>& purchase) { return purchase->Failed; });
    return ReadyTask(std::vector<Ref<BasePurchase>>(_unfinished.begin(), _unfinished.end()));
}

Task<bool> FakePurchaseServiceFacade::FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken) {
    return ReadyTask(std::erase(_unfinished, purchase) > 0);
}

Task<Ref<BasePurchase>> FakePurchaseServiceFacade::PurchaseProduct(PaymentRequestInfo paymentRequestInfo,
                                                                   CancellationToken) {
    auto purchase = MakePurchase();
    purchase->ProductId = paymentRequestInfo.ProductInfo->Name();
    purchase->TransactionTicket = paymentRequestInfo.TransactionTicket;
    purchase->Status = PurchaseStatus::Purchased;
    _unfinished.push_back(purchase);
    return ReadyTask(Ref<BasePurchase>(std::move(purchase)));
}

}  // namespace Halcy::PaymentFlow
