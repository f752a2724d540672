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

// Ids are never removed: cancelling a reminder that was shown already does no harm.
struct LocalNotificationsStorageData {
    std::vector<ScheduledLocalNotificationData> ScheduledNotifications;
};
BOOST_DESCRIBE_STRUCT(LocalNotificationsStorageData, (), (ScheduledNotifications))

// A damaged record counts as empty: its reminders can't be cancelled any more, but new ones can be scheduled.
LocalNotificationsStorageData ReadFrom(IDataProvider& data) {
    try {
        return data.Get<LocalNotificationsStorageData>(StorageKey);
    } catch (const JsonError&) {
        return {};
    }
}

}  // namespace

void LocalNotifications::Reschedule(const std::string& source, const LocalNotificationConfig& config,
                                    UtcTime appearTime) {
    Random random;
    const auto& text = RandomUtils::GetRandomItem(random, config.TextsData);
    CancelAll(source);

    const auto id = random.Next(1, std::numeric_limits<std::int32_t>::max());
    // Stores the id before it schedules the reminder, which could never be cancelled without it.
    auto stored = ReadFrom(*_dataProvider);
    stored.ScheduledNotifications.push_back({source, id});
    _dataProvider->Set(StorageKey, stored);
    Device().Notify({.Id = id,
                     .Title = Localization::Text("LocalNotifications", text.Title),
                     .Text = Localization::Text("LocalNotifications", text.Body),
                     .Channel = "Main",
                     .Due = appearTime});
}

void LocalNotifications::CancelAll(std::string_view source) {
    for (const auto& scheduled : ReadFrom(*_dataProvider).ScheduledNotifications) {
        if (scheduled.Source == source) {
            Device().CancelNotification(scheduled.Id);
        }
    }
}

}  // namespace Kavo::Core
