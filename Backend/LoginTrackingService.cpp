#include "Backend/Service.h"

// Keeps the latest login report of each player, for developers to read.
namespace Backend {

namespace {

Answer Track(const Call& call) {
    call.Save(call.Body<JsonValue>());
    return {};
}

const Service service({
    {"POST", "/login-tracking-service/public/v2/track/*", Access::Player, &Track},
});

}  // namespace

}  // namespace Backend
