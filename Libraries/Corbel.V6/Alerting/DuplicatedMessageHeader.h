#pragma once

#include <string>

#include "Base/Collections.h"

namespace Corbel::V6 {

using namespace Base;

// Reports that a message names a header that its frame has set already; the frame's value stays. The event
// "DuplicatedMessageHeader" carries this report as text.
struct DuplicatedMessageHeader {
    OrderedMap<std::string, std::string> Headers;  // all headers of the message
    std::string Name;
    std::string OriginalValue;
    std::string NewValue;
    std::string MessageDetails;

    std::string Text() const {
        std::string text = "Message Details:\nHeaders:\n";
        for (const auto& [name, value] : Headers) {
            text += name + ": " + value + "\n";
        }
        return text + "Duplicated header: " + Name + "\nHeader old value: " + OriginalValue + "\nHeader new value " +
               NewValue + "\nMessage payload details: " + MessageDetails + "\n";
    }
};

}  // namespace Corbel::V6
