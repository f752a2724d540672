#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/LocalNotifications/LocalNotificationConfig.h"

namespace Kavo::Core {

// Reminders that the device shows by itself, also when the game doesn't run. It remembers over restarts which ones it
// has given to the device, by their source.
class LocalNotifications final : public Object {
public:
    explicit LocalNotifications(Ref<IDataProvider> dataProvider) : _dataProvider(std::move(dataProvider)) {}

    // One of the texts, in place of what the source has scheduled before.
    void Reschedule(const std::string& source, const LocalNotificationConfig& config, UtcTime appearTime);
    void CancelAll(std::string_view source);

private:
    Ref<IDataProvider> _dataProvider;
};

}  // namespace Kavo::Core
