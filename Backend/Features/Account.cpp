#include "Backend/Feature.h"

// Where players find help and tell what they think of the game, and how they leave.
namespace Backend {

namespace {

const Feature support("support", {{.Configuration = R"({"baseUrl": "{server}support", "shouldSendDump": true})"}});
const Feature deleteAccount("delete_account", {{.Configuration = R"({"url": "{server}delete-account/{player}"})"}});
const Feature rateUs("rate_us", {{.Configuration = "{}", .MinLevel = 2}});

}  // namespace

}  // namespace Backend
