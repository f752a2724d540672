#include "Kavo/Core/LocalNotifications/LocalNotifications.h"

#include "Engine/Host/Device.h"
#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Utility/RandomUtils.h"

namespace Kavo::Core {

namespace {

constexpr std::string_view StorageKey = "LocalNotificationsStorageData";

struct ScheduledLocalNotificationData {
    std::string Source;
    std::int32_t Id = 0;
};
BOOST_DESCRIBE_STRUCT(ScheduledLocalNotificationData, (), (Source, Id))

// Keeps every id for good: what has been shown can be cancelled without harm.
struct LocalNotificationsStorageData {
    std::vector<ScheduledLocalNotificationData> ScheduledNotifications;
};
BOOST_DESCRIBE_STRUCT(LocalNotificationsStorageData, (), (ScheduledNotifications))

}  // namespace

void LocalNotifications::Reschedule(const std::string& source, const LocalNotificationConfig& config,
                                    UtcTime appearTime) {
    Random random;
    const auto& text = RandomUtils::GetRandomItem(random, config.TextsData);
    CancelAll(source);

    const auto id = random.Next(1, std::numeric_limits<std::int32_t>::max());
    // Stored first: one that nobody remembers could never be cancelled.
    auto stored = _dataProvider->Get<LocalNotificationsStorageData>(StorageKey);
    stored.ScheduledNotifications.push_back({source, id});
    _dataProvider->Set(StorageKey, stored);
    Device().Notify({.Id = id,
                     .Title = Localization::Text("LocalNotifications", text.Title),
                     .Text = Localization::Text("LocalNotifications", text.Body),
                     .Channel = "Main",
                     .Due = appearTime});
}

void LocalNotifications::CancelAll(std::string_view source) {
    for (const auto& scheduled : _dataProvider->Get<LocalNotificationsStorageData>(StorageKey).ScheduledNotifications) {
        if (scheduled.Source == source) {
            Device().CancelNotification(scheduled.Id);
        }
    }
}

}  // namespace Kavo::Core
