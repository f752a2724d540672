#pragma once

#include <chrono>
#include <exception>
#include <string_view>

#include "Base/Time.h"
#include "Libraries/Annalo/LogLevel.h"

namespace Annalo {

using namespace Base;

// One message on its way to the targets. Its texts live as long as the call that writes it: who keeps them, copies
// them.
struct Entry {
    // What the device's clock shows now. The time zone is looked up once, so times never jump back within a run.
    static std::chrono::local_time<TimeSpan> Now();

    LogLevel Level = LogLevel::Info;
    std::string_view Tag;
    std::string_view Message;
    // A bit mask; 0 is none.
    std::int64_t Category = 0;
    std::chrono::local_time<TimeSpan> TimeStamp;
    std::exception_ptr Exception;
};

}  // namespace Annalo
