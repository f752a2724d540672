#include "Backend/Products.h"
#include "Base/Crypto.h"
#include "Base/ParseNumber.h"
#include "Base/Uri.h"

// Opens a transaction for each purchase, and settles it when the store's receipt proves that it was paid.
namespace Backend {

namespace {

struct Transaction {
    std::int64_t Ticket = 0;
    std::string ProductName;
    std::vector<ProductSku> Skus;
    bool IsCancelled = false;
    // The token of the store's receipt that paid for the transaction, or "none" if it needed no receipt; empty until
    // then.
    std::string PurchaseToken;
    // Whether the game has confirmed that the player got what he bought.
    bool IsAcknowledged = false;

    bool IsPaid() const { return !PurchaseToken.empty(); }
};
BOOST_DESCRIBE_STRUCT(Transaction, (), (Ticket, ProductName, Skus, IsCancelled, PurchaseToken, IsAcknowledged))

struct Transactions {
    std::vector<Transaction> All;
};
BOOST_DESCRIBE_STRUCT(Transactions, (), (All))

constexpr std::string_view Folder = "transactions";

// All payment services work on this one record of the player.
Transactions Load(const Call& call) {
    return call.Records.Read<Transactions>(Folder, call.Player).value_or(Transactions());
}

void Save(const Call& call, const Transactions& transactions) {
    call.Records.Write(Folder, call.Player, transactions);
}

// The answers, as the game's clients read them.

template <class T>
struct Envelope {
    int resultCode = 0;
    T result;
    BOOST_DESCRIBE_CLASS(Envelope, (), (resultCode, result), (), ())
};

struct Created {
    std::string status;
    std::optional<std::int64_t> transactionTicket;
};
BOOST_DESCRIBE_STRUCT(Created, (), (status, transactionTicket))

struct SkuDetails {
    std::int32_t skuId = 0;
    std::int64_t quantity = 0;
    bool rewarded = true;
};
BOOST_DESCRIBE_STRUCT(SkuDetails, (), (skuId, quantity, rewarded))

struct TransactionDetails {
    std::vector<SkuDetails> skuDetails;
};
BOOST_DESCRIBE_STRUCT(TransactionDetails, (), (skuDetails))

struct TransactionInfo {
    std::int64_t transactionTicket = 0;
    Backend::TransactionDetails transactionDetails;
};
BOOST_DESCRIBE_STRUCT(TransactionInfo, (), (transactionTicket, transactionDetails))

struct Status {
    std::string status;
    std::optional<TransactionInfo> transactionInfo;
};
BOOST_DESCRIBE_STRUCT(Status, (), (status, transactionInfo))

Answer Tell(std::string status) {
    return Envelope<Status>{.result = {std::move(status), std::nullopt}};
}

Answer Tell(const Transaction& transaction) {
    if (!transaction.IsPaid()) {
        return Tell(transaction.IsCancelled ? "TRANSACTION_REJECTED" : "IN_PROCESS");
    }
    TransactionInfo info{.transactionTicket = transaction.Ticket};
    for (const auto& sku : transaction.Skus) {
        info.transactionDetails.skuDetails.push_back({sku.SkuId, sku.Quantity});
    }
    return Envelope<Status>{.result = {transaction.IsAcknowledged ? "ACKNOWLEDGED_BY_USER" : "OK", std::move(info)}};
}

std::optional<std::int64_t> ToNumber(const std::optional<std::string>& text) {
    const auto number = text ? ParseNumber<std::int64_t>(*text) : std::nullopt;
    if (text && !number) {
        throw Refusal(400, "invalid_request", "That is no number.");
    }
    return number;
}

// A field of the request's form.
std::optional<std::string> FieldOf(const Call& call, std::string_view name) {
    const auto form = Uri::TryParse("http://form/?" + call.Http.Body);
    return form ? form->QueryValue(name) : std::nullopt;
}

Transaction* Find(Transactions& transactions, std::optional<std::int64_t> ticket) {
    const auto found = std::ranges::find(transactions.All, ticket.value_or(0), &Transaction::Ticket);
    return found == transactions.All.end() ? nullptr : &*found;
}

template <class TPredicate>
Answer Create(const Call& call, TPredicate isWanted) {
    const auto products = ProductsFor(call);
    const auto product = std::ranges::find_if(products, isWanted);
    if (product == products.end()) {
        return Envelope<Created>{.result = {"TRANSACTION_REJECTED", std::nullopt}};
    }
    auto transactions = Load(call);
    const auto now = std::chrono::duration_cast<std::chrono::milliseconds>(call.Now.time_since_epoch()).count();
    const auto latest = transactions.All.empty() ? 0 : transactions.All.back().Ticket;
    transactions.All.push_back(
        {.Ticket = std::max(now, latest + 1), .ProductName = product->Name, .Skus = product->Skus});
    Save(call, transactions);
    return Envelope<Created>{.result = {"OK", transactions.All.back().Ticket}};
}

Answer CreateForAttribute(const Call& call, std::optional<std::int64_t> attribute) {
    return Create(call, [&](const Product& product) { return attribute && product.PageAttributeId == *attribute; });
}

Answer CreateV3(const Call& call) {
    return CreateForAttribute(call, ToNumber(FieldOf(call, "pageAttributeId")));
}

struct SourceParameters {
    std::optional<std::int64_t> pageAttributeId;
    std::string externalPageId;
};
BOOST_DESCRIBE_STRUCT(SourceParameters, (), (pageAttributeId, externalPageId))

struct CreateBody {
    std::string purchaseSource;
    SourceParameters purchaseSourceRequestParams;
};
BOOST_DESCRIBE_STRUCT(CreateBody, (), (purchaseSource, purchaseSourceRequestParams))

Answer CreateV4(const Call& call) {
    const auto body = call.Body<CreateBody>();
    const auto& [attribute, page] = body.purchaseSourceRequestParams;
    if (body.purchaseSource == "HALCY_PPS") {
        return CreateForAttribute(call, attribute);
    }
    return Create(call, [&](const Product& product) { return !product.PageId.empty() && product.PageId == page; });
}

Answer GetStatus(const Call& call) {
    auto transactions = Load(call);
    const auto* transaction = Find(transactions, ToNumber(call.PathParts.at(0)));
    return transaction ? Tell(*transaction) : Tell("TRANSACTION_NOT_FOUND");
}

Answer Acknowledge(const Call& call) {
    auto transactions = Load(call);
    if (auto* transaction = Find(transactions, ToNumber(call.PathParts.at(0))); transaction && transaction->IsPaid()) {
        transaction->IsAcknowledged = true;
        Save(call, transactions);
        return {};
    }
    throw Refusal(404, "transaction_not_found");
}

// Marks the transaction as cancelled. If it has been paid, it still counts as paid.
Answer Cancel(const Call& call) {
    auto transactions = Load(call);
    if (auto* transaction = Find(transactions, ToNumber(FieldOf(call, "transactionTicket")))) {
        transaction->IsCancelled = true;
        Save(call, transactions);
        return {};
    }
    throw Refusal(404, "transaction_not_found");
}

Answer Settle(const Call& call, Transactions& transactions, Transaction* transaction, std::string purchaseToken) {
    if (!transaction) {
        return Tell("TRANSACTION_NOT_FOUND");
    }
    if (!transaction->IsPaid()) {
        transaction->PurchaseToken = std::move(purchaseToken);
        Save(call, transactions);
    }
    return Tell(*transaction);
}

struct Receipt {
    std::string productId;
    std::string purchaseToken;
    std::string obfuscatedAccountId;
};
BOOST_DESCRIBE_STRUCT(Receipt, (), (productId, purchaseToken, obfuscatedAccountId))

// The id under which the phone's store knows the player.
std::string AccountIdOf(const Call& call) {
    return Crypto::Hex(Crypto::Sha256("store " + call.Player)).substr(0, 32);
}

// Finds the transaction that a receipt pays for: the one that it has paid already, else the one that the game names,
// else the product's latest unpaid one. That may be cancelled: the game cancels when it doesn't hear that the player
// went on and paid.
Transaction* FindPaidBy(Transactions& transactions, const Receipt& receipt, std::optional<std::int64_t> ticket) {
    auto& all = transactions.All;
    if (const auto paid = std::ranges::find(all, receipt.purchaseToken, &Transaction::PurchaseToken);
        paid != all.end()) {
        return &*paid;
    }
    const auto isPayable = [&](const Transaction& transaction) {
        return !transaction.IsPaid() && transaction.ProductName == receipt.productId;
    };
    if (auto* named = Find(transactions, ticket)) {
        return isPayable(*named) ? named : nullptr;
    }
    const auto latest = std::find_if(all.rbegin(), all.rend(), isPayable);
    return latest == all.rend() ? nullptr : &*latest;
}

Answer UpdateFromAndroid(const Call& call) {
    const auto signedData = FieldOf(call, "signedData").value_or("");
    if (FieldOf(call, "signature") != Crypto::Hex(Crypto::Sha256(signedData))) {
        return Tell("RECEIPT_VALIDATION_FAILED");
    }
    const auto receipt = Json::Read<Receipt>(signedData);
    if (!receipt.obfuscatedAccountId.empty() && receipt.obfuscatedAccountId != AccountIdOf(call)) {
        // Another player has paid on this phone. He gets his purchase when he logs in again.
        return Tell("TRANSACTION_NOT_FOUND");
    }
    auto transactions = Load(call);
    return Settle(call, transactions, FindPaidBy(transactions, receipt, ToNumber(FieldOf(call, "transactionTicket"))),
                  receipt.purchaseToken);
}

// Settles the named transaction without a receipt, for all ways to pay but Android's: this server moves no money.
Answer UpdateByTicket(const Call& call, const std::optional<std::string>& ticket) {
    auto transactions = Load(call);
    return Settle(call, transactions, Find(transactions, ToNumber(ticket)), "none");
}

Answer UpdateByForm(const Call& call) {
    return UpdateByTicket(call, FieldOf(call, "transactionTicket"));
}

struct WindowsReceipt {
    std::optional<std::int64_t> transactionTicket;
};
BOOST_DESCRIBE_STRUCT(WindowsReceipt, (), (transactionTicket))

// As UpdateByTicket, but Windows reads the answer without the envelope.
Answer UpdateFromWindows(const Call& call) {
    const auto ticket = call.Body<WindowsReceipt>().transactionTicket;
    return Json::Read<Envelope<Status>>(UpdateByTicket(call, Text::From(ticket.value_or(0))).Body).result;
}

struct Uuid {
    std::string uuid;
};
BOOST_DESCRIBE_STRUCT(Uuid, (), (uuid))

Answer GetUuid(const Call& call) {
    return Uuid{AccountIdOf(call)};
}

// The answer for a player without subscriptions, which is everybody.
struct Subscriptions {
    bool trialUsed = false;
    std::vector<std::string> receiptIds;
    std::vector<std::string> storeProductIds;
};
BOOST_DESCRIBE_STRUCT(Subscriptions, (), (trialUsed, receiptIds, storeProductIds))

Answer GetSubscriptions(const Call&) {
    return Subscriptions();
}

struct Token {
    std::string authToken;
    std::string accessToken;
};
BOOST_DESCRIBE_STRUCT(Token, (), (authToken, accessToken))

Answer GetToken(const Call& call) {
    const auto token = Crypto::Hex(Crypto::RandomBytes(16));
    return call.Http.Method == "GET" ? Answer(Token{.accessToken = token})
                                     : Answer(Envelope<Token>{.result = {.authToken = token}});
}

// Opens a transaction for a personal offer, whose id is that of its page.
Answer BuyOffer(const Call& call) {
    const auto offer = call.Http.QueryValue("offerId");
    auto created =
        Create(call, [&](const Product& product) { return !product.PageId.empty() && product.PageId == offer; });
    const auto ticket = Json::Read<Envelope<Created>>(created.Body).result.transactionTicket;
    return ticket ? Answer(*ticket) : Answer();
}

const Service payments({
    {"POST", "/transaction-service/public/transaction/create", Access::Player, &CreateV3},
    {"POST", "/transaction-service/public/transaction/create/v4", Access::Player, &CreateV4},
    {"GET", "/transaction-service/public/transaction/*/status", Access::Player, &GetStatus},
    {"POST", "/transaction-service/public/transaction/*/client/acknowledge", Access::Player, &Acknowledge},
    {"POST", "/transaction-service/public/transaction/status/cancel", Access::Player, &Cancel},
    {"POST", "/transaction-service/public/transaction/fakeUpdate", Access::Player, &UpdateByForm},
    {"POST", "/ips-api/public/v2/transaction/update", Access::Player,
     [](const Call& call) { return UpdateByTicket(call, call.Http.QueryValue("transactionTicket")); }},
    {"POST", "/android-api/transaction/update", Access::Player, &UpdateFromAndroid},
    {"GET", "/android-api/public/init/getUuid", Access::Player, &GetUuid},
    {"GET", "/subscriptions-service/public/subscriptions/state", Access::Player, &GetSubscriptions},
    {"POST", "/OffersService/public/v3/purchase", Access::Player, &BuyOffer},

    // Stores that the Android game doesn't use.
    {"POST", "/ios/transaction/update", Access::Player, &UpdateByForm},
    {"GET", "/ios/public/init/getUuid", Access::Player, &GetUuid},
    {"POST", "/amazon-api/public/transaction/update", Access::Player, &UpdateByForm},
    {"GET", "/amazon-api/public/user-subscription", Access::Player, &GetSubscriptions},
    {"POST", "/samsung-payments/public/transaction/update", Access::Player, &UpdateByForm},
    {"POST", "/epayments-api/public/transaction/update", Access::Player, &UpdateByForm},
    {"POST", "/epayments-api/public/kvarn-token", Access::Player, &GetToken},
    {"POST", "/windows-payments/public/transaction/update", Access::Player, &UpdateFromWindows},
    {"GET", "/windows-payments/public/access-token", Access::Player, &GetToken},
    {"GET", "/windows-payments/public/user-subscription", Access::Player, &GetSubscriptions},
});

}  // namespace

}  // namespace Backend
