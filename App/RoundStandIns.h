#pragma once

namespace App {

// What rounds need from those parts of the game that are not there yet: rooms and rounds of the server, points that are
// carried over to the next room, and the summary. When one comes, its part of this file goes.
struct RoundStandInsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
