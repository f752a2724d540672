#pragma once

#include <exception>
#include <functional>
#include <string>

namespace Corbel::V6 {

// Fills the event that is being sent. Error and content stand before the metadata, in whatever order they are given.
class IEventBuilder {
public:
    virtual ~IEventBuilder() = default;
    virtual IEventBuilder& WithExceptionData(const std::exception_ptr& exception) = 0;
    // Ignores an empty text.
    virtual IEventBuilder& WithEventContent(std::string text) = 0;
    // Ignores an empty key.
    virtual IEventBuilder& WithMetadata(std::string key, std::string value) = 0;
};

// Sends events by the names under which they are registered.
class IEventBroker {
public:
    using Build = std::function<void(IEventBuilder& event)>;

    virtual ~IEventBroker() = default;
    // The event has gone through all observers when this returns.
    virtual void SendEvent(const std::string& name, const Build& build = nullptr) = 0;
};

}  // namespace Corbel::V6
