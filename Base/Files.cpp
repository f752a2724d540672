/*
 * Reads, writes, moves and lists files through Linux system calls and std::filesystem, and turns
 * failures into an IoError with the path and the system's text. File wraps a descriptor and
 * remembers its last error code, so callers can chain steps and ask for the reason once. Write()
 * builds the content in a second file and renames it over the target, so readers find the old
 * content or the new, not a part. The Async functions run the same blocking functions through
 * Workers::Run.
 */
#include "Base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <ctime>

#include "Base/SystemClock.h"
#include "Base/Text.h"

namespace Base::Files {

namespace {

// The ending of the file that an interrupted Write() leaves behind. List() leaves such files out.
constexpr std::string_view UnfinishedSuffix = ".unfinished";

// Takes the code as an argument, because errno could change while the message is being put
// together.
[[noreturn]] void Throw(const char* what, const Path& path, int error) {
    throw IoError(std::string("Can't ") + what + " '" + path.string() + "': " + std::generic_category().message(error));
}

// Owns one descriptor. A failed open leaves -1 and the error code, so check Error() before the
// first use.
class File {
public:
    File(const Path& path, int flags, mode_t mode = 0)
        : _descriptor(::open(path.c_str(), flags | O_CLOEXEC, mode)), _error(_descriptor < 0 ? errno : 0) {}
    // A copy would close the same descriptor twice, and the number may belong to another file by
    // then.
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    ~File() { Close(); }

    // The error code of the last call that failed; 0 if none did.
    int Error() const { return _error; }

    // write() may take fewer bytes than offered, so the rest is offered again. A signal that
    // interrupts the call is no failure.
    bool Write(std::string_view content) {
        while (!content.empty()) {
            auto written = ::write(_descriptor, content.data(), content.size());
            if (written >= 0) {
                content.remove_prefix(written);
            } else if (errno != EINTR) {
                return Check(-1);
            }
        }
        return true;
    }
    // Returns 0 both at the end of the file and after a failure; only Error() tells them apart.
    std::size_t Read(char* into, std::size_t length) {
        while (true) {
            auto got = ::read(_descriptor, into, length);
            if (got >= 0) {
                return got;
            }
            if (errno != EINTR) {
                Check(-1);
                return 0;
            }
        }
    }
    bool Flush() { return Check(::fsync(_descriptor)); }
    // Forgets the descriptor before closing it, so the destructor doesn't close it again, even if
    // this close fails.
    bool Close() { return _descriptor < 0 || Check(::close(std::exchange(_descriptor, -1))); }

private:
    bool Check(int result) {
        if (result != 0) {
            _error = errno;
        }
        return result == 0;
    }

    // Has to stay above _error, whose initializer reads it together with the errno of the open.
    int _descriptor;
    int _error;
};

struct stat StatusOf(const Path& path) {
    struct stat status{};
    if (::stat(path.c_str(), &status) != 0) {
        Throw("look at", path, errno);
    }
    return status;
}

// '*' takes any number of bytes, '?' exactly one. With "*.txt" and "a.txt.txt" the first ".txt"
// uses up the pattern while text remains, so the star takes more until the second ".txt" ends
// both. Going back to the last star is enough; earlier ones never need to change.
bool Matches(std::string_view name, std::string_view pattern) {
    // After a mismatch the last star takes one character more.
    std::size_t n = 0;
    std::size_t p = 0;
    std::size_t star = std::string_view::npos;
    std::size_t afterStar = 0;
    while (n < name.size()) {
        if (p < pattern.size() && pattern[p] == '*') {
            star = p++;
            afterStar = n;
        } else if (p < pattern.size() && (pattern[p] == '?' || pattern[p] == name[n])) {
            p++;
            n++;
        } else if (star != std::string_view::npos) {
            p = star + 1;
            n = ++afterStar;
        } else {
            return false;
        }
    }
    // Only stars may be left over: "a*" matches "a", but "a?" doesn't.
    return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

}  // namespace

// Doesn't ask for the size first, so it also reads files that grow or report none. For 5000 bytes
// the buffer grows to 4096, then 8192, and is cut to 5000 at the end.
std::string Read(const Path& path) {
    File file(path, O_RDONLY);
    std::string content;
    std::size_t length = 0;
    while (!file.Error()) {
        // A full buffer has to grow before the next read, because a request for no bytes returns 0
        // and would look like the end of the file.
        if (length == content.size()) {
            content.resize(std::max<std::size_t>(4096, content.size() * 2));
        }
        auto got = file.Read(content.data() + length, content.size() - length);
        if (got == 0) {
            break;
        }
        length += got;
    }
    if (file.Error()) {
        Throw("read", path, file.Error());
    }
    content.resize(length);
    return content;
}

void Write(const Path& path, std::string_view content, Access access) {
    // A device or a pipe gets the content written into it, because replacing it would remove it.
    if (struct stat status{};
        ::stat(path.c_str(), &status) == 0 && !S_ISREG(status.st_mode) && !S_ISDIR(status.st_mode)) {
        // No Flush() here, as fsync() fails on a pipe. A folder doesn't come this way; the rename
        // below refuses it.
        File device(path, O_WRONLY);
        if (device.Error() || !device.Write(content) || !device.Close()) {
            Throw("write", path, device.Error());
        }
        return;
    }
    // Takes the first name that no other writer is using.
    for (int number = 0;; number++) {
        // Stays in the folder of the target, because a rename can't cross file systems. "a.txt" is
        // first tried as "a.txt.0.unfinished", then as "a.txt.1.unfinished".
        auto unfinished = path;
        unfinished += "." + std::to_string(number) + std::string(UnfinishedSuffix);
        // O_EXCL lets only one writer create the name. Private content gets its narrow mode at
        // creation, so there is no moment at which others could open it.
        File file(unfinished, O_WRONLY | O_CREAT | O_EXCL, access == Private ? 0600 : 0666);
        if (file.Error() == EEXIST) {
            // No write takes an hour, so a process was killed while it was writing this file.
            struct stat status{};
            if (::stat(unfinished.c_str(), &status) == 0 && status.st_mtime < ::time(nullptr) - 3600) {
                ::unlink(unfinished.c_str());
            }
            // Goes on with the next number even after removing an old file; the freed name serves
            // later writes.
            continue;
        }
        if (file.Error()) {
            Throw("write", path, file.Error());
        }
        // The content has to be on the disk before the rename, or a power cut could leave the
        // target's name on an incomplete file. The first step that fails skips the others, and its
        // code is kept.
        auto error = file.Write(content) && file.Flush() && file.Close() ? 0 : file.Error();
        if (!error && ::rename(unfinished.c_str(), path.c_str()) != 0) {
            // Saved now, because the unlink below may overwrite errno.
            error = errno;
        }
        if (error) {
            ::unlink(unfinished.c_str());
            Throw("write", path, error);
        }
        return;
    }
}

// O_APPEND puts each write at the end as it is at that moment, even with several writers. Unlike
// Write(), a failure can leave a part of the content behind.
void Append(const Path& path, std::string_view content) {
    File file(path, O_WRONLY | O_CREAT | O_APPEND, 0666);
    if (file.Error() || !file.Write(content) || !file.Close()) {
        Throw("append to", path, file.Error());
    }
}

// Fails if the target exists, where a plain rename would replace it. The check and the move are
// one step, and both paths have to be on the same file system.
void Move(const Path& from, const Path& to) {
    if (::renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) != 0) {
        Throw("move", from, errno);
    }
}

Path MoveAside(const Path& path) {
    // If the name is taken, tries the next second.
    for (auto time = SystemClock().UtcNow();; time += std::chrono::seconds(1)) {
        auto digits = Text::Iso(time);
        std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
        auto aside = path;
        // Fourteen digits reach from the year to the second, so one second more gives a new name.
        aside += ".corrupt-" + digits.substr(0, 14);
        if (!Exists(aside)) {
            // If someone takes the name after the check, this throws instead of replacing their
            // file.
            Move(path, aside);
            return aside;
        }
    }
}

// A missing file counts as deleted. An empty folder is removed, too.
void Delete(const Path& path) {
    if (::remove(path.c_str()) != 0 && errno != ENOENT) {
        Throw("delete", path, errno);
    }
}

// A path that can't be looked at, for instance for lack of rights, counts as missing.
bool Exists(const Path& path) {
    std::error_code ignored;
    return std::filesystem::exists(path, ignored);
}

std::uint64_t Size(const Path& path) {
    return StatusOf(path).st_size;
}

UtcTime LastWrite(const Path& path) {
    auto time = StatusOf(path).st_mtim;
    // Counts in steps of 100 nanoseconds and drops the rest: 1250 ns become 12 steps.
    return UtcTime(std::chrono::seconds(time.tv_sec) + TimeSpan(time.tv_nsec / 100));
}

void CreateFolder(const Path& path) {
    std::error_code error;
    // Creates missing parents as well, and a folder that is already there is no error.
    std::filesystem::create_directories(path, error);
    if (error) {
        Throw("create", path, error.value());
    }
}

void DeleteFolder(const Path& path) {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    if (error) {
        Throw("delete", path, error.value());
    }
}

// Looks only at the folder itself, not below it. A missing folder gives an empty list; other
// errors throw, even after some files were found.
std::vector<Path> List(const Path& folder, std::string_view pattern) {
    std::vector<Path> files;
    std::error_code error;
    std::filesystem::directory_iterator entry(folder, error);
    for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error)) {
        auto name = entry->path().filename().string();
        // Separate from `error`, so a file that vanishes during the listing is left out instead of
        // ending it.
        std::error_code gone;
        if (!name.ends_with(UnfinishedSuffix) && Matches(name, pattern) && entry->is_regular_file(gone)) {
            files.push_back(entry->path());
        }
    }
    if (error && error != std::errc::no_such_file_or_directory) {
        Throw("list", folder, error.value());
    }
    // The system gives no fixed order. This one goes by bytes, so "B" comes before "a".
    std::ranges::sort(files, {}, [](const Path& path) -> const std::string& { return path.native(); });
    return files;
}

// Compares whole parts of the path: "a..b" passes, "a/../b" is refused although it would end up
// inside. An absolute name would replace the root in the join below, and a zero byte would cut the
// name short in the system calls.
Path Inside(const Path& root, std::string_view name) {
    Path path(name);
    if (name.empty() || name.find('\0') != std::string_view::npos || path.is_absolute() ||
        std::ranges::find(path, "..") != path.end()) {
        throw ArgumentError("name", "A file name has to stay inside its folder.");
    }
    return root / path;
}

// The path is taken by value and moved into the job, as the caller's own may be gone when a worker
// gets to it. The functions below do the same with their arguments.
Task<std::string> ReadAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { return Read(path); }, std::move(token));
}

Task<> WriteAsync(Path path, std::string content, Access access, CancellationToken token) {
    return Workers::Run(
        [path = std::move(path), content = std::move(content), access] { Write(path, content, access); },
        std::move(token));
}

Task<> AppendAsync(Path path, std::string content, CancellationToken token) {
    return Workers::Run([path = std::move(path), content = std::move(content)] { Append(path, content); },
                        std::move(token));
}

Task<> MoveAsync(Path from, Path to, CancellationToken token) {
    return Workers::Run([from = std::move(from), to = std::move(to)] { Move(from, to); }, std::move(token));
}

Task<> DeleteAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { Delete(path); }, std::move(token));
}

Task<bool> ExistsAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { return Exists(path); }, std::move(token));
}

Task<std::uint64_t> SizeAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { return Size(path); }, std::move(token));
}

Task<UtcTime> LastWriteAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { return LastWrite(path); }, std::move(token));
}

Task<> CreateFolderAsync(Path path, CancellationToken token) {
    return Workers::Run([path = std::move(path)] { CreateFolder(path); }, std::move(token));
}

Task<std::vector<Path>> ListAsync(Path folder, std::string pattern, CancellationToken token) {
    // The pattern has to be an owned string here, because List() only views it while the job runs.
    return Workers::Run([folder = std::move(folder), pattern = std::move(pattern)] { return List(folder, pattern); },
                        std::move(token));
}

}  // namespace Base::Files
