/*
 * Stores each picture in a file of its own and the id of the player's own picture in a text file
 * beside them. Reading treats a file error as a missing picture, while errors in writing reach the
 * caller.
 */
#include "Kavo/Features/UserProfile/FacebookAvatarCache.h"

namespace Kavo::Features::UserProfile {

// The id becomes part of a path, so only digits are accepted: "123" gives "123.png", while "12a"
// or "../1" gives nothing.
std::optional<Files::Path> FacebookAvatarCache::FilePath(const std::string& userId) const {
    const auto isId = !userId.empty() && userId.find_first_not_of("0123456789") == std::string::npos;
    return isId ? std::optional(_directory / (userId + ".png")) : std::nullopt;
}

std::string FacebookAvatarCache::ReadCurrentUserId() const {
    try {
        return Files::Exists(CurrentUserFile()) ? Text::Trim(Files::Read(CurrentUserFile())) : "";
    } catch (const IoError&) {
        return "";
    }
}

std::optional<std::string> FacebookAvatarCache::TryRead(const std::string& userId, UtcTime expireBefore) const {
    const auto path = FilePath(userId);
    try {
        if (!path || !Files::Exists(*path)) {
            return std::nullopt;
        }
        // The id file is only read for a picture that has expired.
        if (Files::LastWrite(*path) < expireBefore && ReadCurrentUserId() != userId) {
            Files::Delete(*path);
            return std::nullopt;
        }
        auto png = Files::Read(*path);
        return png.empty() ? std::nullopt : std::optional(std::move(png));
    } catch (const IoError&) {
        return std::nullopt;
    }
}

void FacebookAvatarCache::Write(const std::string& userId, const std::string& png) const {
    if (const auto path = FilePath(userId); path && !png.empty()) {
        Files::CreateFolder(_directory);
        Files::Write(*path, png);
    }
}

void FacebookAvatarCache::WriteCurrent(const std::string& userId, const std::string& png) const {
    const auto before = FilePath(ReadCurrentUserId());
    const auto path = FilePath(userId);
    Write(userId, png);
    if (!path || !Files::Exists(*path)) {
        return;
    }
    // For the same user both paths are equal, and deleting would remove the picture just written.
    // The id is written last, so if storing the picture fails, the former one stays marked.
    if (before && before != path) {
        Files::Delete(*before);
    }
    Files::Write(CurrentUserFile(), userId);
}

}  // namespace Kavo::Features::UserProfile
