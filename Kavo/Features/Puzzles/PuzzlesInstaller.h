/*
 * Declares the installer that adds the event's services to a container.
 */
#pragma once

namespace Kavo::Features::Puzzles {

struct PuzzlesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Puzzles
