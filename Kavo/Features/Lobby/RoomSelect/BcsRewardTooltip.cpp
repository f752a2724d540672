/*
 * Builds the line that explains a reward in the room popup: how much of what the player gets, and
 * for what. Format picks two text keys, one for the reward's name and one for the action that
 * earns it, translates both and puts them with the amount into a third text. The quest's objective
 * matters for quest tokens alone.
 */
#include "Kavo/Features/Lobby/RoomSelect/BcsRewardTooltip.h"

#include "Engine/Localization/Localization.h"

namespace Kavo::Features::Lobby::BcsRewardTooltip {

using Quest::QuestObjectiveType;

// Shared by RateOf and QuestRateOf, so that a quest about rounds or bingos reads the same as other
// rewards earned that way.
static constexpr auto PerBingo = "bcs-reward-per-bingo";
static constexpr auto PerRound = "bcs-reward-per-round";

// A SKU without a case gets the general reward name, so a newly added one still yields a readable
// line. The keys returned lack the "lobby." prefix, which Format adds.
static const char* NameOf(SkuId skuId) {
    switch (skuId) {
        case SkuId::LeaguesToken:
            return "bcs-sku-league";
        case SkuId::Coins:
            return "bcs-sku-coins";
        case SkuId::RoomTarget:
            return "bcs-sku-droplet";
        case SkuId::Stars:
            return "bcs-sku-stars";
        case SkuId::MomentumToken:
            return "bcs-sku-bananas";
        case SkuId::PuzzlesToken:
            return "bcs-sku-puzzle-pieces";
        case SkuId::FreeLastChanceCannon:
            return "bcs-sku-cannon";
        case SkuId::FreeLastChanceWildDaubs:
            return "bcs-sku-wild-daub";
        case SkuId::FreeRound:
            return "bcs-sku-free-round";
        case SkuId::QuestToken:
            return "bcs-sku-cocktails";
        case SkuId::InviteFriendsBottle:
            return "bcs-sku-bottle";
        case SkuId::PowerUpSingleDaub:
            return "bcs-sku-single-daub";
        case SkuId::PowerUpDoubleDaub:
            return "bcs-sku-double-daub";
        case SkuId::PowerUpInstantBingo:
            return "bcs-sku-instant-bingo";
        case SkuId::PowerUpCandy:
            return "bcs-sku-candy";
        case SkuId::PowerUpBomb:
            return "bcs-sku-bomb";
        case SkuId::PowerUpGacha:
            return "bcs-sku-surprise-box";
        case SkuId::PowerUpCluster:
            return "bcs-sku-cluster";
        case SkuId::PowerUpCharacterCharge:
            return "bcs-sku-character-charge";
        case SkuId::PowerUpSuperCharger:
            return "bcs-sku-super-charger";
        default:
            return "bcs-sku-reward";
    }
}

// An objective without a case reads as "per bingo", unlike RateOf, whose default is "per round".
static const char* QuestRateOf(QuestObjectiveType objective) {
    switch (objective) {
        case QuestObjectiveType::Daub:
            return "bcs-reward-per-daub";
        case QuestObjectiveType::PowerUp:
            return "bcs-reward-per-power-up";
        case QuestObjectiveType::Purchase:
            return "bcs-reward-per-purchase";
        case QuestObjectiveType::Round:
            return PerRound;
        case QuestObjectiveType::Character:
            return "bcs-reward-per-character";
        case QuestObjectiveType::AddFriend:
            return "bcs-reward-per-friend";
        default:
            return PerBingo;
    }
}

// Rewards not listed here, power-ups and puzzle pieces among them, count per round. A new SKU that
// is earned per bingo needs a case of its own, or its tooltip names the wrong rate.
static const char* RateOf(SkuId skuId, QuestObjectiveType questObjective) {
    switch (skuId) {
        case SkuId::LeaguesToken:
        case SkuId::Coins:
        case SkuId::RoomTarget:
            return PerBingo;
        case SkuId::Stars:
            return "bcs-reward-per-level";
        case SkuId::QuestToken:
            return QuestRateOf(questObjective);
        default:
            return PerRound;
    }
}

// For QuestToken, 10 and Daub, the inner keys are "lobby.bcs-sku-cocktails" and
// "lobby.bcs-reward-per-daub"; in English the whole reads "Quest points: 10 for each number".
std::string Format(SkuId skuId, int amount, QuestObjectiveType questObjective) {
    const auto text = [](const char* key) { return Localization::Text("Lobby", std::string("lobby.") + key); };
    return Localization::Text("Lobby", "lobby.bcs-reward-tooltip", amount, text(NameOf(skuId)),
                              text(RateOf(skuId, questObjective)));
}

}  // namespace Kavo::Features::Lobby::BcsRewardTooltip
