#pragma once

#include <any>
#include <exception>
#include <string>

namespace Corbel::V6 {

// Is told what happens in a client, for the rules that raise alerts. Any thread may call it, and it never throws.
class IAlertEventHandler {
public:
    virtual ~IAlertEventHandler() = default;
    // The type tells what the data is: mostly a message's id, as a std::string.
    virtual void HandleEvent(const std::string& type, std::any data = {}, std::exception_ptr exception = nullptr) = 0;
};

class NullAlertEventHandler : public IAlertEventHandler {
public:
    void HandleEvent(const std::string&, std::any, std::exception_ptr) override {}
};

}  // namespace Corbel::V6
