#include "Backend/Feature.h"

// Where players find help and tell what they think of the game, and how they leave.
namespace Backend {

namespace {

const Feature support("support", {{.Configuration = R"({"baseUrl": "{server}support", "shouldSendDump": true})"}});
const Feature deleteAccount("delete_account", {{.Configuration = R"({"url": "{server}delete-account/{player}"})"}});
// The player is asked in room 6, when he knows the game. By its own rules, the game would ask only in room 10.
const Feature rateUs("rate_us", {{.Configuration = R"({"first_show_room": 6})"}});

}  // namespace

}  // namespace Backend
