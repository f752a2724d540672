#pragma once

namespace Kavo::Core {

// What the crash-reporting client starts with.
struct CrashReportOptions {
    std::string Environment;
    std::string Release;
    std::string Distribution;
    OrderedMap<std::string, std::string> DefaultTags;

    bool UsesOwnHttpMessageHandler = true;
    bool CapturesUnhandledExceptions = true;
    bool CapturesEngineExceptions = true;
    bool CapturesUnobservedTaskFailures = true;
    // Times when the app did not respond, of earlier runs.
    bool ReportsNotResponding = false;
    bool AttachesThreadDump = false;
};

// Reports crashes of the process, on phones.
class ICrashReportClient {
public:
    virtual ~ICrashReportClient() = default;
    virtual bool IsEnabled() const = 0;
    // Goes along with all later reports.
    virtual void SetUserId(std::string userId) = 0;
};

// In place of the client where there is none: keeps what it is told.
class CrashReportRecorder : public ICrashReportClient {
public:
    explicit CrashReportRecorder(CrashReportOptions options, bool isEnabled = true)
        : Options(std::move(options)), _isEnabled(isEnabled) {}
    bool IsEnabled() const override { return _isEnabled; }
    void SetUserId(std::string userId) override { UserId = std::move(userId); }

    const CrashReportOptions Options;
    std::string UserId;

private:
    bool _isEnabled;
};

}  // namespace Kavo::Core
