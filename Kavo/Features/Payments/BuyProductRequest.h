#pragma once

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/Payments/PurchaseData.h"

namespace Kavo::Features::Payments {

// What to buy, how it is paid, and how the rewards are granted.
struct BuyProductRequest {
    // Registers the rewards of a purchase, pays them as pending balances, and returns the id of the reward to claim. If
    // it returns none, it refuses, and nothing that it wrote is kept. It runs inside a transaction of the store.
    using Grant = std::function<std::optional<std::string>(const std::vector<SkuItemDataModel>& rewards,
                                                           std::int64_t transactionTicket)>;

    // Pays with money. The server names the rewards.
    static BuyProductRequest ForMoney(PurchaseData data, Localization::Entry claimTitle, Grant grantRewards) {
        return {.Data = std::move(data), .ClaimTitle = std::move(claimTitle), .GrantRewards = std::move(grantRewards)};
    }
    // Pays from the balances: `tryPay` takes the price, and returns whether that was possible. It runs in one
    // transaction with `grantRewards`.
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
    // A token that can be cancelled ends the claim and the flights of the rewards in place of the caller's token, so
    // that they can go on when the caller is gone.
    CancellationToken FlyingSkuCancellationToken;
    // Called just before the rewards are shown; may be empty.
    std::function<void()> BeforeClaim;
};

enum class BuyProductStatus : std::int32_t { Success, Cancelled, Failed, Refused, WillBeRecovered, ContactSupport };
BOOST_DESCRIBE_ENUM(BuyProductStatus, Success, Cancelled, Failed, Refused, WillBeRecovered, ContactSupport)

struct BuyProductResult {
    BuyProductStatus Status = BuyProductStatus::Failed;
    // Set only after a success; empty if there was nothing left to grant.
    std::optional<std::string> RewardId;

    bool IsSuccess() const { return Status == BuyProductStatus::Success; }
};

}  // namespace Kavo::Features::Payments
