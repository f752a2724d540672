#pragma once

#include "Base/Collections.h"

namespace Backend {

using namespace Base;

// A frame of STOMP 1.2, as the server speaks it. Without a command it is a heart-beat.
struct Stomp {
    std::string Command;
    OrderedMap<std::string, std::string> Headers;
    std::string Body;

    // Empty if there is none.
    std::string Header(std::string_view name) const;
    std::string Write() const;
    // Nothing for what is no frame.
    static std::optional<Stomp> Read(const std::string& bytes);
};

}  // namespace Backend
