/*
 * Builds a debug tab that buys the product typed into it, or force fulfills it, and shows the
 * outcome in three info rows. Both of these buttons start a coroutine, which first calls Begin()
 * to clear the last outcome and to stop if no product is named. What the coroutines learn goes
 * into _status, _error and _rewards, the properties that the rows were given.
 */
#include "Kavo/Features/Payments/Cheats/PaymentsCheatsTabHandler.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Payments {

static const ClassLogger Log("PaymentsCheatsTabHandler");

void PaymentsCheatsTabHandler::BuildContent() {
    AddSectionHeader("Purchase");
    CheatElements::AddTextField(*Root(), "Product Name", _productName,
                                [this](const std::string& text) { _productName = text; });
    CheatElements::AddTextField(*Root(), "Page ID", _pageId, [this](const std::string& text) { _pageId = text; });
    AddButton("Purchase", [this] { Forget(PurchaseAsync(), Log, {}); });
    AddButton("Force Fulfill", [this] { Forget(ForceFulfillAsync(), Log, {}); });
    // The mode is part of the button's text, so the tab is rebuilt after a change. The modes go
    // round by number: 0, 1, 2, and then (2 + 1) % 3 = 0 again.
    AddButton(Text::Format("Purchases: {0}", _simulation->Mode), [this] {
        _simulation->Mode = static_cast<PurchaseSimulationMode>((static_cast<int>(_simulation->Mode) + 1) % 3);
        Rebuild();
    });
    AddSectionHeader("Result");
    AddInfoRow("Status", _status);
    AddInfoRow("Error", _error);
    AddInfoRow("Bundles", _rewards);
}

bool PaymentsCheatsTabHandler::Begin(const char* status) {
    const auto hasProduct = !Text::Trim(_productName).empty();
    _status->SetValue(hasProduct ? status : "<product ID required>");
    _error->SetValue("-");
    _rewards->SetValue("-");
    return hasProduct;
}

Task<> PaymentsCheatsTabHandler::PurchaseAsync() {
    if (!Begin("…")) {
        co_return;
    }
    // Holds its own reference to the rewards property instead of capturing this. Two items give a
    // text such as "sku 5 x10, sku 7 x1".
    const auto showRewards = [rewards = _rewards](const std::vector<SkuItemDataModel>& skus, std::int64_t) {
        std::string text;
        for (const auto& sku : skus) {
            text += (text.empty() ? "" : ", ") + Text::Format("sku {0} x{1}", sku.SkuId, SkuExtensions::GetAmount(sku));
        }
        rewards->SetValue(text.empty() ? "-" : text);
        return true;
    };
    const auto result =
        co_await _purchases->PurchaseAsync({.ProductName = _productName, .PageId = _pageId}, showRewards, {});
    _status->SetValue(std::string(Enums::Name(result.Status)));
    _error->SetValue(result.Error.empty() ? "-" : result.Error);
}

Task<> PaymentsCheatsTabHandler::ForceFulfillAsync() {
    if (!Begin("force fulfilling…")) {
        co_return;
    }
    // USD with Store resolves to the store's channel. The provider initializes the flows first if
    // that hasn't happened yet.
    const auto flow = co_await _flows->GetPaymentFlowAsync(CurrencyType::USD, PaymentMethod::Store, {});
    const auto isFulfilled = co_await flow->ForceFulfill(_productName);
    _status->SetValue(isFulfilled ? "force fulfilled" : "force fulfill failed");
}

}  // namespace Kavo::Features::Payments
