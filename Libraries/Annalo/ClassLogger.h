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
// It takes its logger when it is first used, and a new one after LogManager::Init. It is never destroyed, so the last
// destructors may still log.
class ClassLogger {
public:
    constexpr explicit ClassLogger(const char* tag) : _tag(tag) {}

    const Logger& Get() const;
    const Logger* operator->() const { return &Get(); }
    operator const Logger&() const { return Get(); }

private:
    struct Taken;
    const Logger& Take(std::uint32_t turn) const;

    const char* _tag;
    mutable std::atomic<const Taken*> _taken = nullptr;
};

}  // namespace Annalo
