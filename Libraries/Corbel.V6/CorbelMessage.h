#pragma once

#include <string>

#include "Base/Collections.h"

namespace Corbel::V6 {

using namespace Base;

// What a client reads and writes.
struct CorbelMessage {
    CorbelMessage() = default;
    // Takes its id from the header "message-id", or gets a new one if there is none.
    explicit CorbelMessage(std::string payload, OrderedMap<std::string, std::string> headers = {});

    std::string Id;
    std::string Payload;
    OrderedMap<std::string, std::string> Headers;

    // For logs.
    std::string Text() const { return "Message[id=" + Id + ", payload=" + Payload + "]"; }
};

}  // namespace Corbel::V6
