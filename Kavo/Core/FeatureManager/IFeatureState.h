#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"

namespace Kavo::Core {

// What a feature remembers of the player, for who doesn't know its data: the feature manager loads it, saves it when
// the state asks for that, and brings it anew when the store has other data. Features derive theirs from FeatureState.
class IFeatureState {
public:
    virtual ~IFeatureState() = default;

    // Under which it is stored.
    virtual std::string Key() const = 0;
    // Its first part is the partition: each state has its own.
    std::string StorageKey() const { return StorageKeyOf(Key()); }
    static std::string StorageKeyOf(const std::string& key) {
        return (key == "user_profile" ? "profile" : key) + "/state";
    }
    // Of the feature that it belongs to; one may have several states.
    virtual std::string FeatureKey() const = 0;

    // JSON; null without data.
    virtual std::string Serialize() const = 0;
    // What was stored; null when nothing was. Raises nothing. Throws a JsonError for what doesn't fit.
    virtual void Restore(const JsonValue& saved) = 0;

    // It wants to be saved on behalf of the event of this id.
    virtual Event<std::string>& OnSaveTriggered() = 0;
    virtual Event<>& Changed() = 0;
    virtual void RaiseChanged() = 0;
    // A new run of the event begins.
    virtual void ResetEvent(const std::string& eventId) = 0;

    // Some keep a second record, with a key of its own (empty without one). Its save request brings key and JSON.
    virtual std::string AuxiliaryKey() const { return {}; }
    virtual void RestoreAuxiliary(const JsonValue&) {}
    virtual Event<std::string, std::string>& OnAuxiliarySaveTriggered() = 0;

    // Until the subscription ends or another isolation begins, it has fresh data and saves nothing: for developers who
    // try something out.
    [[nodiscard]] virtual Subscription Isolate() = 0;
    // Has the change reach the player's own data, and be saved, also during an isolation: for what the server sends.
    virtual void ChangeOwnData(const std::function<void()>& change) = 0;
};

}  // namespace Kavo::Core
