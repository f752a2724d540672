/*
 * Opens the support page with a query that describes the player, the device and the build.
 * OpenAsync() first sends a card with the logs, and its number becomes log_id, which is why the
 * page has to wait for the card. The card is a help and not a condition: if sending fails, a
 * warning is reported and the page opens without a number. Values that are empty are left out of
 * the address.
 */
#include "Kavo/Features/Settings/SupportService.h"

#include "Base/Uri.h"
#include "Engine/Host/Device.h"
#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Core/UserService/DeviceInfoProvider.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Features::Settings {

Task<> SupportService::OpenAsync(SupportContactArea contactArea, CancellationToken token) {
    // Settled() hands back the finished task instead of throwing, so the failure can be examined
    // below.
    const auto card = co_await Settled(_cards->SendCardAsync("support", Config().ShouldSendDump, token));
    // Sending may end on another thread, and what follows belongs on the main one.
    co_await MainThread();
    // Settled() can also hold back a cancellation. Without this check a cancelled call would be
    // reported as a failed card and would still open the page.
    token.ThrowIfCancelled();
    if (!card.IsCompleted()) {
        ErrorHandler::Report(Errors::Settings::SendLogsFailedWarning,
                             "Failed to send logs before opening the support page.", card.Error());
    }
    WebPages::OpenAddress(PageUrl(contactArea, card.IsCompleted() ? Text::From(Outcome(card).Value()) : ""));
}

SupportConfig SupportService::Config() const {
    // Without an active entry or its data the defaults apply: an empty address and no dump.
    const auto entry = _configuration->GetActiveEntry();
    return entry && entry->Data ? *entry->Data : SupportConfig();
}

std::string SupportService::PageUrl(SupportContactArea contactArea, const std::string& logId) const {
    const auto& language = Localization::Selected();
    const auto [platform, deviceType] = SupportNamesOf(Device().Platform(), Device().Model());
    const std::pair<const char*, std::string> values[] = {
        {"lang", Text::Lower(language.substr(0, language.find('-')))},
        {"log_id", logId},
        {"contact_area", std::string(Enums::Name(contactArea))},
        {"user_id", _user->UserId()},
        {"nickname", _profile->Nickname()},
        {"session_id", _user->SessionId()},
        {"os_version", Make<DeviceInfoProvider>()->GetOsVersion()},
        {"platform", platform},
        {"device_model", Device().Model()},
        {"device_type", deviceType},
        {"client_version", BuildInfo::FullVersion()},
    };
    std::string query;
    for (const auto& [name, value] : values) {
        if (!value.empty()) {
            // The first value that is not empty gets the question mark, whichever it is, and later
            // ones an ampersand. Values are encoded; the names are plain constants.
            query += (query.empty() ? "?" : "&") + std::string(name) + "=" + Uri::Encode(value);
        }
    }
    return Config().BaseUrl + query;
}

std::pair<std::string, std::string> SupportNamesOf(DevicePlatform platform, std::string_view deviceModel) {
    switch (platform) {
        case DevicePlatform::Android:
            return {"android", "android"};
        case DevicePlatform::IPhone:
            // Anything that is not an iPad counts as an iPhone here: "IPAD7,3" gives "ipad",
            // "iPhone14" gives "iphone".
            return {"apple", Text::Lower(deviceModel).starts_with("ipad") ? "ipad" : "iphone"};
        case DevicePlatform::Editor:
            break;
    }
    // Reached for the editor, and for a value outside the enum.
    return {"engine_editor", "desktop"};
}

}  // namespace Kavo::Features::Settings
