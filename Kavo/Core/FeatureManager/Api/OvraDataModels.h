/*
 * Models the configuration of an event as a tree: tiers hold milestones, and a milestone holds the
 * options for paying it and the rewards it gives. Structs contain one another by value in vectors
 * and optionals, so they are defined from the leaves up and the configuration comes last. An
 * absent optional can be told from a zero or an empty object. The structs are data only: matching
 * a cost type with its cost object is up to the code that reads them.
 */
#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// Events made of tiers, each of milestones that the player completes or buys: offers, momentum, puzzles, invitations.
// The server may leave out what is empty here.
namespace Kavo::Core {

struct OvraRewardsDataModel {
    std::vector<SkuItemDataModel> Skus;
    // Optional, so that no boost at all differs from a boost of 0.
    std::optional<int> BoostPercent;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&OvraRewardsDataModel::Skus, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(OvraRewardsDataModel, (), (Skus, BoostPercent))

struct OvraReferencePriceDataModel {
    // A binary floating-point number: 4.99 has no exact form in it, so don't compare prices for
    // equality. It means nothing without CurrencyIso.
    double Amount = 0;
    std::string CurrencyIso;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(OvraReferencePriceDataModel, (), (Amount, CurrencyIso))

struct OvraRealMoneyCostObjectDataModel {
    std::string MobileProductName;  // in the app store
    std::optional<std::string> ExternalPageId;
    std::optional<OvraReferencePriceDataModel> ReferencePrice;  // while the store has none

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(OvraRealMoneyCostObjectDataModel, (), (MobileProductName, ExternalPageId, ReferencePrice))

enum class OvraCostOptionType : std::int32_t { Free, Sku, RealMoney };
// Counting from 0, Free is 0, Sku is 1 and RealMoney is 2; an entry inserted in the middle would
// shift those after it.
BOOST_DESCRIBE_ENUM(OvraCostOptionType, Free, Sku, RealMoney)

// One way to complete a milestone.
struct OvraCostOptionDataModel {
    // An absent type isn't Free, though Free is the enum's zero: treating the two alike would give
    // away an option whose type wasn't stated.
    std::optional<OvraCostOptionType> Type;
    std::vector<SkuItemDataModel> SkuCostObject;
    std::optional<OvraRealMoneyCostObjectDataModel> RealMoneyCostObject;
    std::optional<int> DiscountPercent;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&OvraCostOptionDataModel::SkuCostObject, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(OvraCostOptionDataModel, (), (Type, SkuCostObject, RealMoneyCostObject, DiscountPercent))

struct OvraMilestoneDataModel {
    std::string Id;
    std::vector<OvraCostOptionDataModel> CostOptions;
    // No rewards can show in two ways: the object is absent, or it is there with empty Skus and no
    // boost.
    std::optional<OvraRewardsDataModel> Rewards;
    std::vector<std::string> DependsOn;  // milestones that come first

    static constexpr auto JsonRules = Json::Wire(Json::Member(&OvraMilestoneDataModel::Id, Json::OmitDefault),
                                                 Json::Member(&OvraMilestoneDataModel::CostOptions, Json::OmitDefault),
                                                 Json::Member(&OvraMilestoneDataModel::DependsOn, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(OvraMilestoneDataModel, (), (Id, CostOptions, Rewards, DependsOn))

struct OvraTierDataModel {
    std::string TierId;
    std::vector<OvraMilestoneDataModel> Milestones;
    std::optional<OvraRewardsDataModel> Rewards;  // for completing all milestones

    static constexpr auto JsonRules = Json::Wire(Json::Member(&OvraTierDataModel::TierId, Json::OmitDefault),
                                                 Json::Member(&OvraTierDataModel::Milestones, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(OvraTierDataModel, (), (TierId, Milestones, Rewards))

enum class OvraInviteFriendsThresholdType : std::int32_t { Level };
BOOST_DESCRIBE_ENUM(OvraInviteFriendsThresholdType, Level)

struct OvraInviteFriendsThresholdDataModel {
    std::optional<OvraInviteFriendsThresholdType> Type;
    // Optional apart from Type, so a threshold can be there without saying where it lies; check
    // both.
    std::optional<int> Value;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(OvraInviteFriendsThresholdDataModel, (), (Type, Value))

struct OvraInviteFriendsDataModel {
    std::optional<OvraInviteFriendsThresholdDataModel> Threshold;  // from where on the player sees the event

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(OvraInviteFriendsDataModel, (), (Threshold))

struct OvraClientConfigurationDataModel {
    std::optional<std::string> ManifestId;
    std::vector<OvraTierDataModel> Tiers;
    std::optional<OvraInviteFriendsDataModel> InviteFriends;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&OvraClientConfigurationDataModel::Tiers, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(OvraClientConfigurationDataModel, (), (ManifestId, Tiers, InviteFriends))

}  // namespace Kavo::Core
