#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/LocalNotifications/LocalNotificationConfig.h"

namespace Kavo::Core {

// Reminders that the device shows by itself, also when the game doesn't run. The game remembers over restarts which
// ones each source has scheduled.
class LocalNotifications final : public Object {
public:
    explicit LocalNotifications(Ref<IDataProvider> dataProvider) : _dataProvider(std::move(dataProvider)) {}

    // Schedules a reminder with one of the config's texts, in place of those that the source has scheduled before.
    void Reschedule(const std::string& source, const LocalNotificationConfig& config, UtcTime appearTime);
    void CancelAll(std::string_view source);

private:
    Ref<IDataProvider> _dataProvider;
};

}  // namespace Kavo::Core
