/*
 * Describes the device's connection as a small value that is compared as a whole. Both fields
 * count in a comparison, so a change from metered to non-metered is a change of status although
 * the device stays reachable.
 */
#pragma once

namespace Kavo::Core {

enum class NetworkConnectionLimit : std::int32_t { Blocked, Metered, NonMetered };
BOOST_DESCRIBE_ENUM(NetworkConnectionLimit, Blocked, Metered, NonMetered)

// What the device's connection is good for.
struct NetworkStatus {
    // The defaults equal NotReachable(), so a status nobody has filled in isn't reachable.
    NetworkConnectionLimit Limit = NetworkConnectionLimit::Blocked;
    bool FastConnection = false;

    static constexpr NetworkStatus NotReachable() { return {NetworkConnectionLimit::Blocked, false}; }
    static constexpr NetworkStatus NonMetered() { return {NetworkConnectionLimit::NonMetered, true}; }
    static constexpr NetworkStatus Metered() { return {NetworkConnectionLimit::Metered, false}; }

    bool IsReachable() const { return *this != NotReachable(); }
    bool operator==(const NetworkStatus&) const = default;
};

}  // namespace Kavo::Core
