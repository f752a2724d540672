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
    // Whether it reports that the app did not respond in an earlier run.
    bool ReportsNotResponding = false;
    bool AttachesThreadDump = false;
};

// Reports crashes of the process, on phones.
class ICrashReportClient {
public:
    virtual ~ICrashReportClient() = default;
    virtual bool IsEnabled() const = 0;
    // All later reports carry this id.
    virtual void SetUserId(std::string userId) = 0;
};

// Takes the client's place where there is none, and keeps what it is told.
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
