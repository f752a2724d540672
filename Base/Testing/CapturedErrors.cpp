/*
 * Living captures stand in one list, and Report() hands its error to the newest, at the back. One
 * mutex guards the list and the lines of each capture, so none can go while it is being given a
 * line.
 */
#include "Base/Testing/CapturedErrors.h"

#include <gtest/gtest.h>

namespace Base {

// Recursive, since Report() still holds it when Take() locks it again.
static std::recursive_mutex mutex;
static std::vector<CapturedErrors*> living;

CapturedErrors::CapturedErrors() {
    const std::lock_guard lock(mutex);
    living.push_back(this);
}

CapturedErrors::~CapturedErrors() {
    const std::lock_guard lock(mutex);
    std::erase(living, this);
}

std::vector<std::string> CapturedErrors::Lines() const {
    const std::lock_guard lock(mutex);
    return _lines;
}

void CapturedErrors::Report(const std::string& error) {
    const std::lock_guard lock(mutex);
    if (living.empty()) {
        ADD_FAILURE() << "An error was written down, and nothing captures it: " << error;
    } else {
        living.back()->Take(error);
    }
}

void CapturedErrors::Take(const std::string& line) {
    const std::lock_guard lock(mutex);
    _lines.push_back(line);
}

}  // namespace Base
