#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace TestAutomation {

struct AutomationSettings {
    // Any client can delete all data, so by default only programs on this machine can connect.
    std::string Address = "127.0.0.1";
    std::uint16_t Port = 8195;  // 0 takes a free one
    std::string MainSceneName = "MainScene";
    // If empty, the logs stand in "Logs" in the app's data folder.
    std::filesystem::path LogsPath;

    std::filesystem::path EditorLogsPath() const;
};

}  // namespace TestAutomation
