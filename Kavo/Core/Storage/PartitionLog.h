#pragma once

#include "Kavo/Core/Storage/PartitionTransaction.h"

namespace Kavo::Core {

// The newest transactions of a partition, kept as the JSON list that is stored: every commit writes all of it, while
// only the sync with the back end reads its entries.
class PartitionLog {
public:
    static constexpr std::size_t MaxTransactions = 100;

    PartitionLog() = default;
    explicit PartitionLog(const std::vector<PartitionTransaction>& transactions);

    // Drops the oldest transaction when there are too many.
    void Add(const PartitionTransaction& transaction);
    std::vector<PartitionTransaction> Transactions() const;
    bool IsEmpty() const { return _lengths.empty(); }
    const std::string& Json() const { return _json; }

private:
    std::string _json = "[]";
    std::vector<std::uint32_t> _lengths;  // of each entry with the comma or bracket behind it
};

}  // namespace Kavo::Core
