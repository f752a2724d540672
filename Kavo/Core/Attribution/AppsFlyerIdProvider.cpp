/*
 * Hands out the installation's id once it is published, or an empty text after 40 seconds of
 * scaled time.
 */
#include "Kavo/Core/Attribution/AppsFlyerIdProvider.h"

namespace Kavo::Core {

static const ClassLogger Log("AppsFlyerIdProvider");

Task<std::string> AppsFlyerIdProvider::GetAppsflyerId() {
    constexpr int LongestWait = 40;
    CancellationSource limit;
    limit.CancelAfter(Seconds(LongestWait), Time::Scaled);
    auto id = co_await Quietly(Attached(_id.Task(), limit.Token()));
    // A published empty id also ends the wait, but without this warning.
    if (!id) {
        Log->WarnFormat("AppsFlyer SDK start response was not received in {0} seconds", LongestWait);
    }
    co_return id.value_or("");
}

}  // namespace Kavo::Core
