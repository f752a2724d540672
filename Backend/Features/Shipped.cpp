#include "Backend/Feature.h"

// Features whose data the game ships: the server only says that players have them.
namespace Backend {

namespace {

const Feature errorReporting("error_reporting", {{}});
const Feature navButtons("nav_buttons", {{}});
const Feature room("room", {{}});

}  // namespace

}  // namespace Backend
