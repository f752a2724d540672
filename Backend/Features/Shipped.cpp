#include "Backend/Feature.h"

// Features that go by what the game ships: the server only lets players have them.
namespace Backend {

namespace {

const Feature errorReporting("error_reporting", {{}});
const Feature navButtons("nav_buttons", {{}});
const Feature room("room", {{}});

}  // namespace

}  // namespace Backend
