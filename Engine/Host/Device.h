#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "Base/Object.h"
#include "Base/Time.h"
#include "Engine/Math.h"

namespace Engine {

using namespace Base;

enum class Reachability : std::uint8_t { None, Carrier, Local };
BOOST_DESCRIBE_ENUM(Reachability, None, Carrier, Local)
enum class DevicePlatform : std::uint8_t { Android, IPhone, Editor };
BOOST_DESCRIBE_ENUM(DevicePlatform, Android, IPhone, Editor)

struct Notification {
    int Id = 0;
    std::string Title;
    std::string Text;
    std::string Channel;
    UtcTime Due;
};

// The phone and its system, as far as the game asks. Unknown facts are "unknown" or 0.
class IDevice {
public:
    virtual ~IDevice() = default;

    virtual std::string Model() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string OperatingSystem() const = 0;
    virtual int ProcessorCount() const = 0;
    virtual int SystemMemoryMb() const = 0;
    virtual std::string GraphicsName() const = 0;
    virtual std::string GraphicsApi() const = 0;
    virtual int GraphicsMemoryMb() const = 0;
    // Random, and the same at every start.
    virtual std::string UniqueId() const = 0;
    // An English name, such as "German".
    virtual std::string Language() const = 0;
    virtual Engine::Reachability Reachability() const = 0;
    virtual Vector2 ScreenSize() const = 0;
    // In pixels, without notches and rounded corners.
    virtual Rect SafeArea() const = 0;
    virtual std::string ProductName() const = 0;
    virtual std::string Version() const = 0;
    virtual std::string ApplicationId() const = 0;
    virtual DevicePlatform Platform() const = 0;
    // The app's private folder.
    virtual std::filesystem::path DataFolder() const = 0;

    // Returns false if nothing on this device can open the address.
    virtual bool OpenUrl(const std::string& url) = 0;
    virtual void Copy(const std::string& text) = 0;
    virtual void Share(const std::string& text) = 0;
    virtual void Notify(Notification notification) = 0;
    virtual void CancelNotification(int id) = 0;
    // Asks the player for a review. Returns whether the system showed its question.
    virtual bool AskForReview() = 0;
};

// The device of this process: a desktop, until somebody sets another. Null brings the desktop back.
IDevice& Device();
// Returns the previous device.
Ref<IDevice> SetDevice(Ref<IDevice> device);

}  // namespace Engine
