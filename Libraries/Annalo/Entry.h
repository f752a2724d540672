#pragma once

#include <chrono>
#include <exception>
#include <string_view>

#include "Base/Time.h"
#include "Libraries/Annalo/LogLevel.h"

namespace Annalo {

using namespace Base;

// One message on its way to the targets. Its texts live only as long as the call that writes it: a target that keeps
// them has to copy them.
struct Entry {
    // The device's local time. The time zone is looked up only once, so times never jump back within a run.
    static std::chrono::local_time<TimeSpan> Now();

    LogLevel Level = LogLevel::Info;
    std::string_view Tag;
    std::string_view Message;
    // A bit for each category that the message belongs to; 0 for none.
    std::int64_t Category = 0;
    std::chrono::local_time<TimeSpan> TimeStamp;
    std::exception_ptr Exception;
};

}  // namespace Annalo
