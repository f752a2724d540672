/*
 * Plays the part of Google Play's billing with a dialog and a JSON file of receipts.
 * LaunchBillingFlow() only starts a sale: SellAsync() runs it in the background and raises
 * _purchasesUpdated with the outcome. TrySellAsync() decides by the simulation mode whether to
 * fail, to ask the player on a StoreSheetView or to sell at once, and then adds a receipt. That
 * receipt blocks another sale of the product to the same account until ConsumeAsync() removes it.
 * The file is read anew for each call that needs it, so no list is kept in memory.
 */
#include "Kavo/Features/Payments/DialogStore.h"

#include "Base/Crypto.h"
#include "Base/Decimal.h"
#include "Base/Files.h"
#include "Base/Guid.h"
#include "Base/ParseNumber.h"
#include "Engine/Assets/Template.h"
#include "Engine/Host/Device.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Features::Payments {

using namespace Veltrano::Purchases::GooglePlay;

static const ClassLogger Log("DialogStore");

COMPONENT(StoreSheetView);

void StoreSheetView::Show(const ProductDetails& product) {
    _product->Text = product.Name;
    // The product must have a one-time offer. FindProduct() sets one for each product that it
    // returns.
    _price->Text = product.OneTimePurchaseOffer->FormattedPrice;
    // Nobody waits for the animation, so the buttons can be answered while it still plays. The
    // view's own token ends it with the view.
    Forget(Get<ScreenConstructAnimator>()->PlayConstructAsync(LifetimeToken()));
}

Task<StoreSheetAnswer> StoreSheetView::NextAnswer(CancellationToken token) {
    CancellationSource rest(token);
    // The answer is the position of the click that came first, cast to the enum. So the buttons
    // must stay in the order of StoreSheetAnswer: 0 is Buy, 1 is PayLater, 2 is Cancel.
    const auto answer = co_await WhenAny(_buyButton->NextClick(rest.Token()), _payLaterButton->NextClick(rest.Token()),
                                         _closeButton->NextClick(rest.Token()));
    // Ends the waits for the other two buttons, which would otherwise go on after the answer.
    rest.Cancel();
    co_return static_cast<StoreSheetAnswer>(answer);
}

// A purchase as the store remembers it. The server reads it, too.
struct DialogStore::Receipt {
    std::string OrderId;
    std::string ProductId;
    std::int64_t PurchaseTime = 0;  // when it is paid, in milliseconds since 1970
    std::string PurchaseToken;
    std::string ObfuscatedAccountId;
    static constexpr auto JsonRules = Json::Wire();
    BOOST_DESCRIBE_CLASS(Receipt, (), (OrderId, ProductId, PurchaseTime, PurchaseToken, ObfuscatedAccountId), (), ())
};

static std::int64_t InMilliseconds(UtcTime time) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(time.time_since_epoch()).count();
}

static std::optional<ProductDetails> FindProduct(const std::string& productId) {
    const auto point = productId.rfind('.');
    // Without a point, npos + 1 wraps round to 0 and the whole ID is parsed. That doesn't throw,
    // and the next check refuses such an ID, even if it is a number like "499". Text that isn't a
    // number counts as 0 and is refused, too.
    const auto cents = ParseNumber<std::int64_t>(std::string_view(productId).substr(point + 1)).value_or(0);
    // Prices from $0.01 up to and including $1000.00 are accepted.
    if (point == productId.npos || cents <= 0 || cents > 100'000) {
        return std::nullopt;
    }
    auto name = productId.substr(0, point);
    // Keeps what follows the last remaining point. For "coins.99" none is left, so npos + 1 is 0
    // again and the name stays "coins".
    name = name.substr(name.rfind('.') + 1);
    std::ranges::replace(name, '_', ' ');
    const auto price = "$" + Decimal::FromUnits(cents, 2).Format(2);
    // The offer's amount is in millionths of a dollar, and a cent is 10,000 of them: 499 cents
    // become 4,990,000.
    return ProductDetails{.Name = name,
                          .ProductType = InAppProduct,
                          .ProductId = productId,
                          .Title = name,
                          .OneTimePurchaseOffer = OneTimePurchaseOfferDetails{price, cents * 10'000, "USD"}};
}

static std::filesystem::path ReceiptsPath() {
    return Device().DataFolder() / "store-receipts.json";
}

std::vector<DialogStore::Receipt> DialogStore::ReadReceipts() {
    if (!Files::Exists(ReceiptsPath())) {
        return {};
    }
    try {
        // Only damaged JSON is handled here. Other errors, such as a failed read, go on to the
        // caller.
        return Json::Read<std::vector<Receipt>>(Files::Read(ReceiptsPath()));
    } catch (const JsonError&) {
        Log->Warn("The store's receipts are damaged, and it begins anew.", std::current_exception());
        Files::MoveAside(ReceiptsPath());
        return {};
    }
}

// Replaces the whole list. Callers read, change and write it without a co_await in between, so
// that no other sale on the same thread can slip in and get lost.
void DialogStore::WriteReceipts(const std::vector<Receipt>& receipts) {
    Files::Write(ReceiptsPath(), Json::Write(receipts));
}

void DialogStore::Dispose() {
    _state = ConnectionState::Closed;
    // Ends a sale that is still running. SellAsync() then throws at its token check, and no event
    // is raised.
    _lifetime.Cancel();
}

Task<BillingResult> DialogStore::StartConnection() {
    _state = ConnectionState::Connected;
    return ReadyTask(BillingResult());
}

Purchase DialogStore::ToPurchase(const Receipt& receipt) const {
    Purchase purchase{.AccountIdentifiers = {.ObfuscatedAccountId = receipt.ObfuscatedAccountId},
                      .OriginalJson = Json::Write(receipt),
                      .Products = {receipt.ProductId},
                      .PurchaseToken = receipt.PurchaseToken,
                      .OrderId = receipt.OrderId};
    // The state isn't stored but worked out from the clock at each call, so a pending purchase
    // becomes a paid one without a timer or a write. A receipt with PurchaseTime 1,030,000 is
    // pending at 1,029,999 and purchased from 1,030,000 on.
    purchase.State =
        receipt.PurchaseTime > InMilliseconds(_clock->UtcNow()) ? PurchaseState::Pending : PurchaseState::Purchased;
    // Anybody could make this signature. It only shows the back end that the receipt has arrived unchanged.
    purchase.Signature = Crypto::Hex(Crypto::Sha256(purchase.OriginalJson));
    return purchase;
}

Task<PurchasesBillingResult> DialogStore::QueryPurchasesAsync(std::string productType) {
    PurchasesBillingResult result;
    // Other product types get an empty list with no error. Pending purchases are listed, too, and
    // so are those of all accounts on this device.
    if (productType == InAppProduct) {
        for (const auto& receipt : ReadReceipts()) {
            result.Purchases.push_back(ToPurchase(receipt));
        }
    }
    return ReadyTask(std::move(result));
}

Task<QueryProductDetailsResult> DialogStore::QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                                      std::string productType) {
    QueryProductDetailsResult result;
    // Each ID ends up in exactly one of the two lists. The reference isn't const because an
    // unknown ID is moved into its entry.
    for (auto& productId : productIds) {
        auto product = productType == InAppProduct ? FindProduct(productId) : std::nullopt;
        if (product) {
            result.ProductsDetailsList.push_back(std::move(*product));
        } else {
            result.UnfetchedProductDetailsList.push_back(
                {std::move(productId), productType, ProductStatusCode::ProductNotFound});
        }
    }
    return ReadyTask(std::move(result));
}

BillingResult DialogStore::LaunchBillingFlow(BillingFlowParams billingParameters) {
    // Both references point into billingParameters, so they mustn't be used after it is moved into
    // SellAsync() below. An empty product list makes at() throw.
    const auto& productId = billingParameters.ProductDetails.at(0).ProductId;
    const auto& account = billingParameters.AccountIdentifiers.ObfuscatedAccountId;
    // Any receipt counts, including one that is still pending.
    if (std::ranges::any_of(ReadReceipts(), [&](const Receipt& receipt) {
            return receipt.ProductId == productId && receipt.ObfuscatedAccountId == account;
        })) {
        return {BillingResponseCode::ItemAlreadyOwned, "It was bought, and isn't consumed."};
    }
    Forget(SellAsync(std::move(billingParameters), _lifetime.Token()), Log, _lifetime.Token());
    // Success means only that the sale has begun. How it ends is told by PurchasesUpdated().
    return {};
}

// Reports every outcome, so that nobody waits for the store in vain.
Task<> DialogStore::SellAsync(BillingFlowParams flow, CancellationToken token) {
    PurchasesBillingResult result;
    try {
        result = co_await TrySellAsync(std::move(flow), token);
    } catch (const OperationCanceled&) {
        result.ResponseCode = BillingResponseCode::UserCanceled;
    } catch (const std::exception& error) {
        result.ResponseCode = BillingResponseCode::Error;
        result.DebugMessage = error.what();
    }
    // A cancellation has two causes. If the player closed the sheet, the token is still live and
    // UserCanceled is reported. If the store was disposed, this throws, and nobody is called.
    token.ThrowIfCancelled();
    _purchasesUpdated.RaiseReporting(result);
}

Task<PurchasesBillingResult> DialogStore::TrySellAsync(BillingFlowParams flow, CancellationToken token) {
    const auto& product = flow.ProductDetails.front();
    // Stays Buy in a mode that is neither Fail nor Real, so the sale then succeeds without a
    // sheet.
    auto answer = StoreSheetAnswer::Buy;
    if (_simulation->Mode == PurchaseSimulationMode::Fail) {
        throw InvalidOperationError("Purchases are simulated to fail.");
    }
    if (_simulation->Mode == PurchaseSimulationMode::Real) {
        answer = co_await AskAsync(product, std::move(token));
    }
    if (answer == StoreSheetAnswer::Cancel) {
        throw OperationCanceled();
    }
    const auto paid = _clock->UtcNow() + (answer == StoreSheetAnswer::PayLater ? PaymentDelay : TimeSpan::zero());
    // Read only after the player has answered, because the file may have changed while the sheet
    // was open.
    auto receipts = ReadReceipts();
    receipts.push_back({.OrderId = Guid::New().Text(),
                        .ProductId = product.ProductId,
                        .PurchaseTime = InMilliseconds(paid),
                        .PurchaseToken = Guid::New().Digits(),
                        .ObfuscatedAccountId = flow.AccountIdentifiers.ObfuscatedAccountId});
    WriteReceipts(receipts);
    PurchasesBillingResult result;
    result.Purchases.push_back(ToPurchase(receipts.back()));
    co_return result;
}

Task<StoreSheetAnswer> DialogStore::AskAsync(ProductDetails product, CancellationToken token) const {
    const auto view =
        Instantiate(Assets::Load<Template<StoreSheetView>>("Kavo/Features/Payments/Content/StoreSheet"), nullptr);
    // Takes the sheet away however the wait ends, by an answer or by cancellation. The view is
    // tested first because it may be gone by then, and its owner is reached through it.
    const Subscription end([view] { Destroy(view ? Handle(&view->Owner()) : nullptr); });
    view->Show(product);
    co_return co_await view->NextAnswer(std::move(token));
}

Task<AcknowledgePurchaseResult> DialogStore::AcknowledgePurchase(std::string) {
    AcknowledgePurchaseResult result;
    result.ResponseCode = BillingResponseCode::FeatureNotSupported;
    result.DebugMessage = "There are no subscriptions here.";
    return ReadyTask(std::move(result));
}

Task<ConsumePurchaseResult> DialogStore::ConsumeAsync(std::string purchaseToken) {
    auto receipts = ReadReceipts();
    ConsumePurchaseResult result;
    // Without a match, the file isn't written. With one, the receipt is gone for good, and the
    // account can buy the product again.
    if (std::erase_if(receipts, [&](const auto& receipt) { return receipt.PurchaseToken == purchaseToken; }) == 0) {
        result.ResponseCode = BillingResponseCode::ItemNotOwned;
        result.DebugMessage = "There is no such purchase.";
    } else {
        WriteReceipts(receipts);
    }
    // Returned in both cases. The move has to come last, since the comparison above still reads
    // the token.
    result.PurchaseToken = std::move(purchaseToken);
    return ReadyTask(std::move(result));
}

}  // namespace Kavo::Features::Payments
