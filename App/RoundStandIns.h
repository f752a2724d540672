#pragma once

namespace App {

// Rooms and rounds of the server, until there are any.
struct RoundStandInsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
