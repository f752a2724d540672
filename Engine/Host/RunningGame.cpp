/*
 * Keeps a data folder to one game by a lock on a named pipe in it, and carries links through the
 * same pipe. Begin polls for the lock; while another start holds it, one with a link writes that
 * into the pipe and leaves once it has been read. The holder has to call TakeLinks regularly, or
 * such starts wait until their patience ends.
 */
#include "Engine/Host/RunningGame.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <thread>

#include "Base/Errors.h"
#include "Engine/Console.h"

namespace Engine {

RunningGame::RunningGame(const std::filesystem::path& folder) {
    const auto path = folder / "running-game";
    // If the pipe is there from an earlier run, this fails with EEXIST and open takes the existing
    // one.
    mkfifo(path.c_str(), S_IRUSR | S_IWUSR);
    // Opens both ends of the pipe, so that this works without another process. A browser that the game opens must not
    // inherit the lock.
    _pipe = open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC);
    // If this folder can't be written to, two games can't spoil anything there either.
    if (_pipe < 0) {
        Console::Warning("'" + path.string() + "' can't be opened: " + std::strerror(errno));
    }
}

RunningGame::~RunningGame() {
    close(_pipe);
}

Ref<RunningGame> RunningGame::Begin(const std::filesystem::path& folder, const std::optional<std::string>& link,
                                    std::chrono::duration<double> patience) {
    auto game = Make<RunningGame>(folder);
    // The zero byte marks the end of a link, so even an empty link has one byte to send.
    auto unsent = link.value_or("") + '\0';
    const auto start = std::chrono::steady_clock::now();
    bool isTold = false;
    while (!game->IsAlone()) {
        if (link && game->Send(unsent)) {
            return nullptr;
        }
        const auto waited = std::chrono::steady_clock::now() - start;
        if (waited > patience) {
            throw InvalidOperationError("Another game plays on '" + folder.string() + "'.");
        }
        if (waited > std::chrono::seconds(1) && !std::exchange(isTold, true)) {
            Console::Info("Waits for another game on '" + folder.string() + "'. KAVO_DATA can name another folder.");
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    // The whole link was written, but the other game ended before Send saw it read. TakeLinks must
    // not report it as a later start's.
    if (unsent.empty()) {
        game->_own = link;
    }
    return game;
}

bool RunningGame::IsAlone() const {
    return _pipe < 0 || flock(_pipe, LOCK_EX | LOCK_NB) == 0;
}

// True once all of it has been read.
bool RunningGame::Send(std::string& text) const {
    // Doesn't block: what a full pipe refuses stays in the text for the next call.
    if (const auto sent = write(_pipe, text.data(), text.size()); sent > 0) {
        text.erase(0, static_cast<std::size_t>(sent));
    }
    int unread = 0;
    return text.empty() && ioctl(_pipe, FIONREAD, &unread) == 0 && unread == 0;
}

std::vector<std::string> RunningGame::TakeLinks() {
    std::array<char, 4096> part{};
    for (ssize_t size = 0; (size = read(_pipe, part.data(), part.size())) > 0;) {
        _read.append(part.data(), static_cast<std::size_t>(size));
    }
    std::vector<std::string> links;
    for (auto end = _read.find('\0'); end != _read.npos; end = _read.find('\0')) {
        auto link = _read.substr(0, end);
        _read.erase(0, end + 1);
        // Drops one match, so that the same link from a later start still counts.
        if (link == _own) {
            _own.reset();
        } else {
            links.push_back(std::move(link));
        }
    }
    return links;
}

}  // namespace Engine
