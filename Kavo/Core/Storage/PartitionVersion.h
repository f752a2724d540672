#pragma once

namespace Kavo::Core {

// A key of the store is a partition, "/" and the key's name within it. The partition "local" stays on the device; all
// others are versioned, and the back end keeps a copy of them.
namespace PartitionsConstants {

inline constexpr std::string_view LocalPartition = "local";
inline constexpr std::string_view LocalPrefix = "local/";

constexpr std::string_view GetPartition(std::string_view key) {
    return key.substr(0, key.find('/'));
}
constexpr bool IsVersionedPartition(std::string_view partition) {
    return partition != LocalPartition;
}

}  // namespace PartitionsConstants

// All zeros stand for no version.
struct PartitionVersion {
    std::int64_t T = 0;       // when it changed, in milliseconds since 1970 (UTC)
    std::int64_t SeqNum = 0;  // one more with each transaction that changes the partition
    bool operator==(const PartitionVersion&) const = default;
};

struct PartitionVersions {
    PartitionVersion Current;    // of the latest change on this device
    PartitionVersion Confirmed;  // up to which the back end has it

    // "T:SeqNum:T:SeqNum", the current one first.
    std::string Format() const;
    // Empty if the text is damaged.
    static std::optional<PartitionVersions> Parse(std::string_view text);
};

}  // namespace Kavo::Core
