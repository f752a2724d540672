/*
 * Keeps a file and beside it a copy, whose first line is the SHA-256 of the content that follows.
 * Read trusts a copy whose checksum fits over the file, and rewrites whichever of the two is
 * missing or wrong. Write deletes the copy before it touches the file, so that stopping halfway
 * doesn't leave an old copy beside new content.
 */
#include "Base/DoubledFile.h"

#include "Base/Crypto.h"

namespace Base::DoubledFile {

using Files::Path;

static Path CopyOf(Path path) {
    return path += ".copy";
}

// Deletes whatever has the copy's name, even a folder.
static void DeleteCopy(const Path& path) {
    Files::DeleteFolder(CopyOf(path));
}

// Ignores errors, such as a full disk: the file itself is in order, and gets a copy when it is read the next time.
static void WriteCopy(const Path& path, std::string_view content) {
    try {
        DeleteCopy(path);
        Files::Write(CopyOf(path), Crypto::Hex(Crypto::Sha256(content)).append("\n").append(content), Files::Private);
    } catch (const IoError&) {
    }
}

// Returns nothing if the copy is missing or damaged.
static std::optional<std::string> ReadCopy(const Path& path) {
    try {
        const auto copy = CopyOf(path);
        const auto text = Files::Exists(copy) ? Files::Read(copy) : "";
        // Without a line break find returns npos, and npos + 1 would wrap to 0. Clamped, the whole
        // text counts as the checksum and the content is empty.
        const auto end = std::min(text.find('\n'), text.size());
        auto content = text.substr(std::min(end + 1, text.size()));
        return text.substr(0, end) == Crypto::Hex(Crypto::Sha256(content)) ? std::optional(std::move(content))
                                                                           : std::nullopt;
    } catch (const IoError&) {
        return std::nullopt;
    }
}

static std::optional<std::string> ReadFile(const Path& path, bool hasCopy) {
    try {
        return Files::Exists(path) ? std::optional(Files::Read(path)) : std::nullopt;
    } catch (const IoError&) {
        // With a good copy an unreadable file counts as lost and is restored. Without one the
        // error goes to the caller, who would otherwise take the file for one that never existed.
        if (hasCopy) {
            return std::nullopt;
        }
        throw;
    }
}

static void ReportDamage(const Path& path) {
    std::string problem = "'" + path.string() + "' is lost.";
    if (Files::Exists(path)) {
        // Moving the file also frees its name for the restored one.
        problem = "'" + path.string() + "' is damaged and was moved to '" + Files::MoveAside(path).string() + "'.";
    }
    ReportUnhandled(std::make_exception_ptr(IoError(problem)));
}

std::optional<std::string> Read(const Path& path, const std::function<bool(const std::string&)>& isWhole) {
    // The copy comes first, because it decides whether an error in reading the file matters.
    auto copy = ReadCopy(path);
    auto content = ReadFile(path, copy.has_value());
    // A good copy settles it: content that differs is damaged even if isWhole would accept it.
    if (content && (copy ? content == copy : isWhole(*content))) {
        if (!copy) {
            WriteCopy(path, *content);
        }
        return content;
    }
    if (content || copy) {
        ReportDamage(path);
    }
    if (copy) {
        RunReporting([&] { Files::Write(path, *copy, Files::Private); });
    }
    return copy;
}

void Write(const Path& path, std::string_view content) {
    DeleteCopy(path);
    // If this throws, there is no copy, and the next Read lets isWhole judge what the file holds.
    Files::Write(path, content, Files::Private);
    WriteCopy(path, content);
}

}  // namespace Base::DoubledFile
