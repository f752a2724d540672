#include "Backend/Feature.h"

// Where players find help, and how they leave.
namespace Backend {

namespace {

const Feature support("support", {{.Configuration = R"({"baseUrl": "{server}support", "shouldSendDump": true})"}});
const Feature deleteAccount("delete_account", {{.Configuration = R"({"url": "{server}delete-account/{player}"})"}});

}  // namespace

}  // namespace Backend
