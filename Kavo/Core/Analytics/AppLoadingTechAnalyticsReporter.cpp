/*
 * Numbers the launches in the stored data and times the loading of the app from Begin to the first
 * ReportSuccess.
 */
#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/DataProvider/StoredValue.h"

namespace Kavo::Core {

void AppLaunchCounter::RecordLaunch() {
    // A counter records one launch however often it is called; a new counter continues from the
    // stored count.
    if (_number == 0) {
        StoredValue<std::int32_t> count(_data, "AppLaunchCount");
        _number = count.Get() + 1;
        count.Set(_number);
    }
}

void AppLoadingTechAnalyticsReporter::Begin() {
    _launches->RecordLaunch();
    _begin = _clock->Elapsed();
    _sender->SendEvent(AppLoadStartedEventData{_launches->LaunchNumber()});
}

void AppLoadingTechAnalyticsReporter::ReportSuccess() {
    // Taking the start time out leaves it empty, so a second call, or one before Begin, sends
    // nothing.
    if (const auto begin = std::exchange(_begin, {})) {
        const auto duration = std::chrono::duration_cast<std::chrono::milliseconds>(_clock->Elapsed() - *begin);
        _sender->SendEvent(AppLoadFinishedEventData{_launches->LaunchNumber(), duration.count()});
    }
}

}  // namespace Kavo::Core
