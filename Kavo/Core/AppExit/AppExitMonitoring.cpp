/*
 * Tells analytics of app exits that are newer than the newest one handled before, and maps
 * Android's exit codes to the game's own reasons. A stored timestamp carries the state from one
 * start to the next.
 */
#include "Kavo/Core/AppExit/AppExitMonitoring.h"

namespace Kavo::Core {

AppExitReason AppExitData::Reason() const {
    using enum AppExitReason;
    // Indexed by Android's codes.
    constexpr AppExitReason reasons[] = {Unknown,       CleanExit,     Crash,          LowMemory, Crash,
                                         Crash,         Anr,           Unknown,        Unknown,   ResourceLimit,
                                         UserRequested, UserRequested, DependencyDied, Unknown,   Anr};
    // Code 6 gives Anr; -1 and 42 lie outside the table and give Unknown.
    return RawReason >= 0 && RawReason < std::ssize(reasons) ? reasons[RawReason] : Unknown;
}

void AppExitMonitoringService::Initialize() {
    std::vector<AppExitData> exits;
    try {
        exits = _provider->LastAppExits();
    } catch (...) {
        ErrorHandler::Report(Errors::Infrastructure::AppExit::ReadExitReasonsFailedError,
                             "Failed to read historical process exit reasons", std::current_exception());
    }
    const auto last = _lastProcessed.Get();
    auto latest = last.value_or(0);
    for (const auto& exit : exits) {
        // Compares with the stored time, not with `latest`: exits come in any order, so after 30
        // both 45 and 40 have to pass.
        if (last && exit.TimestampMs > *last) {
            _analytics->SendEvent(AppExitEventData{Enums::Name(exit.Reason()), Text::From(exit.RawReason),
                                                   exit.Description, exit.TimestampMs});
        }
        latest = std::max(latest, exit.TimestampMs);
    }
    // An empty `last` differs from any number, so a first start without exits stores 0 and the
    // next one isn't taken for the first.
    if (latest != last) {
        _lastProcessed.Set(latest);
    }
}

void AppExitMonitoringInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NullAppExitReasonProvider>(Lifetime::Singleton).As<IAppExitReasonProvider>();
    builder.Register<AppExitMonitoringService>(Lifetime::Singleton).As<IInitializable>();
}

}  // namespace Kavo::Core
