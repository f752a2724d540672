#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/DataProvider/StoredValue.h"

namespace Kavo::Core {

enum class AppExitReason : std::int32_t {
    Unknown,
    CleanExit,
    UserRequested,
    LowMemory,
    Anr,
    Crash,
    ResourceLimit,
    DependencyDied,
};
BOOST_DESCRIBE_ENUM(AppExitReason, Unknown, CleanExit, UserRequested, LowMemory, Anr, Crash, ResourceLimit,
                    DependencyDied)

// How an earlier process of the app ended, as the system has written it down.
struct AppExitData {
    // Android's code.
    std::int32_t RawReason = 0;
    std::optional<std::string> Description;
    // Milliseconds since 1970.
    std::int64_t TimestampMs = 0;

    AppExitReason Reason() const;
};

class IAppExitReasonProvider {
public:
    virtual ~IAppExitReasonProvider() = default;
    // Returns the exits in any order. May throw.
    virtual std::vector<AppExitData> LastAppExits() = 0;
};

// For systems that don't record how an app ended.
class NullAppExitReasonProvider final : public IAppExitReasonProvider {
public:
    std::vector<AppExitData> LastAppExits() override { return {}; }
};

struct AppExitEventData {
    static constexpr auto EventName = "APP_EXIT";
    std::string ExitReason;
    std::string RawReason;
    std::optional<std::string> ExitDescription;
    std::int64_t ExitTimestampClient = 0;
};
BOOST_DESCRIBE_STRUCT(AppExitEventData, (), (ExitReason, RawReason, ExitDescription, ExitTimestampClient))

// At each start, tells analytics once how the app has ended since the last one. The first start after the installation
// only remembers the newest exit.
class AppExitMonitoringService final : public Object, public IInitializable {
public:
    AppExitMonitoringService(Ref<IAppExitReasonProvider> provider, Ref<IDataProviderFactory> data,
                             Ref<IAnalyticsSender> analytics)
        : _provider(std::move(provider)),
          _lastProcessed(data->GetDataProvider("local/AppExitMonitoring"), "lastProcessedExitTimestampMs"),
          _analytics(std::move(analytics)) {}

    void Initialize() override;

private:
    const Ref<IAppExitReasonProvider> _provider;
    StoredValue<std::optional<std::int64_t>> _lastProcessed;
    const Ref<IAnalyticsSender> _analytics;
};

struct AppExitMonitoringInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
