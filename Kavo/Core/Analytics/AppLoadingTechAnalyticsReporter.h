#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

// Counts the starts of the app on this device; a restart of the app counts too.
class IAppLaunchCounter {
public:
    virtual ~IAppLaunchCounter() = default;
    // 0 until this start is recorded.
    virtual std::int32_t LaunchNumber() const = 0;
    virtual void RecordLaunch() = 0;
};

// Tells how long players wait for their first screen.
class IAppLoadingTechAnalyticsReporter {
public:
    virtual ~IAppLoadingTechAnalyticsReporter() = default;
    virtual void Begin() = 0;
    // Only the first call after Begin counts.
    virtual void ReportSuccess() = 0;
};

class AppLaunchCounter final : public Object, public IAppLaunchCounter {
public:
    explicit AppLaunchCounter(Ref<IDataProvider> data) : _data(std::move(data)) {}
    std::int32_t LaunchNumber() const override { return _number; }
    void RecordLaunch() override;

private:
    Ref<IDataProvider> _data;
    std::int32_t _number = 0;
};

class AppLoadingTechAnalyticsReporter final : public Object, public IAppLoadingTechAnalyticsReporter {
public:
    AppLoadingTechAnalyticsReporter(Ref<ITechAnalyticsSender> sender, Ref<IAppLaunchCounter> launches,
                                    Ref<IClock> clock)
        : _sender(std::move(sender)), _launches(std::move(launches)), _clock(std::move(clock)) {}

    void Begin() override;
    void ReportSuccess() override;

private:
    Ref<ITechAnalyticsSender> _sender;
    Ref<IAppLaunchCounter> _launches;
    Ref<IClock> _clock;
    std::optional<TimeSpan> _begin;
};

}  // namespace Kavo::Core
