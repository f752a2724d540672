/*
 * Binds the service libraries' IFileSystem to one StandardFileSystem that the whole container
 * shares.
 */
#include "Kavo/Core/FileSystem/FileSystemInstaller.h"

#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace Kavo::Core {

void FileSystemInstaller::Install(ContainerBuilder& builder) {
    using namespace Halcy::FileSystem;
    builder.Register<StandardFileSystem>(Lifetime::Singleton).As<IFileSystem>();
}

}  // namespace Kavo::Core
