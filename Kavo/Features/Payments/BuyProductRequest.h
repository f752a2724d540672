#pragma once

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

// What is to be bought, and what happens then.
struct BuyProductRequest {
    // Registers and pays the rewards of a purchase, as pending, and gives the id to claim; none if it refuses, and then
    // nothing that it wrote is kept. It runs inside a transaction of the store.
    using Grant = std::function<std::optional<std::string>(const std::vector<SkuItemDataModel>& rewards,
                                                           std::int64_t transactionTicket)>;

    // For money, with the rewards that the server names.
    static BuyProductRequest ForMoney(PurchaseData data, Localization::Entry claimTitle, Grant grantRewards) {
        return {.Data = std::move(data), .ClaimTitle = std::move(claimTitle), .GrantRewards = std::move(grantRewards)};
    }
    // From the balances: `tryPay` says whether that was possible. Both run inside one transaction.
    static BuyProductRequest ForBalance(std::function<bool()> tryPay, Localization::Entry claimTitle,
                                        std::function<std::optional<std::string>()> grantRewards) {
        return {.TryPay = std::move(tryPay),
                .ClaimTitle = std::move(claimTitle),
                .GrantRewards = [grantRewards = std::move(grantRewards)](const auto&, auto) { return grantRewards(); }};
    }

    bool IsPaidWithMoney() const { return Data.has_value(); }

    std::optional<PurchaseData> Data;
    std::function<bool()> TryPay;
    Localization::Entry ClaimTitle;
    Grant GrantRewards;
    // If it can be cancelled, it ends the claim and the flights of the rewards in place of the caller's token: then
    // they outlive who has bought.
    CancellationToken FlyingSkuCancellationToken;
    // Just before the rewards are shown; there need not be one.
    std::function<void()> BeforeClaim;
};

enum class BuyProductStatus : std::int32_t { Success, Cancelled, Failed, Refused, WillBeRecovered, ContactSupport };
BOOST_DESCRIBE_ENUM(BuyProductStatus, Success, Cancelled, Failed, Refused, WillBeRecovered, ContactSupport)

struct BuyProductResult {
    BuyProductStatus Status = BuyProductStatus::Failed;
    // Only of a success, and none where there was nothing left to grant.
    std::optional<std::string> RewardId;

    bool IsSuccess() const { return Status == BuyProductStatus::Success; }
};

}  // namespace Kavo::Features::Payments
