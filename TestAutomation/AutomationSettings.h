#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace TestAutomation {

struct AutomationSettings {
    // Whoever calls can wipe everything, so it is this machine only unless somebody wants more.
    std::string Address = "127.0.0.1";
    std::uint16_t Port = 8195;  // 0 takes a free one
    std::string MainSceneName = "MainScene";
    // Empty: "Logs" in the app's data folder.
    std::filesystem::path LogsPath;

    std::filesystem::path EditorLogsPath() const;
};

}  // namespace TestAutomation
