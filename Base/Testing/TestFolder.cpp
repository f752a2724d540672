/*
 * Creates a uniquely named folder below the system's temporary one and removes it again.
 */
#include "Base/Testing/TestFolder.h"

#include "Base/Guid.h"

namespace Base {

TestFolder::TestFolder() : Path(std::filesystem::temp_directory_path() / ("kavo-" + Guid::New().Digits())) {
    std::filesystem::create_directory(Path);
}

TestFolder::~TestFolder() {
    // A destructor mustn't throw, so a failure to delete is dropped.
    std::error_code ignored;
    std::filesystem::remove_all(Path, ignored);
}

}  // namespace Base
