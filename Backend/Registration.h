#pragma once

#include "Backend/Service.h"

namespace Backend {

// What the registration services answer: a token for the login service. Some add one that the device keeps.
struct Registration {
    std::string loginToken;
    bool firstRegistration = false;
    std::string installationToken;
};
BOOST_DESCRIBE_STRUCT(Registration, (), (loginToken, firstRegistration, installationToken))

}  // namespace Backend
