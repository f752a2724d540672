#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"

namespace Kavo::Core {

// What a feature remembers of the player, for code that doesn't know its data: the feature manager loads it, saves it
// when the state asks for that, and loads it again when the store has other data. Features derive theirs from
// FeatureState.
class IFeatureState {
public:
    virtual ~IFeatureState() = default;

    // The name under which the state is stored.
    virtual std::string Key() const = 0;
    // Its first part is the partition: each state has its own.
    std::string StorageKey() const { return StorageKeyOf(Key()); }
    static std::string StorageKeyOf(const std::string& key) {
        return (key == "user_profile" ? "profile" : key) + "/state";
    }
    // The feature that the state belongs to; a feature may have several states.
    virtual std::string FeatureKey() const = 0;

    // JSON; null without data.
    virtual std::string Serialize() const = 0;
    // Takes over what was stored; null when nothing was. Raises nothing. Throws a JsonError for what doesn't fit.
    virtual void Restore(const JsonValue& saved) = 0;

    // Raised when the state wants to be saved, with the id of the event for which it changed.
    virtual Event<std::string>& OnSaveTriggered() = 0;
    virtual Event<>& Changed() = 0;
    virtual void RaiseChanged() = 0;
    // Called when a new run of the event begins.
    virtual void ResetEvent(const std::string& eventId) = 0;

    // Some states keep a second record, with a key of its own (empty without one). OnAuxiliarySaveTriggered brings its
    // key and JSON.
    virtual std::string AuxiliaryKey() const { return {}; }
    virtual void RestoreAuxiliary(const JsonValue&) {}
    virtual Event<std::string, std::string>& OnAuxiliarySaveTriggered() = 0;

    // Gives the state fresh data, and lets it save nothing, until the subscription ends or another isolation begins:
    // for developers who try something out.
    [[nodiscard]] virtual Subscription Isolate() = 0;
    // Makes a change that reaches the player's own data, and is saved, also during an isolation: for what the server
    // sends.
    virtual void ChangeOwnData(const std::function<void()>& change) = 0;
};

}  // namespace Kavo::Core
