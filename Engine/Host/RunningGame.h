#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "Base/Object.h"

namespace Engine {

using namespace Base;

// The one game of a data folder, so that two never write there. Other starts of the program hand it the links that they
// were opened with.
class RunningGame final : public Object {
public:
    // Becomes the game of that folder, if need be after another game has ended. If there is a link and the other game
    // takes it, returns null. Throws an InvalidOperationError if neither happens within `patience`.
    static Ref<RunningGame> Begin(const std::filesystem::path& folder, const std::optional<std::string>& link = {},
                                  std::chrono::duration<double> patience = std::chrono::seconds(30));

    explicit RunningGame(const std::filesystem::path& folder);
    ~RunningGame() override;

    // Returns the links that other starts of the program were opened with since the last call. A start without a link
    // gives an empty text.
    std::vector<std::string> TakeLinks();

private:
    bool IsAlone() const;
    bool Send(std::string& text) const;

    // The running game holds the lock of this pipe, and the system frees it however the game ends. Links lie in the
    // pipe until they are read.
    int _pipe = -1;
    std::string _read;
    std::optional<std::string> _own;  // the link that this start has sent, which may still lie in the pipe
};

}  // namespace Engine
