/*
 * Keeps a list of subscriptions for each message type, with one flag per list that tells whether
 * its type is confirmed. Add() returns a handle whose callback takes the subscription out again,
 * and Find() returns a copy, so that handlers can be called without the lock. A type has an entry
 * only while somebody subscribes to it; once the last one has gone, it may be taken again in
 * either mode.
 */
#pragma once

#include <map>
#include <mutex>

#include "Base/Subscription.h"
#include "Libraries/Corbel.V6/Subscriptions/ISubscription.h"

namespace Corbel::V6 {

// Knows which subscriptions get the messages of which payload type. It may outlive its client, and serve the next one.
// Any thread may use it.
template <class TMessage>
class SubscriptionRegistry : public Object {
public:
    using Subscriptions = std::vector<Ref<ISubscription<TMessage>>>;

    // A subscription that confirms its messages must be the only one for their type. Otherwise this throws an
    // InvalidOperationError.
    [[nodiscard]] Subscription Add(Ref<ISubscription<TMessage>> subscription, bool withConfirmation) {
        std::lock_guard lock(_mutex);
        auto found = _entries.find(subscription->MessageType());
        if (found != _entries.end()) {
            auto& entry = found->second;
            // Only regular subscriptions can share a type. Adding a confirming one again throws as
            // well, even if it is the same object.
            if (entry.WithConfirmation || withConfirmation) {
                throw InvalidOperationError(
                    !withConfirmation        ? "Can't subscribe with regular handler to message which has confirmation "
                                               "handler"
                    : entry.WithConfirmation ? "Messages with explicit confirmation already have handler"
                                             : "Can't subscribe with confirmation handler to message which has regular "
                                               "handlers");
            }
        } else {
            found = _entries.emplace(subscription->MessageType(), Entry{withConfirmation, {}}).first;
        }
        auto& subscriptions = found->second.Subscriptions;
        // An object that is added twice is listed once, so it gets each message once.
        if (std::ranges::find(subscriptions, subscription) == subscriptions.end()) {
            subscriptions.push_back(subscription);
        }
        // The weak reference lets the handle outlive the registry; its callback then does nothing.
        return Subscription([weak = Weak<SubscriptionRegistry>(Self(this)), subscription] {
            if (auto self = weak.lock()) {
                self->Remove(subscription);
            }
        });
    }

    // False for a type without subscriptions, whichever mode is asked for.
    bool Contains(const std::string& type, bool withConfirmation) const {
        std::lock_guard lock(_mutex);
        auto found = _entries.find(type);
        return found != _entries.end() && found->second.WithConfirmation == withConfirmation;
    }

    // Returns the subscriptions as they are now.
    Subscriptions Find(const std::string& type) const {
        std::lock_guard lock(_mutex);
        auto found = _entries.find(type);
        // SubscribableStream awaits handlers while it goes through this copy, so a subscription
        // that is removed meanwhile may still get the current message.
        return found != _entries.end() ? found->second.Subscriptions : Subscriptions();
    }

private:
    struct Entry {
        bool WithConfirmation;
        SubscriptionRegistry::Subscriptions Subscriptions;
    };

    void Remove(const Ref<ISubscription<TMessage>>& subscription) {
        std::lock_guard lock(_mutex);
        auto found = _entries.find(subscription->MessageType());
        // Drops the entry, and its mode with it, only if this call removed the last subscription.
        // Removing twice does nothing.
        if (found != _entries.end() && std::erase(found->second.Subscriptions, subscription) > 0 &&
            found->second.Subscriptions.empty()) {
            _entries.erase(found);
        }
    }

    mutable std::mutex _mutex;
    std::map<std::string, Entry> _entries;
};

}  // namespace Corbel::V6
