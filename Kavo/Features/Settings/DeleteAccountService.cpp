/*
 * Reports the player's wish to analytics, then opens the configured page, or logs a warning if no
 * configuration is active.
 */
#include "Kavo/Features/Settings/DeleteAccountService.h"

#include "Kavo/Core/Network/WebPages.h"

namespace Kavo::Features::Settings {

static const ClassLogger Log("DeleteAccountService");

Task<> DeleteAccountService::OpenAsync(CancellationToken) {
    // Sent before the lookup, so it is counted even when no page opens.
    _analytics->SendEvent(DeleteAccountEventData());
    if (const auto entry = _configuration->GetActiveEntry()) {
        WebPages::OpenAddress(entry->Data->Url);
    } else {
        Log->Warn("The server hasn't said yet where accounts are deleted");
    }
    return ReadyTask();
}

}  // namespace Kavo::Features::Settings
