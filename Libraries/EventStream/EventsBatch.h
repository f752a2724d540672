#pragma once

#include "Base/Guid.h"
#include "Libraries/Halcy.FileSystem/IFileSystem.h"

namespace EventStream {

using namespace Base;
using Halcy::FileSystem::IFileSystem;
using Halcy::FileSystem::Path;

// A closed file of events, waiting for its upload.
struct BatchFile {
    Path File;
    // The batch's id, which is also that of its upload, however often that is tried.
    Base::Guid Guid;
    // When it was closed, in ticks of 100 ns since 1601.
    std::int64_t Created = 0;
    std::int64_t Size = 0;
};

struct JsonLineEventsBatch {
    std::string UserId;
    BatchFile File;
    // One event a line.
    std::string Events;
    // Whether no other batch of this user waits.
    bool IsLast = false;
};

}  // namespace EventStream
