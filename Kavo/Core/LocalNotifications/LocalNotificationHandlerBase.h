#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/LocalNotifications/LocalNotifications.h"

namespace Kavo::Core {

// One kind of reminder, with settings of its own: those of "HourlyReward" are the asset
// Settings/HourlyRewardLocalNotificationConfig. At most one reminder of each kind is pending.
template <std::derived_from<LocalNotificationConfig> TConfig = LocalNotificationConfig>
class LocalNotificationHandlerBase : public Object, public IInitializable {
public:
    explicit LocalNotificationHandlerBase(std::string kind) : _kind(std::move(kind)) {}

    void Initialize() override { Forget(InternalInitializeAsync(_lifetime.Token()), Log, _lifetime.Token()); }
    void Dispose() override { _lifetime.Cancel(); }

    void Injected(Resolver& scope) {
        _assetLoader = scope.Resolve<IAssetLoader>();
        _notifications = scope.Resolve<LocalNotifications>();
    }

protected:
    // Loads the settings. Overrides must await their base's first.
    virtual Task<> InternalInitializeAsync(CancellationToken token) {
        const auto key = "Settings/" + _kind + "LocalNotificationConfig";
        _config = co_await _assetLoader->LoadAssetAsync<TConfig>(key, std::move(token));
        if (!_config) {
            throw InvalidOperationError("There are no reminders without " + key + ".");
        }
    }

    const TConfig& NotificationConfig() const { return *_config; }
    void RescheduleNotification(UtcTime appearTime) { _notifications->Reschedule(Source(), *_config, appearTime); }
    void CancelAllNotifications() { _notifications->CancelAll(Source()); }

private:
    static inline const ClassLogger Log{"LocalNotificationHandlerBase"};

    // The device's store knows reminders by this name.
    std::string Source() const { return _kind + "LocalNotificationHandler"; }

    const std::string _kind;
    Ref<IAssetLoader> _assetLoader;
    Ref<LocalNotifications> _notifications;
    Ref<const TConfig> _config;
    CancellationSource _lifetime;
};

}  // namespace Kavo::Core
