#pragma once

#include "Base/Files.h"

namespace Kavo::Features::UserProfile {

// Keeps pictures on the device, as PNG files named by their users' ids. It knows which picture is the player's own:
// that one stays until another account replaces it.
class FacebookAvatarCache {
public:
    explicit FacebookAvatarCache(Files::Path directory) : _directory(std::move(directory)) {}

    // Empty if there is no picture. One that is older than `expireBefore` is deleted, unless it is the player's own.
    std::optional<std::string> TryRead(const std::string& userId, UtcTime expireBefore) const;
    // WriteCurrent() also marks the picture as the player's own. Nothing is written if `userId` can't be an id.
    void Write(const std::string& userId, const std::string& png) const;
    void WriteCurrent(const std::string& userId, const std::string& png) const;

private:
    std::optional<Files::Path> FilePath(const std::string& userId) const;
    Files::Path CurrentUserFile() const { return _directory / "current-user-id.txt"; }
    std::string ReadCurrentUserId() const;

    const Files::Path _directory;
};

}  // namespace Kavo::Features::UserProfile
