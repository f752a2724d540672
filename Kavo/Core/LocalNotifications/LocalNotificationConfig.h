#pragma once

namespace Kavo::Core {

// Keys of the table "LocalNotifications".
struct LocalNotificationContentData {
    std::string Title;
    std::string Body;
};
BOOST_DESCRIBE_STRUCT(LocalNotificationContentData, (), (Title, Body))

// The settings of one kind of reminder: the texts that it may show. Kinds with more settings derive from it.
struct LocalNotificationConfig {
    std::vector<LocalNotificationContentData> TextsData;
};
BOOST_DESCRIBE_STRUCT(LocalNotificationConfig, (), (TextsData))

}  // namespace Kavo::Core
