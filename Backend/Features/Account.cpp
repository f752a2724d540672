#include "Backend/Feature.h"

// Where players find help and tell what they think of the game, and how they leave.
namespace Backend {

namespace {

const Feature support("support", {{.Configuration = R"({"baseUrl": "{server}support", "shouldSendDump": true})"}});
const Feature deleteAccount("delete_account", {{.Configuration = R"({"url": "{server}delete-account/{player}"})"}});
// By its own rules the game asks in room 10, which it doesn't ship.
const Feature rateUs("rate_us", {{.Configuration = R"({"first_show_room": 2})"}});

}  // namespace

}  // namespace Backend
