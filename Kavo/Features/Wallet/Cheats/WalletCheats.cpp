/*
 * Fills a cheat tab with buttons and fields that change the player's balances. A registered
 * currency gets a section with offset buttons and a number field, and the power-ups get add and
 * clear buttons. Changes end in SetBalance, which writes the amount, or in Claim, which goes
 * through a reward; the balance event then brings the new number back to the field. Activate
 * subscribes for that, and Deactivate ends it.
 */
#include "Kavo/Features/Wallet/Cheats/WalletCheats.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Wallet {

using SkuSystem::BalanceMovementConsts::ActionUse;

static constexpr auto Source = "Cheats";

// The name is only a label for the buttons. Clearing all, adding all and the single buttons walk
// this same table, so a new row is picked up by all three.
static constexpr std::pair<SkuId, const char*> PowerUps[] = {
    {SkuId::PowerUpSingleDaub, "Single Daub"},
    {SkuId::PowerUpDoubleDaub, "Double Daub"},
    {SkuId::PowerUpInstantBingo, "Instant Bingo"},
    {SkuId::PowerUpCandy, "Candy"},
    {SkuId::PowerUpBomb, "Bomb"},
    {SkuId::PowerUpGacha, "Gacha"},
    {SkuId::PowerUpCluster, "Cluster"},
    {SkuId::PowerUpCharacterCharge, "Character Charge"},
};

void WalletCheats::Activate(SceneObject& content) {
    BaseCheatsTabHandler::Activate(content);
    _balanceChanged = _balances->BalanceChanged().Subscribe(this, &WalletCheats::OnBalanceChanged);
}

void WalletCheats::Deactivate() {
    // The subscription goes first, so that no balance event finds a field of the closed tab.
    _balanceChanged.Reset();
    _fields.clear();
    BaseCheatsTabHandler::Deactivate();
}

void WalletCheats::BuildContent() {
    const Offsets coins{{"-100", -100}, {"-1k", -1000},   {"-10k", -10'000}, {"+100", 100},
                        {"+1k", 1000},  {"+10k", 10'000}, {"+1M", 1'000'000}};
    const Offsets tokens{{"-1", -1}, {"-10", -10}, {"-100", -100}, {"+1", 1}, {"+10", 10}, {"+100", 100}};
    const Offsets boosters{{"-1", -1}, {"+1", 1}, {"+3", 3}};
    // A rebuild must not leave fields of the earlier content in the map.
    _fields.clear();
    BuildSkuSection("Credits", SkuId::Coins, coins, "Set Credits");
    BuildSkuSection("Stars", SkuId::Stars, tokens, "Set Stars");
    BuildSkuSection("Momentum Tokens", SkuId::MomentumToken, tokens, "Set Tokens");
    BuildSkuSection("Free Cannon", SkuId::FreeLastChanceCannon, boosters, "Set Free Cannon");
    BuildSkuSection("Free Wild Daubs", SkuId::FreeLastChanceWildDaubs, boosters, "Set Free Wild Daubs");
    BuildPowerUpsSection();
}

// The tokens of events that don't run aren't registered, and get no section.
void WalletCheats::BuildSkuSection(const std::string& header, SkuId sku, const Offsets& offsets,
                                   const std::string& setLabel) {
    if (!_skus->IsRegistered(sku)) {
        return;
    }
    AddSectionHeader(header);
    const auto less = AddRow();
    const auto more = AddRow();
    // The sign picks the row: "-100" goes to the first one, "+100" to the second.
    for (const auto& [label, offset] : offsets) {
        // The lambda outlives the loop, so it takes its own copy of the offset.
        CheatElements::AddButton(offset < 0 ? *less : *more, label,
                                 [this, sku, offset = offset] { ApplyOffset(sku, offset); });
    }
    const auto field = CheatElements::AddNumberField(*Root(), "Balance", _balances->GetBalance(sku));
    _fields[sku] = field;
    const auto row = AddRow();
    // A negative number in the field counts as zero, so -5 sets 0.
    CheatElements::AddButton(*row, setLabel,
                             [this, sku, field] { SetBalance(sku, std::max(0, CheatElements::NumberIn(*field))); });
    CheatElements::AddButton(*row, "Reset", [this, sku] { SetBalance(sku, 0); });
}

void WalletCheats::BuildPowerUpsSection() {
    AddSectionHeader("Power-Ups");
    AddButton("Clear All", [this] {
        for (const auto& [sku, name] : PowerUps) {
            SetBalance(sku, 0);
        }
    });
    // Puts the eight power-ups into one reward, so a click makes a single claim: 8 times 10, 80 in
    // all.
    AddButton(Text::Format("Add {0} All", PowerUpAmount), [this] {
        SkuCollectionDto reward;
        for (const auto& [sku, name] : PowerUps) {
            reward.Skus.push_back(SkuExtensions::Create(sku, PowerUpAmount));
        }
        Claim(Text::Format("cheat_all_power_ups_{0}", PowerUpAmount), std::move(reward));
    });
    for (const auto& [sku, name] : PowerUps) {
        AddButton(Text::Format("Add {0} {1}", PowerUpAmount, name),
                  [this, sku = sku] { ApplyOffset(sku, PowerUpAmount); });
    }
}

// Additions are claimed as a reward; reductions are written straight to the balance and stop at
// zero: with 50 coins, "-100" gives 0 and not -50.
void WalletCheats::ApplyOffset(SkuId sku, int offset) {
    if (offset > 0) {
        Claim(Text::Format("cheat_{0}_{1}", sku, offset), {.Skus = {SkuExtensions::Create(sku, offset)}});
    } else {
        SetBalance(sku, std::max(0, _balances->GetBalance(sku) + offset));
    }
}

// The context isn't passed to Set; it is made before and stays in scope until the balance is
// written, as in Claim.
void WalletCheats::SetBalance(SkuId sku, int amount) {
    const auto context = _balanceContext->CreateContext(Source, ActionUse);
    _balances->Set(sku, amount);
}

void WalletCheats::Claim(const std::string& rewardId, SkuCollectionDto reward) {
    const auto context = _balanceContext->CreateContext(Source, ActionUse);
    // The claim takes just an id, so the content has to be registered under it first.
    _rewards->SetRewardContent(rewardId, std::move(reward));
    _rewardClaim->Claim(rewardId);
}

// Power-ups have no field, so their changes are ignored here.
void WalletCheats::OnBalanceChanged(SkuId sku, int, int now) {
    if (const auto field = _fields.find(sku); field != _fields.end()) {
        field->second->SetText(Text::From(now));
    }
}

}  // namespace Kavo::Features::Wallet
