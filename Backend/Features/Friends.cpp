/*
 * Registers the features that deal with other players. The profile and the friends list have only
 * a state, which a function works out from the call, while the invite link is a fixed text. The
 * invitations join a fixed table of tiers with a state that Invitations supplies, and their first
 * room goes both into the JSON threshold and into MinLevel from one constant, so the two can't
 * drift apart. The number that ends a milestone's id is the sum of the tier's costs so far: in the
 * second tier 2, then 2 + 3 = 5. Whoever changes a cost should change the id with it.
 */
#include "Backend/Friends.h"
#include "Backend/Invitations.h"

// How the player looks, whom he knows, and what he gets for bringing others.
namespace Backend {

namespace {

// In seconds. A week is 7 * 86400 = 604800, which fits easily into an int.
constexpr int Day = 24 * 60 * 60;

// A player without a stored profile gets a default one, so the answer is still a complete profile.
std::string TellProfile(const EventCall& call) {
    return Json::Write(ProfileOf(call, call.Player).value_or(Profile()));
}

// The list is built anew from the call and nothing is kept here between calls.
std::string TellFriends(const EventCall& call) {
    return Friends(call).ToJson();
}

const Feature userProfile("user_profile", {{.State = &TellProfile}});
const Feature friendsCenter("friends_center", {{.State = &TellFriends}});
const Feature inviteLink(
    "invite_link",
    {{.Configuration = R"({"link": "kavoplay://invite?deep_link_value=referral&deep_link_sub1={player}"})"}});

// Tiers of 3, 5 and 7 friends. The game adds up the milestones' costs, whatever they are.
const Feature invitations("invite_friends", {{.Id = "bottles",
                                              .Configuration = R"({
  "inviteFriends": { "threshold": { "type": "LEVEL", "value": )" +
                                                               std::to_string(Invitations::FirstRoom) +
                                                               R"( } },
  "tiers": [
    {
      "tierId": "first",
      "milestones": [
        { "id": "first-1", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 1 } }] }] },
        { "id": "first-3", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 2 } }] }] }
      ],
      "rewards": { "skus": [{ "skuId": 15430001, "skuData": { "amount": 500 } }] }
    },
    {
      "tierId": "second",
      "milestones": [
        { "id": "second-2", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 2 } }] }] },
        { "id": "second-5", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 3 } }] }] }
      ],
      "rewards": { "skus": [{ "skuId": 15430001, "skuData": { "amount": 1000 } }, { "skuId": 15431013, "skuData": { "amount": 3 } }] }
    },
    {
      "tierId": "third",
      "milestones": [
        { "id": "third-3", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 3 } }] }] },
        { "id": "third-7", "costOptions": [{ "type": "SKU", "skuCostObject": [{ "skuId": 15430013, "skuData": { "amount": 4 } }] }] }
      ],
      "rewards": { "skus": [{ "skuId": 15430001, "skuData": { "amount": 2500 } }, { "skuId": 15431015, "skuData": { "amount": 3 } }, { "skuId": 15431014, "skuData": { "amount": 2 } }] }
    }
  ]
})",
                                              .MinLevel = Invitations::FirstRoom,
                                              .Period = 7 * Day,
                                              .Lasts = 7 * Day,
                                              .State = &Invitations::TellJoined}});

}  // namespace

}  // namespace Backend
