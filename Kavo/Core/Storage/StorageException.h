#pragma once

namespace Kavo::Core {

// The base of what the databases behind the store throw.
class StorageException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "StorageException"; }
    // The stored data itself is damaged: trying again does not help, recovering does.
    virtual bool IsCorrupt() const noexcept { return false; }
};

}  // namespace Kavo::Core
