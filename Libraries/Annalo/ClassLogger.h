#pragma once

#include <atomic>

#include "Libraries/Annalo/Logger.h"

namespace Annalo {

// The logger that all objects of a class share, one line in its .cpp:
//
//     static const ClassLogger Log("StateStore");
//     ...
//     Log->Warn("The record is damaged.", std::current_exception());
//
// It takes its logger when it is first used, not while the program loads, and is never destroyed.
class ClassLogger {
public:
    constexpr explicit ClassLogger(const char* tag) : _tag(tag) {}

    const Logger& Get() const;
    const Logger* operator->() const { return &Get(); }
    operator const Logger&() const { return Get(); }

private:
    const char* _tag;
    mutable std::atomic<const Logger*> _logger = nullptr;
};

}  // namespace Annalo
