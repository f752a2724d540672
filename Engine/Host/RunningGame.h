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
    // Becomes that game, if need be after the end of another. With a link, null once the other one has taken that.
    // Throws an InvalidOperationError if neither happens for so long.
    static Ref<RunningGame> Begin(const std::filesystem::path& folder, const std::optional<std::string>& link = {},
                                  std::chrono::duration<double> patience = std::chrono::seconds(30));

    explicit RunningGame(const std::filesystem::path& folder);
    ~RunningGame() override;

    // What other starts were opened with since the last call; empty texts of those without a link.
    std::vector<std::string> TakeLinks();

private:
    bool IsAlone() const;
    bool Send(std::string& text) const;

    // Its lock tells who runs, and the system frees it whatever ends that. The links lie in it until they are read.
    int _pipe = -1;
    std::string _read;
    std::optional<std::string> _own;  // may still lie there
};

}  // namespace Engine
