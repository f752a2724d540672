#pragma once

#include "Engine/Host/Device.h"

namespace Engine {

// A desktop that stands in for a phone: what it lacks is kept in memory and written to the console. Tests set the facts
// that are members here, and read the calls.
class DesktopDevice : public Object, public IDevice {
public:
    Engine::Reachability Reached = Engine::Reachability::Local;
    // Empty: the user's folder for application data, or what KAVO_DATA names.
    std::filesystem::path Folder;
    std::string Speaks;        // empty: from the locale
    std::optional<Rect> Safe;  // none: the whole screen

    std::string Copied;
    std::vector<std::string> Shared;
    std::vector<std::string> OpenedUrls;
    std::vector<Notification> Notifications;
    int ReviewsAsked = 0;
    // Off in tests: links are then only remembered.
    bool OpensUrls = true;

    std::string Model() const override;
    std::string Name() const override;
    std::string OperatingSystem() const override;
    int ProcessorCount() const override;
    int SystemMemoryMb() const override;
    std::string GraphicsName() const override { return "unknown"; }
    std::string GraphicsApi() const override { return "unknown"; }
    int GraphicsMemoryMb() const override { return 0; }
    std::string UniqueId() const override;
    std::string Language() const override;
    Engine::Reachability Reachability() const override { return Reached; }
    Vector2 ScreenSize() const override;
    Rect SafeArea() const override;
    std::string ProductName() const override { return "Kavo"; }
    std::string Version() const override;
    std::string ApplicationId() const override { return "com.kavo.bingo"; }
    DevicePlatform Platform() const override { return DevicePlatform::Android; }
    std::filesystem::path DataFolder() const override;

    bool OpenUrl(const std::string& url) override;
    void Copy(const std::string& text) override;
    void Share(const std::string& text) override;
    void Notify(Notification notification) override;
    void CancelNotification(int id) override;
    bool AskForReview() override;
};

}  // namespace Engine
