#pragma once

#include "Base/Files.h"

namespace Kavo::Features::UserProfile {

// Pictures on the device, as PNG files named by their users. It knows whose the player's own is: that one stays until
// he has another.
class FacebookAvatarCache {
public:
    explicit FacebookAvatarCache(Files::Path directory) : _directory(std::move(directory)) {}

    // Others' pictures from before that time are deleted.
    std::optional<std::string> TryRead(const std::string& userId, UtcTime expireBefore) const;
    // Does nothing for what is no id.
    void Write(const std::string& userId, const std::string& png) const;
    void WriteCurrent(const std::string& userId, const std::string& png) const;

private:
    std::optional<Files::Path> FilePath(const std::string& userId) const;
    Files::Path CurrentUserFile() const { return _directory / "current-user-id.txt"; }
    std::string ReadCurrentUserId() const;

    const Files::Path _directory;
};

}  // namespace Kavo::Features::UserProfile
