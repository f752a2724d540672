/*
 * Sorts a pattern's cells before hashing them, so that the same cells given in another order make
 * an equal pattern.
 */
#include "Kavo/Bingo/Common/BingoPattern.h"

#include <boost/container_hash/hash.hpp>

namespace Kavo::Bingo {

BingoPattern::BingoPattern(std::vector<int> indexes, int priority) : _indexes(std::move(indexes)), _priority(priority) {
    std::ranges::sort(_indexes);
    // Leaves out the priority, as the comparison does; equal patterns must have equal hashes.
    _hash = boost::hash_range(_indexes.begin(), _indexes.end());
}

}  // namespace Kavo::Bingo
