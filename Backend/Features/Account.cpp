#include "Backend/Feature.h"

// Where players find help and tell what they think of the game, and how they leave.
namespace Backend {

namespace {

const Feature support("support", {{.Configuration = R"({"baseUrl": "{server}support", "shouldSendDump": true})"}});
const Feature deleteAccount("delete_account", {{.Configuration = R"({"url": "{server}delete-account/{player}"})"}});
// When the player knows the game, but not as late as in room 10, where it asks by its own rules.
const Feature rateUs("rate_us", {{.Configuration = R"({"first_show_room": 6})"}});

}  // namespace

}  // namespace Backend
