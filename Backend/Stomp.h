#pragma once

#include "Base/Collections.h"

namespace Backend {

using namespace Base;

// A frame of STOMP 1.2. One without a command is a heart-beat.
struct Stomp {
    std::string Command;
    OrderedMap<std::string, std::string> Headers;
    std::string Body;

    // The header's value; empty if the frame lacks it.
    std::string Header(std::string_view name) const;
    std::string Write() const;
    // Reads a frame; empty if the bytes are none.
    static std::optional<Stomp> Read(const std::string& bytes);
};

}  // namespace Backend
