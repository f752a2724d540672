#pragma once

namespace Kavo::Core {

// The files that the service libraries of the game use, as Halcy::FileSystem::IFileSystem.
struct FileSystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
