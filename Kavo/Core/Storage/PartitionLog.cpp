/*
 * Edits only the two ends of the JSON text, so adding an entry never writes the others anew.
 */
#include "Kavo/Core/Storage/PartitionLog.h"

namespace Kavo::Core {

PartitionLog::PartitionLog(const std::vector<PartitionTransaction>& transactions) {
    for (const auto& transaction : transactions) {
        Add(transaction);
    }
}

void PartitionLog::Add(const PartitionTransaction& transaction) {
    if (_lengths.size() == MaxTransactions) {
        // Skips the opening bracket. The length includes the comma, so "[A,B]" with a front length
        // of 2 becomes "[B]".
        _json.erase(1, _lengths.front());
        _lengths.erase(_lengths.begin());
    }
    const auto entry = Json::Write(transaction) + "]";
    if (_lengths.empty()) {
        _json.pop_back();
    } else {
        _json.back() = ',';
    }
    _json += entry;
    _lengths.push_back(static_cast<std::uint32_t>(entry.size()));
}

std::vector<PartitionTransaction> PartitionLog::Transactions() const {
    return Json::Read<std::vector<PartitionTransaction>>(_json);
}

}  // namespace Kavo::Core
